/*
 * Builds the assistant's navigation and hands it to the dashboard through useServiceNav. The
 * caller passes the thread list and the status in, so the sidebar loads neither itself; it adds
 * the links and leaves the conversations to ThreadRows and the briefing to BriefingBox. Other
 * navigation for the same area shares SideProps and hasApprovals from here.
 */
import { ShieldCheck, SquarePen } from 'lucide-react';
import { Link } from 'react-router';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { CheckinNav } from '#assistant/checkin/checkin-nav.tsx';
import { useAssistantBase } from '#assistant/use-assistant-base.ts';
import type { AssistantStatus } from '#contracts/assistant/assistant.ts';
import {
  SETTINGS_LABEL,
  ServiceSettingsLink,
} from '#core/administration/service-settings-link.tsx';
import { useServiceNav } from '#core/kit/page/surface.ts';
import { BriefingBox } from './briefing-box.tsx';
import { ThreadRows } from './thread-rows.tsx';
import type { ThreadList } from './use-thread-list.ts';

export interface SideProps {
  list: ThreadList;
  status: AssistantStatus | null;
  threadId?: string;
  onDeleted?(threadId: string): void;
}

interface AssistantSidebarProps extends SideProps {
  /** "chat", "approvals", or the path of a check-in page. */
  page: string;
}

/** Offers the dashboard the area's navigation. True when it took it. */
export function useAssistantSidebar(side: AssistantSidebarProps | null): boolean {
  const { z } = useAssistantText();
  // Without a side these are all undefined, so the hook can run on every render and offer null.
  const { threads, query, failed, hasMore } = side?.list ?? {};
  // Just the fields that tell one row from another; a change of lastMessageAt alone does not
  // count, as this sidebar shows no dates.
  const rows = threads?.map(({ id, title, slot }) => [id, title, slot]);
  // Sums up what is on show. A value that is newly drawn from side belongs in here too, or its
  // change leaves the string as it was.
  const shows = [side?.page, side?.threadId, side?.status, rows, query, failed, hasMore, z('menu')];
  const nav = side && {
    label: z('menu'),
    items: [],
    value: '',
    // The rows are links and navigate by themselves, so there is nothing to choose here.
    onChange() {},
    render: () => <AssistantSidebar {...side} />,
  };
  // nav is a new object on each render, while this string stays equal as long as the same things
  // are shown.
  return useServiceNav(nav, JSON.stringify(shows));
}

export function hasApprovals(status: AssistantStatus | null): status is AssistantStatus {
  // Someone who may not approve still gets the link while something is pending. A true result also
  // rules out null, so callers can read pendingApprovals directly.
  return status !== null && (status.canApprove || status.pendingApprovals > 0);
}

function AssistantSidebar({ page, status, ...rows }: AssistantSidebarProps) {
  const { z, language } = useAssistantText();
  const base = useAssistantBase();
  // The heading stays during a search without matches, and goes only when there is neither a query
  // nor a thread.
  const { threads, query } = rows.list;
  return (
    <>
      <Link to={base} aria-current={page === 'chat' && !rows.threadId ? 'page' : undefined}>
        <SquarePen />
        <span className="app-nav-label">{z('newChat')}</span>
      </Link>
      {hasApprovals(status) && (
        <Link to={`${base}/approvals`} aria-current={page === 'approvals' ? 'page' : undefined}>
          <ShieldCheck />
          <span className="app-nav-label">{z('approvals')}</span>
          {status.pendingApprovals > 0 && (
            <span className="app-nav-count">{status.pendingApprovals}</span>
          )}
        </Link>
      )}
      <CheckinNav base={base} page={page} />
      <ServiceSettingsLink service="ailune" label={SETTINGS_LABEL[language]} />
      {(query || threads.length > 0) && (
        <p className="app-eyebrow ai-side-heading">{z('conversations')}</p>
      )}
      <ThreadRows {...rows} />
      <BriefingBox base={base} />
    </>
  );
}
