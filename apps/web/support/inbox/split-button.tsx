/*
 * Joins a main button to a chevron that toggles a menu of further actions, both in the same
 * variant.
 */
import { ChevronDown } from 'lucide-react';
import type { MenuItem } from '#core/kit/menus/menu.tsx';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { Button, type ButtonProps } from '#core/kit/overlay/buttons.tsx';

interface SplitButtonProps extends ButtonProps {
  /** Without items it is a plain button. */
  items: readonly MenuItem[];
  menuLabel: string;
}

/**
 * The remaining props go to the main button after its small size, so a caller's size wins there
 * but does not reach the chevron. The popup's own attributes are spread last onto the chevron,
 * overriding those set before them.
 */
export function SplitButton({ items, menuLabel, ...main }: SplitButtonProps) {
  return (
    <span className="sup-split">
      <Button size="sm" {...main} />
      {items.length > 0 && (
        <PopupMenu
          items={items}
          label={menuLabel}
          trigger={({ open: _open, toggle, ...aria }) => (
            <Button
              size="sm"
              variant={main.variant}
              aria-label={menuLabel}
              icon={<ChevronDown />}
              onClick={toggle}
              {...aria}
            />
          )}
        />
      )}
    </span>
  );
}
