/*
 * Draws the assistant's navigation as a list of its own, with a button for a new chat, the
 * approvals, the settings, the conversations and the briefing. It takes the same SideProps as the
 * dashboard's sidebar and shares its rule for approvals, so both show that link under the same
 * conditions. The threads come from the caller's list, and ThreadRows does the searching and
 * deleting.
 */
import { ShieldCheck, SquarePen } from 'lucide-react';
import { Link, useNavigate } from 'react-router';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { useAssistantBase } from '#assistant/use-assistant-base.ts';
import {
  SERVICE_SETTINGS_TITLES,
  ServiceSettingsLink,
} from '#core/administration/service-settings-link.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import '#core/kit/page/nav-rows.css';
import { hasApprovals, type SideProps } from './assistant-sidebar.tsx';
import { BriefingBox } from './briefing-box.tsx';
import { ThreadRows } from './thread-rows.tsx';

/** Where there is no dashboard to take the navigation, as in the office's sheet. */
export function ChatSideList({ status, ...rows }: SideProps) {
  const { z, language } = useAssistantText();
  const base = useAssistantBase();
  const navigate = useNavigate();
  // The note about having no conversations is held back during a search and after a failure,
  // because ThreadRows has its own message for each.
  const { threads, query, failed } = rows.list;
  // hasDetail gives each row its second line, which the dashboard's sidebar leaves out.
  return (
    <nav className="ai-side app-nav-rows" aria-label={z('conversations')}>
      <PrimaryButton block icon={<SquarePen />} onClick={() => navigate(base)}>
        {z('newChat')}
      </PrimaryButton>
      {hasApprovals(status) && (
        <Link to={`${base}/approvals`}>
          <ShieldCheck />
          {z('approvals')}
          {status.pendingApprovals > 0 && <Chip tone="warning">{status.pendingApprovals}</Chip>}
        </Link>
      )}
      <ServiceSettingsLink service="ailune" label={SERVICE_SETTINGS_TITLES.ailune[language]} />
      {threads.length === 0 && !query && !failed && (
        <p className="app-note">{z('noConversations')}</p>
      )}
      <ThreadRows {...rows} hasDetail />
      <BriefingBox base={base} />
    </nav>
  );
}
