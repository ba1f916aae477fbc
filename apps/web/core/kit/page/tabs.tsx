// biome-ignore-all lint/a11y/useSemanticElements: a fieldset would bring its own layout
import { type ReactNode, useEffect, useRef } from 'react';
import { type ChoiceProps, moveTabFocus, tabStopOf } from '#core/kit/overlay/tabs.tsx';
import type { SectionItem } from './surface.ts';
import '#core/kit/overlay/tabs.css';
import './tabs.css';

export function PageTabs<Value extends string>({
  value,
  onChange,
  items,
  label,
}: ChoiceProps<Value, SectionItem<NoInfer<Value>>>) {
  const bar = useRef<HTMLDivElement>(null);
  // The tab whose value equals this one is reached by the Tab key; the others get -1 and take the
  // focus only by a press or from script.
  const stop = tabStopOf(items, value);
  // Tabs and counts that arrive with their data push the chosen one aside.
  const counts = items.map(({ count = '-' }) => count).join();
  // The counts are joined into one string, as an array made anew would run this on each render:
  // counts of 3 and none give "3,-", and a further tab lengthens it.
  useEffect(() => showChosenTab(bar.current), [value, counts]);
  return (
    <div ref={bar} className="app-tabs" role="tablist" aria-label={label} onKeyDown={moveTabFocus}>
      {items.map((item) => (
        <button
          key={item.value}
          type="button"
          role="tab"
          aria-selected={item.value === value}
          tabIndex={item.value === stop ? 0 : -1}
          onClick={() => onChange(item.value)}
        >
          {item.label}
          {item.count !== undefined && <span className="app-count">{item.count}</span>}
        </button>
      ))}
    </div>
  );
}

/** Sideways only: `scrollIntoView` would move the page too. */
function showChosenTab(bar: HTMLElement | null): void {
  const tab = bar?.querySelector('[aria-selected="true"]')?.getBoundingClientRect();
  // With no tab chosen there is nothing to bring into sight, and the bar stays where it is.
  if (!bar || !tab) return;
  const { left, right } = bar.getBoundingClientRect();
  // For a bar from 100 to 400, a tab from 60 to 130 scrolls by -40 and one from 380 to 450 by 50.
  // A tab that is fully in sight gives 0 twice.
  bar.scrollLeft += Math.min(0, tab.left - left) || Math.max(0, tab.right - right);
}

/**
 * The pressed state that a button reports is dropped: pressing the chosen item passes its value
 * again and doesn't clear the choice.
 */
export function SegmentedControl<Value extends string>({
  value,
  onChange,
  items,
  label,
}: ChoiceProps<Value>) {
  return (
    <ToggleGroup label={label}>
      {items.map((item) => (
        <ToggleButton
          key={item.value}
          pressed={item.value === value}
          onChange={() => onChange(item.value)}
        >
          {item.icon}
          {item.label}
        </ToggleButton>
      ))}
    </ToggleGroup>
  );
}

/** For `ToggleButton`s of which several may be pressed at once. */
export function ToggleGroup({ label, children }: { label?: string; children: ReactNode }) {
  return (
    <div className="app-segmented" role="group" aria-label={label}>
      {children}
    </div>
  );
}

interface ToggleButtonProps {
  pressed: boolean;
  onChange(pressed: boolean): void;
  children: ReactNode;
}

/**
 * Keeps no state: it reports the opposite of `pressed` and looks the same until the parent passes
 * the new value.
 */
export function ToggleButton({ pressed, onChange, children }: ToggleButtonProps) {
  return (
    <button type="button" aria-pressed={pressed} onClick={() => onChange(!pressed)}>
      {children}
    </button>
  );
}
