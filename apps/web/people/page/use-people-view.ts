import { useState } from 'react';
import { useLocation, useNavigationType, useSearchParams } from 'react-router';
import { useRecordStep } from '#core/routes/use-record-step.ts';
import { type PeopleTab, parsePeopleTab } from './tabs.tsx';

interface View {
  tab: PeopleTab;
  isInviting: boolean;
  isAskingLeave: boolean;
  /** The user whose panel is open. */
  selectedId: string | null;
}

const FIRST_VIEW: View = {
  tab: 'members',
  isInviting: false,
  isAskingLeave: false,
  selectedId: null,
};

/**
 * What is open. Every link that leads here adds what it names, also when it is followed again. The
 * browser's "Back" and "Forward" show what the address says, and nothing over it.
 */
export function usePeopleView() {
  const { key, state } = useLocation();
  const isTraversal = useNavigationType() === 'POP';
  const [query, setQuery] = useSearchParams();
  const [view, setView] = useState(() => ({ ...following(query, state, FIRST_VIEW), key }));
  if (view.key !== key) {
    setView({ ...following(query, state, isTraversal ? FIRST_VIEW : view), key });
  }

  const beside = useRecordStep(view.selectedId !== null);

  const change = (changes: Partial<View>) => setView((was) => ({ ...was, ...changes }));

  function close(parameter: string, changes: Partial<View>) {
    change(changes);
    // The address is plain again; a reload still finds the tab.
    if (query.has(parameter)) setQuery({}, { replace: true, state: { tab: view.tab } });
  }

  return {
    ...view,
    showTab: (tab: PeopleTab) => setQuery({ tab }, { replace: tab === view.tab }),
    select: (member: string) => setQuery({ member }, beside.step),
    closePanel: () => beside.close(() => close('member', { selectedId: null })),
    openInvite: () => change({ isInviting: true }),
    closeInvite: () => close('invite', { isInviting: false }),
    askLeave: (isAskingLeave: boolean) => change({ isAskingLeave }),
  };
}

function following(query: URLSearchParams, kept: { tab?: string } | null, view: View): View {
  return {
    ...view,
    tab: parsePeopleTab(query.get('tab') ?? kept?.tab ?? null) ?? view.tab,
    isInviting: query.get('invite') === '1' || view.isInviting,
    selectedId: query.get('member') || view.selectedId,
  };
}
