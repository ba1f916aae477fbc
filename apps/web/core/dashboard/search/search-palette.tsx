import { Search } from 'lucide-react';
import { type KeyboardEvent, useLayoutEffect, useState } from 'react';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { SHORTEST_QUERY, useRemoteSearch } from './remote-search.ts';
import { optionId, RESULTS_ID, SearchResults } from './search-results.tsx';
import { type SearchRow, searchRows } from './search-rows.tsx';
import '#core/kit/overlay/fields.css';
import './search-palette.css';

export function SearchPalette({ onClose }: { onClose(): void }) {
  const { t, language } = useText();
  const { membership, go } = useWorkspace();
  const [typed, setTyped] = useState('');
  const query = typed.trim();
  const hits = useRemoteSearch(membership, query);
  const rows = searchRows({ query, membership, language, hits });
  const { highlighted, moveHighlight, pointAt } = useHighlight(rows);

  function open(row: SearchRow) {
    onClose();
    go(row.path);
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'ArrowDown') moveHighlight(1);
    else if (event.key === 'ArrowUp') moveHighlight(-1);
    else if (event.key === 'Enter' && highlighted) open(highlighted);
    else return;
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
          onChange={(event) => setTyped(event.target.value)}
          onKeyDown={onKeyDown}
        />
      </span>
      <SearchResults rows={rows} highlighted={highlighted} onPoint={pointAt} onOpen={open} />
      {rows.length === 0 && query.length >= SHORTEST_QUERY && (
        <p className="app-note" role="status">
          {t('noResults')}
        </p>
      )}
    </Dialog>
  );
}

function useHighlight(rows: readonly SearchRow[]) {
  const [index, setIndex] = useState(0);
  useLayoutEffect(() => setIndex(0), [rows.length]);

  function moveHighlight(by: number) {
    const row = rows[index + by];
    if (!row) return;
    setIndex(index + by);
    document.getElementById(optionId(row))?.scrollIntoView({ block: 'nearest' });
  }

  const pointAt = (row: SearchRow) => setIndex(rows.indexOf(row));
  return { highlighted: rows[index], moveHighlight, pointAt };
}
