/*
 * Puts a list of options behind a button and hands the chosen value to `onChoose`, without keeping
 * it as a selection. The options become items for `PopupMenu`, which supplies the `toggle` and the
 * other props that the button takes.
 */
import { ChevronDown } from 'lucide-react';
import { type ControlSize, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { PopupMenu } from './menu.tsx';

interface CommandMenuProps<Value extends string> {
  label: string;
  options: readonly SelectOption<Value>[];
  onChoose(value: Value): void;
  size?: ControlSize;
  disabled?: boolean;
}

/** Commands of one kind. Passing over them by key does nothing, as it would in a select. */
export function CommandMenu<Value extends string>(props: CommandMenuProps<Value>) {
  const { label, options, onChoose, size, disabled } = props;
  // `value` becomes the item's key, so no two options may share one.
  const items = () =>
    options.map(({ value, ...option }) => ({
      ...option,
      key: value,
      onSelect: () => onChoose(value),
    }));
  return (
    <PopupMenu
      align="start"
      label={label}
      items={items}
      trigger={({ open: _open, toggle, ...aria }) => (
        <SecondaryButton size={size} disabled={disabled} onClick={toggle} {...aria}>
          {label}
          <ChevronDown />
        </SecondaryButton>
      )}
    />
  );
}
