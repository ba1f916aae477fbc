import type { ReactNode } from 'react';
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

export function OverlayTabs<Value extends string>({
  value,
  onChange,
  items,
  label,
  scroll,
}: ChoiceProps<Value> & { scroll?: boolean }) {
  return (
    <div
      className={classNames('vk-tabs', scroll && 'vk-tabs-scroll')}
      role="tablist"
      aria-label={label}
    >
      {items.map((item) => (
        <button
          key={item.value}
          type="button"
          role="tab"
          aria-selected={item.value === value}
          onClick={() => onChange(item.value)}
        >
          {item.icon}
          {item.label}
        </button>
      ))}
    </div>
  );
}
