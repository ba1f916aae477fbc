import type { KeyboardEvent, ReactNode } from 'react';
import { isInField } from '#core/browser/in-field.ts';
import { arrowsAlong, itemAfter } from '#core/browser/item-after.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import './tabs.css';

interface Choice<Value extends string> {
  value: Value;
  label: ReactNode;
  icon?: ReactNode;
}

/** One out of a few items, as tabs, segments and sections offer it. */
export interface ChoiceProps<Value extends string, Item = Choice<NoInfer<Value>>> {
  value: Value;
  onChange(value: NoInfer<Value>): void;
  items: readonly Item[];
  label: string;
}

/** For a `tablist` or `toolbar`: one stop for Tab, in which arrows lead on, and Enter presses. */
export function moveTabFocus(event: KeyboardEvent<HTMLElement>): void {
  const { target, currentTarget: bar } = event;
  // Keys pressed in a menu that a button opened come by here, too.
  if (isInField(target) || !(target instanceof Node && bar.contains(target))) return;
  const tab = itemAfter(
    [...bar.querySelectorAll<HTMLElement>('[role="tab"], [role="toolbar"] button')],
    event.key,
    arrowsAlong(bar),
  );
  if (!tab) return;
  event.preventDefault();
  tab.focus();
}

/** The stop is the chosen tab, or the first while none of them is. */
export function tabStopOf<Value extends string>(
  items: readonly { value: Value }[],
  value: Value,
): Value | undefined {
  return (items.find((item) => item.value === value) ?? items[0])?.value;
}

export function OverlayTabs<Value extends string>({
  value,
  onChange,
  items,
  label,
  scroll,
}: ChoiceProps<Value> & { scroll?: boolean }) {
  const stop = tabStopOf(items, value);
  return (
    <div
      className={classNames('vk-tabs', scroll && 'vk-tabs-scroll')}
      role="tablist"
      aria-label={label}
      onKeyDown={moveTabFocus}
    >
      {items.map((item) => (
        <button
          key={item.value}
          type="button"
          role="tab"
          aria-selected={item.value === value}
          tabIndex={item.value === stop ? 0 : -1}
          onClick={() => onChange(item.value)}
        >
          {item.icon}
          {item.label}
        </button>
      ))}
    </div>
  );
}
