import { Ellipsis } from 'lucide-react';
import { type KeyboardEvent, type ReactNode, useRef, useState } from 'react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { type MenuItem, OpenMenu } from './open-menu.tsx';
import './menu.css';

export type { MenuItem };

export interface MenuTrigger {
  open: boolean;
  toggle(): void;
  'aria-haspopup': 'menu';
  'aria-expanded': boolean;
}

interface MenuProps {
  items: readonly MenuItem[];
  label: string;
}

interface PopupMenuProps extends Pick<MenuProps, 'label'> {
  /** A function is asked only while the menu is open: for long lists that many rows offer. */
  items: MenuProps['items'] | (() => MenuProps['items']);
  trigger(state: MenuTrigger): ReactNode;
  align?: 'start' | 'end';
}

export function PopupMenu({ trigger, items, label, align = 'end' }: PopupMenuProps) {
  const anchor = useRef<HTMLSpanElement>(null);
  const [openAt, setOpenAt] = useState<HTMLElement | null>(null);
  const open = openAt !== null;
  const toggle = () => setOpenAt(open ? null : anchor.current);
  function openByArrow(event: KeyboardEvent) {
    // Keys pressed in the open menu come by here, too.
    if (open || event.key !== 'ArrowDown' || !(event.target instanceof HTMLElement)) return;
    event.preventDefault();
    event.stopPropagation();
    event.target.click();
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the trigger within it takes the key
    <span ref={anchor} className="app-menu-anchor" onKeyDown={openByArrow}>
      {trigger({ open, toggle, 'aria-haspopup': 'menu', 'aria-expanded': open })}
      {openAt && (
        <OpenMenu
          anchor={openAt}
          items={typeof items === 'function' ? items() : items}
          label={label}
          align={align}
          onClose={() => setOpenAt(null)}
        />
      )}
    </span>
  );
}

interface OverflowMenuProps extends MenuProps {
  /** The id of what names the record, where each row has such a menu. */
  describedBy?: string;
  disabled?: boolean;
}

export function OverflowMenu({ items, label, describedBy, disabled }: OverflowMenuProps) {
  return (
    <PopupMenu
      items={items}
      label={label}
      trigger={({ open: _open, toggle, ...aria }) => (
        <IconButton
          size="sm"
          label={label}
          icon={<Ellipsis />}
          aria-describedby={describedBy}
          disabled={disabled}
          onClick={toggle}
          {...aria}
        />
      )}
    />
  );
}
