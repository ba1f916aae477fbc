// biome-ignore-all lint/a11y: the field above keeps the focus and the keys, and points at these options
import { ChevronRight } from 'lucide-react';
import { useText } from '#core/texts/dictionary.ts';
import { bestFirst } from '#rules/texts/search-matching.ts';
import { isNamed, type SearchRow } from './search-matches.tsx';

/**
 * Shared with the field, whose `aria-controls` names the list by this id.
 */
export const RESULTS_ID = 'app-search-results';

/**
 * Ties each group to the dictionary key of its heading; a group missing here would have its rows
 * left out of the list.
 */
const GROUPS = [
  { group: 'pages', heading: 'pages' },
  { group: 'people', heading: 'navPeople' },
  { group: 'support', heading: 'supportResults' },
  { group: 'email', heading: 'emailResults' },
  { group: 'records', heading: 'records' },
  { group: 'ailune', heading: 'navAilune' },
] as const;

/**
 * The field's `aria-activedescendant` and the scrolling to a row both rely on this id, so build it
 * nowhere else.
 */
export function optionId(row: SearchRow): string {
  return `hit-${row.key}`;
}

interface SearchResultsProps {
  query: string;
  rows: readonly SearchRow[];
  /**
   * Must be one of `rows` itself: the selected option is found by identity, not by key.
   */
  highlighted: SearchRow | undefined;
  onPoint(row: SearchRow): void;
  onOpen(row: SearchRow): void;
}

export function SearchResults({ query, rows, highlighted, onPoint, onOpen }: SearchResultsProps) {
  const { t } = useText();
  // Groups without rows lose their heading too.
  const shown = GROUPS.filter(({ group }) => rows.some((row) => row.group === group));
  // Scores 1 if a row of the group bears the typed name, else 0, so that such groups are drawn
  // first.
  const hasName = ({ group }: (typeof GROUPS)[number]) =>
    Number(rows.some((row) => row.group === group && isNamed(row, query)));

  const option = (row: SearchRow) => (
    <div
      key={row.key}
      id={optionId(row)}
      role="option"
      aria-selected={row === highlighted}
      // On moving, not entering: a list that scrolls under a resting pointer keeps its highlight.
      onPointerMove={() => onPoint(row)}
      onClick={() => onOpen(row)}
    >
      {row.icon}
      <span>
        <bdi>{row.label}</bdi>
      </span>
      {row.meta && <small className="app-note">{row.meta}</small>}
      <ChevronRight className="vk-mirror" />
    </div>
  );

  // With no rows the list is hidden rather than removed, so the id that the field refers to still
  // exists. A `tabIndex` of -1 keeps it out of the tab order.
  return (
    <div
      id={RESULTS_ID}
      className="app-search-results"
      role="listbox"
      aria-label={t('searchTitle')}
      tabIndex={-1}
      hidden={rows.length === 0}
    >
      {bestFirst(shown, hasName).map(({ group, heading }) => (
        <div key={group} role="group" aria-label={t(heading)}>
          <div className="app-note" aria-hidden="true">
            {t(heading)}
          </div>
          {rows.filter((row) => row.group === group).map(option)}
        </div>
      ))}
    </div>
  );
}
