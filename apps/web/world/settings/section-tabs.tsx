/*
 * Draws the sections as a list of tabs in which one tab at a time can be reached with the Tab key.
 * Arrow keys move between them, and moving also chooses, so focus and shown section go together.
 */
import type { KeyboardEvent } from 'react';
import { arrowsAlong, itemAfter } from '#core/browser/item-after.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import type { SettingsSection } from './section-table.ts';
import '#core/kit/page/nav-rows.css';

interface SectionTabsProps {
  sections: readonly SettingsSection[];
  shown: SettingsSection;
  panelId: string;
  onChoose(section: SettingsSection): void;
}

export function SectionTabs({ sections, shown, panelId, onChoose }: SectionTabsProps) {
  const { t } = useWorldText();

  /** Sideways too: in a narrow window the tabs form a row. */
  function step(event: KeyboardEvent<HTMLElement>) {
    const { currentTarget: bar, key } = event;
    // The buttons are drawn from `sections` in order, so a button's index is also its section's.
    const tabs = [...bar.querySelectorAll('button')];
    const tab =
      itemAfter(tabs, key, ['ArrowUp', 'ArrowDown']) ?? itemAfter(tabs, key, arrowsAlong(bar));
    const next = tab && sections[tabs.indexOf(tab)];
    // Keys that lead to no tab are left alone for other handlers.
    if (!next) return;
    event.preventDefault();
    event.stopPropagation();
    // Focus has to be moved by hand, as a changed `tabIndex` does not take it along.
    tab.focus();
    onChoose(next);
  }

  return (
    <div
      className="velkari-settings-tabs app-nav-rows"
      role="tablist"
      aria-orientation="vertical"
      aria-label={t('settingsSections')}
      onKeyDown={step}
    >
      {sections.map((section) => (
        <button
          key={section.id}
          type="button"
          role="tab"
          aria-selected={section === shown}
          aria-current={section === shown || undefined}
          aria-controls={panelId}
          tabIndex={section === shown ? 0 : -1}
          data-autofocus={section === shown || undefined}
          onClick={() => onChoose(section)}
        >
          <section.Icon />
          {t(section.label)}
        </button>
      ))}
    </div>
  );
}
