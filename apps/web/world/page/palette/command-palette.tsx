/*
 * Runs the search dialog: it keeps the typed text and the chosen row, collects people, rooms,
 * records, worlds and commands through hooks, and hands the arranged list to `PaletteResults`.
 * Keyboard and pointer both steer the same chosen index, while the focus stays in the input.
 * Running a row notes its id among the recents and then calls the row's own action, which decides
 * what closes.
 */
import { Search } from 'lucide-react';
import { type KeyboardEvent, useEffect, useState } from 'react';
import { searchShortcut } from '#core/dashboard/search/search-shortcut.ts';
import { Kbd } from '#core/kit/overlay/badge.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { OverlayEmptyState } from '#core/kit/overlay/states.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { useMarksOfPlayers } from '#world/page/use-marks-of-players.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { findItems } from './palette-items.tsx';
import { arrange, type PaletteItem } from './palette-list.ts';
import { LIST_ID, optionId, PaletteResults } from './palette-results.tsx';
import { useRecents } from './recents.ts';
import { useCompanyLists } from './use-company-lists.ts';
import '#core/kit/overlay/fields.css';
import './command-palette.css';

/** The office's one search box: people, rooms, other offices, records and commands. */
export function CommandPalette() {
  const { t } = useHudText();
  const [typed, setTyped] = useState('');
  // The row last asked for, which may lie past the end of a list that has shrunk since. With 3
  // items left, 5 is shown as 2; with none, -1 is raised to 0.
  const [chosen, setChosen] = useState(0);
  const recents = useRecents();
  const items = useItems(typed.trim());
  // The list shrinks by itself when somebody leaves.
  const active = Math.max(0, Math.min(chosen, items.length - 1));

  // The typed text counts as well, since a new query can change the rows while the index stays 0.
  // 'nearest' leaves the list still when the row is already in view.
  useEffect(() => {
    document.getElementById(optionId(active))?.scrollIntoView({ block: 'nearest' });
  }, [active, typed]);

  function run(item: PaletteItem) {
    // Noted before the action, which may close the palette.
    recents.add(item.id);
    item.run();
  }

  function onKeyDown(event: KeyboardEvent) {
    const item = items[active];
    // While an input method is composing, Enter and the arrows belong to it. An empty list has no
    // item here, so the remainders below never divide by zero.
    if (event.nativeEvent.isComposing || !item) return;
    // Wraps at both ends: with 5 items, down from 4 gives 0, and up from 0 gives (0 + 4) % 5 = 4.
    if (event.key === 'ArrowDown') setChosen((active + 1) % items.length);
    else if (event.key === 'ArrowUp') setChosen((active + items.length - 1) % items.length);
    else if (event.key === 'Enter') run(item);
    else return;
    // Reached only for the three keys handled above, which would otherwise move the caret, for
    // instance. Other keys go on to the input.
    event.preventDefault();
  }

  return (
    <OverlayDialog
      className="velkari-palette"
      title={t('searchTitle')}
      lead={t('searchLead')}
      closeLabel={t('close')}
      onClose={closeModal}
      footer={
        <p className="velkari-palette-keys">
          <Kbd>↑</Kbd> <Kbd>↓</Kbd> <Kbd>↵</Kbd> {t('cmdRun')} · <Kbd>esc</Kbd> {t('close')}
        </p>
      }
    >
      <label className="vk-search">
        <Search />
        <input
          role="combobox"
          aria-label={t('searchTitle')}
          aria-controls={LIST_ID}
          aria-expanded={items.length > 0}
          aria-activedescendant={items.length > 0 ? optionId(active) : undefined}
          autoComplete="off"
          data-autofocus
          placeholder={t('searchWorld')}
          value={typed}
          onChange={({ target }) => {
            setTyped(target.value);
            // Another query makes another list, so the choice goes back to its first row.
            setChosen(0);
          }}
          onKeyDown={onKeyDown}
        />
        <Kbd>{searchShortcut()}</Kbd>
      </label>
      {items.length > 0 ? (
        <PaletteResults items={items} active={active} onPoint={setChosen} onRun={run} />
      ) : (
        <OverlayEmptyState title={t('noResults')} lead={t('noResultsLead')} />
      )}
    </OverlayDialog>
  );
}

/**
 * Builds the list anew on each render, so people who come or go and lists that arrive late show up
 * without a new query.
 */
function useItems(query: string): PaletteItem[] {
  const session = useWorldSession();
  const recents = useRecents();
  // Read once when the palette mounts, so the order holds still while it is open, even though
  // `run` adds to the recents.
  const [recentIds] = useState(recents.read);
  const players = Object.values(useLiveStore((live) => live.players));
  const markOf = useMarksOfPlayers(players);
  const found = findItems({
    ...useHudText(),
    ...useCompanyLists(session, query),
    query,
    session,
    engine: useWorldClient(),
    world: worldUiStore(({ world }) => world),
    players,
    markOf,
  });
  // Recents lead only while nothing is typed; with a query, what was found stays in its own
  // sections.
  return arrange(found, query ? [] : recentIds);
}
