/*
 * Draws the bar with the view switch, the scope switch and the search box, and listens for two
 * page shortcuts. A slash moves the focus to the search box, and Ctrl or Command with B swaps list
 * and board. All values come from the shared address object and go back to it.
 */
import { type ReactNode, useRef } from 'react';
import { usePageKeys } from '#core/browser/use-page-keys.ts';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import { SCOPES } from './task-filters.ts';
import type { TasksAddress } from './use-tasks-address.ts';

const SCOPE_LABELS = { mine: 'wkMe', team: 'wkMyProjects', all: 'wkEveryone' } as const;

interface TasksToolbarProps {
  address: TasksAddress;
  views: readonly { value: string; label: string; icon: ReactNode }[];
  /**
   * False within a single project, where the scope switch is left out.
   */
  hasScopes: boolean;
  /** At its end. */
  children: ReactNode;
}

export function TasksToolbar({ address, views, hasScopes, children }: TasksToolbarProps) {
  const { w } = useWorkText();
  const search = useRef<HTMLInputElement>(null);
  const { view, setView } = address;

  usePageKeys((event) => {
    const isCommand = event.ctrlKey || event.metaKey;
    // Without preventDefault the slash would be typed into the box that has just taken the focus.
    if (event.key === '/' && !isCommand) {
      event.preventDefault();
      search.current?.focus();
    } else if (event.code === 'KeyB' && isCommand) {
      event.preventDefault();
      // From the board or an extra view this leads to the list; only from the list does it lead to
      // the board.
      setView(view === 'list' ? 'board' : 'list');
    }
  }, search);

  return (
    <Toolbar end={children}>
      <SegmentedControl label={w('wkViewMode')} items={views} value={view} onChange={setView} />
      {hasScopes && (
        <SegmentedControl
          label={w('taskViews')}
          items={SCOPES.map((value) => ({ value, label: w(SCOPE_LABELS[value]) }))}
          value={address.filters.scope}
          onChange={(scope) => address.change({ scope })}
        />
      )}
      <SearchInput
        ref={search}
        label={w('searchTasks')}
        placeholder={w('searchTasks')}
        shortcut="/"
        value={address.search.text}
        onChange={address.search.setText}
      />
    </Toolbar>
  );
}
