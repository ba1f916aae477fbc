/*
 * Shows the search dialog: a text field whose trimmed content drives the remote search, and rows
 * computed again on each render from that text and the hits so far. Focus stays in the field while
 * arrow keys and pointer move a highlighted index through the rows. Enter or a click closes the
 * dialog and then goes to the row's path. An Enter that comes before the best row is known is
 * remembered and carried out once it is.
 */
import { Search } from 'lucide-react';
import { type KeyboardEvent, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { type SearchSource, SHORTEST_QUERY, useRemoteSearch } from './remote-search.ts';
import { isNamed, type SearchRow, searchRows } from './search-matches.tsx';
import { optionId, RESULTS_ID, SearchResults } from './search-result-list.tsx';
import '#core/kit/overlay/fields.css';
import './search-palette.css';

/**
 * `satisfies` makes the type check fail when a search source has no name here, while `as const`
 * keeps the exact text keys that `t` needs.
 */
const SOURCE_NAMES = {
  records: 'records',
  people: 'navPeople',
  support: 'supportResults',
  email: 'emailResults',
} as const satisfies Record<SearchSource, string>;

export function SearchPalette({ onClose }: { onClose(): void }) {
  const { t, language } = useText();
  const { membership, go } = useWorkspace();
  const [typed, setTyped] = useState('');
  // Blanks alone count as no query, while the field keeps them as typed.
  const query = typed.trim();
  const { hits, isAsking, failed } = useRemoteSearch(membership, query);
  const rows = searchRows({ query, membership, language, hits });
  const { highlighted, moveHighlight, pointAt } = useHighlight(rows, isAsking);
  const [isEnterWaiting, setIsEnterWaiting] = useState(false);
  // The best row is known when no answer is pending, or earlier if the first row already bears the
  // typed name.
  const isBestKnown = !isAsking || (!!rows[0] && isNamed(rows[0], query));

  function open(row: SearchRow) {
    onClose();
    go(row.path);
  }

  // Reads the row highlighted at the time of the call, so the effect below need not run again with
  // each new highlight.
  const openBest = useEffectEvent(() => highlighted && open(highlighted));
  useEffect(() => {
    if (isEnterWaiting && isBestKnown) openBest();
  }, [isEnterWaiting, isBestKnown]);

  function onKeyDown(event: KeyboardEvent) {
    // While an input method composes a word, Enter and the arrows belong to it.
    if (event.nativeEvent.isComposing) return;
    // Enter waits only for the first row or for none: a row further down was picked on purpose and
    // opens at once.
    if (event.key === 'ArrowDown') moveHighlight(1);
    else if (event.key === 'ArrowUp') moveHighlight(-1);
    else if (event.key === 'Enter' && !isBestKnown && (!highlighted || highlighted === rows[0]))
      setIsEnterWaiting(true);
    else if (event.key === 'Enter' && highlighted) open(highlighted);
    else return;
    // Reached only by keys handled above; it keeps the arrows from moving the caret as well.
    event.preventDefault();
  }

  return (
    <Dialog title={t('searchTitle')} closeLabel={t('close')} onClose={onClose}>
      <span className="app-search app-palette-field">
        <Search />
        <input
          type="search"
          className="app-input"
          role="combobox"
          aria-label={t('searchTitle')}
          aria-controls={RESULTS_ID}
          aria-expanded={rows.length > 0}
          aria-activedescendant={highlighted && optionId(highlighted)}
          autoComplete="off"
          data-autofocus
          placeholder={t('searchPlaceholder')}
          value={typed}
          onChange={(event) => {
            setTyped(event.target.value);
            // A waiting Enter was meant for the earlier text, so typing withdraws it.
            setIsEnterWaiting(false);
          }}
          onKeyDown={onKeyDown}
        />
      </span>
      <SearchResults
        query={query}
        rows={rows}
        highlighted={highlighted}
        onPoint={pointAt}
        onOpen={open}
      />
      {failed.length > 0 && (
        <p className="app-note" role="status">
          {t('searchIncomplete')} {failed.map((source) => t(SOURCE_NAMES[source])).join(' · ')}
        </p>
      )}
      {rows.length === 0 && query.length >= SHORTEST_QUERY && !isAsking && failed.length === 0 && (
        <p className="app-note" role="status">
          {t('noResults')}
        </p>
      )}
    </Dialog>
  );
}

/** Nothing is highlighted while the only row is the one that asks the assistant, and others may come. */
function useHighlight(rows: readonly SearchRow[], isAsking: boolean) {
  const [index, setIndex] = useState(0);
  // A layout effect runs before painting, so a list of another length does not flash with the old
  // row highlighted.
  useLayoutEffect(() => setIndex(0), [rows.length]);

  function moveHighlight(by: number) {
    // There is no wrapping round: above the first row the index would be -1, which finds no row
    // and leaves the highlight alone.
    const row = rows[index + by];
    if (!row) return;
    setIndex(index + by);
    document.getElementById(optionId(row))?.scrollIntoView({ block: 'nearest' });
  }

  // Finds the row by identity, so it must come from the same array that was rendered.
  const pointAt = (row: SearchRow) => setIndex(rows.indexOf(row));
  const row = rows[index];
  const highlighted = isAsking && rows.length === 1 && row?.group === 'ailune' ? undefined : row;
  return { highlighted, moveHighlight, pointAt };
}
