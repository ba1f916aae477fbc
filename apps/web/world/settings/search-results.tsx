/*
 * Lists the settings that a search found and, after a choice, leads the focus to the chosen one.
 * The reveal works on the rendered panel by its visible wording, so the panel has to be drawn in
 * the same language as the text passed in.
 */
import { ChevronRight } from 'lucide-react';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import type { FoundSetting } from './section-table.ts';

interface SearchResultsProps {
  results: readonly FoundSetting[];
  onChoose(found: FoundSetting): void;
}

export function SearchResults({ results, onChoose }: SearchResultsProps) {
  const { t } = useWorldText();
  return (
    <div className="velkari-settings-results">
      <h3>
        {t('settingsSearchResults')} <small aria-live="polite">{results.length}</small>
      </h3>
      {results.map(({ section, key }) => (
        <button
          key={`${section.id} ${key}`}
          type="button"
          onClick={() => onChoose({ section, key })}
        >
          <section.Icon />
          <span>
            {t(key)}
            <small className="vk-note">{t(section.label)}</small>
          </span>
          <ChevronRight className="vk-mirror" />
        </button>
      ))}
      {results.length === 0 && <p className="vk-lead">{t('settingsNoResults')}</p>}
    </div>
  );
}

/** Takes the focus to the setting that is worded so, else to the panel. */
export function revealSetting(panel: HTMLElement, text: string): void {
  const found = [...panel.querySelectorAll<HTMLElement>('h3, h4, label, span')].find(
    ({ textContent }) => textContent.trim() === text,
  );
  found?.scrollIntoView({ block: 'center', behavior: 'instant' });
  // A label leads to the input or select inside it. Other matches, such as headings, cannot take
  // focus by themselves and get a tab index of -1.
  const control = found?.closest('label')?.querySelector<HTMLElement>('input, select');
  if (found && !control) found.tabIndex = -1;
  (control ?? found ?? panel).focus({ preventScroll: true });
}
