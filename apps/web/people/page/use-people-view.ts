import { useState } from 'react';
import { useLocation, useSearchParams } from 'react-router';
import { type PeopleTab, parsePeopleTab } from './tab-rules.ts';

interface View {
  tab: PeopleTab;
  isInviting: boolean;
  /** The user whose panel is open. */
  selectedId: string | null;
}

const FIRST_VIEW: View = { tab: 'members', isInviting: false, selectedId: null };

/** What is open. Every link that leads here adds what it names, also when it is followed again. */
export function usePeopleView() {
  const { key } = useLocation();
  const [query, setQuery] = useSearchParams();
  const [view, setView] = useState(() => ({ ...following(query, FIRST_VIEW), key }));
  if (view.key !== key) setView({ ...following(query, view), key });

  const change = (changes: Partial<View>) => setView((was) => ({ ...was, ...changes }));

  function close(parameter: string, changes: Partial<View>) {
    change(changes);
    if (query.has(parameter)) setQuery({}, { replace: true });
  }

  return {
    ...view,
    showTab: (tab: PeopleTab) => change({ tab }),
    select: (selectedId: string) => change({ selectedId }),
    closePanel: () => close('member', { selectedId: null }),
    openInvite: () => change({ isInviting: true }),
    closeInvite: () => close('invite', { isInviting: false }),
  };
}

function following(query: URLSearchParams, view: View): View {
  return {
    tab: parsePeopleTab(query.get('tab')) ?? view.tab,
    isInviting: query.get('invite') === '1' || view.isInviting,
    selectedId: query.get('member') || view.selectedId,
  };
}
