import type { KeyboardEvent } from 'react';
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
  const { t, language } = useWorldText();

  function step(event: KeyboardEvent<HTMLElement>) {
    const index = tabAfter(event.key, sections.indexOf(shown), sections.length, language === 'ar');
    const next = sections[index];
    if (!next) return;
    event.preventDefault();
    event.stopPropagation();
    event.currentTarget.querySelectorAll('button')[index]?.focus();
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

/** -1 for a key that moves nowhere. Sideways too: in a narrow window the tabs form a row. */
function tabAfter(key: string, index: number, count: number, isRightToLeft: boolean): number {
  const [earlier, later] = isRightToLeft
    ? ['ArrowRight', 'ArrowLeft']
    : ['ArrowLeft', 'ArrowRight'];
  if (key === 'ArrowDown' || key === later) return (index + 1) % count;
  if (key === 'ArrowUp' || key === earlier) return (index + count - 1) % count;
  if (key === 'End') return count - 1;
  return key === 'Home' ? 0 : -1;
}
