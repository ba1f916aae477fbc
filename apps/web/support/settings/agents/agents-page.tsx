/*
 * Lists the support agents in a table with their photo, type, availability, load, queues and last
 * activity. AgentsPage loads the list and reloads it on matching live events, on a timer while AI
 * agents are present, and after a photo change. useColumns turns each agent into cells, using the
 * settings lookups to translate queue ids into names. Agents that are AI differ from people in
 * avatar, link, status wording and notes.
 */
import { Sparkles, UserRound, Users } from 'lucide-react';
import { Link } from 'react-router';
import type { AgentStatus, SupportAgent } from '#contracts/support/support.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useInterval } from '#core/async/use-interval.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey, isAiAgent } from '#rules/support/agent-rules.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { SupportAvatar } from '#support/parts/support-avatar.tsx';
import { SupportResourceView } from '#support/parts/support-states.tsx';
import { SupportTimeCell } from '#support/settings/kit/lines.tsx';
import { NO_LOOKUPS, useSupportSettingsLookups } from '#support/settings/kit/settings-lookups.ts';
import { useAiReasonText, useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { aiEmployeesPath } from '#support/support-links.ts';
import { AgentPhotoCell } from './agent-photo-cell.tsx';
import './agents.css';

/** No event tells when an AI Employee becomes available. */
const AI_REFRESH_MS = 30_000;
/**
 * Events with other reasons leave the list alone. These are the ones that can alter an agent's
 * status or number of active conversations.
 */
const RELOAD_REASONS = ['assignment', 'status', 'conversation'];
/**
 * Typed as a full Record, so adding a status to the contract fails to compile until it gets a tone
 * here.
 */
const STATUS_TONES: Record<AgentStatus, Tone> = {
  online: 'success',
  away: 'warning',
  busy: 'danger',
  offline: 'muted',
};

/**
 * The table needs an id for each row; it comes from agentKey, since an agent's own id can be
 * absent.
 */
interface AgentRow {
  id: string;
  agent: SupportAgent;
}

export function AgentsPage() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const agents = useSupportResource(
    () => api.agents(),
    [api],
    ({ reason }) => RELOAD_REASONS.includes(reason),
  );
  // Drops its arguments. The photo cell passes onChanged straight to then, which would otherwise
  // hand the API's answer to reload.
  const refresh = () => agents.reload();
  // The delay is set only once the loaded list contains an AI agent. Before the first load, or
  // with people only, it is null.
  useInterval(refresh, agents.data?.some(isAiAgent) ? AI_REFRESH_MS : null);
  const columns = useColumns(refresh);
  const empty = <EmptyState icon={<Users />} title={sa('noAgents')} lead={sa('noAgentsLead')} />;
  return (
    <AdminPageFrame path="support/agents" title={sa('pAgents')} lead={sa('agentsLead')}>
      <SupportResourceView resource={agents}>
        {(all) => (
          <Card flush>
            <DataTable
              label={sa('pAgents')}
              rows={all.map((agent) => ({ id: agentKey(agent), agent }))}
              columns={columns}
              empty={empty}
            />
          </Card>
        )}
      </SupportResourceView>
    </AdminPageFrame>
  );
}

function useColumns(onPhotoChanged: () => void): TableColumn<AgentRow>[] {
  const { sa, language } = useSupportAdminText();
  // The lookups load separately from the agents, so the table can be drawn before the queue names
  // are known.
  const { queues } = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  const muted = (text: string) => <span className="sups-muted">{text}</span>;
  const queueNames = ({ agent }: AgentRow) => {
    // Names follow the order of the lookup, not of the agent's own list, and ids without a
    // matching queue are dropped. With queues A, B and C and an agent holding C and A, the cell
    // names A, then C.
    const names = queues.filter(({ id }) => agent.queues.includes(id)).map(({ name }) => name);
    // Tests the agent's ids instead of the names found, so an agent is not said to have no queue
    // merely because the lookups are still loading.
    if (agent.queues.length === 0) return muted(sa('noQueue'));
    return <div className="sups-wrapping">{joinNames(names, language)}</div>;
  };
  return [
    {
      key: 'name',
      label: sa('name'),
      className: 'app-td-title',
      render: ({ agent }) => <AgentName agent={agent} />,
    },
    {
      key: 'photo',
      label: sa('photo'),
      render: ({ agent }) => <AgentPhotoCell agent={agent} onChanged={onPhotoChanged} />,
    },
    { key: 'type', label: sa('agentType'), render: ({ agent }) => <AgentType agent={agent} /> },
    { key: 'status', label: sa('status'), render: ({ agent }) => <Availability agent={agent} /> },
    {
      key: 'active',
      label: sa('activeConversations'),
      className: 'app-td-num',
      render: ({ agent }) => agent.activeCount,
    },
    {
      key: 'capacity',
      label: sa('capacity'),
      className: 'app-td-num',
      // Only a missing capacity reads as unlimited; a capacity of 0 is shown as 0.
      render: ({ agent }) => agent.capacity ?? muted(sa('noCapacityLimit')),
    },
    { key: 'queues', label: sa('pQueues'), render: queueNames },
    {
      key: 'activity',
      label: sa('lastActivity'),
      // Without any recorded activity the cell shows a dash in place of a time.
      render: ({ agent: { lastActivityAt: at } }) =>
        at ? <SupportTimeCell value={at} /> : muted('—'),
    },
  ];
}

/**
 * Draws an icon for an AI agent and an avatar for a person. The name becomes a link only for an AI
 * agent that has an id, because the path to its page is built from it.
 */
function AgentName({ agent }: { agent: SupportAgent }) {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  const { id, name, userId, photoUrl } = agent;
  const isAi = isAiAgent(agent);
  return (
    <span className="sups-agent">
      {isAi ? (
        <span className="sups-ai-avatar">
          <Sparkles />
        </span>
      ) : (
        <SupportAvatar name={name} seed={userId} photoUrl={photoUrl} size="lg" />
      )}
      {isAi && id ? (
        <Link
          className="sups-link"
          to={aiEmployeesPath(organizationId, id)}
          aria-label={sa('openAiEmployee', { name })}
        >
          <bdi>{name}</bdi>
        </Link>
      ) : (
        <bdi>{name}</bdi>
      )}
    </span>
  );
}

function AgentType({ agent }: { agent: SupportAgent }) {
  const { sa } = useSupportAdminText();
  return isAiAgent(agent) ? (
    <Chip tone="purple">
      <Sparkles />
      {sa('typeAi')}
    </Chip>
  ) : (
    <Chip tone="outline">
      <UserRound />
      {sa('typeHuman')}
    </Chip>
  );
}

/**
 * Shows the effective status, plus a note when it needs explaining. For an AI agent, away reads as
 * paused, and any status but online may carry a reason. For a person, the note appears when they
 * chose online but count as away, with the time they were last seen if known.
 */
function Availability({ agent }: { agent: SupportAgent }) {
  const { sa } = useSupportAdminText();
  const reasonText = useAiReasonText();
  const { status, chosenStatus, lastSeenAt, aiReason } = agent;
  const isAi = isAiAgent(agent);
  // Becomes false for people and for AI agents that are online, so the note below is left out.
  const reason = isAi && status !== 'online' && reasonText(aiReason);
  return (
    <div className="sups-wrapping">
      <Chip dot tone={STATUS_TONES[status]}>
        {isAi && status === 'away' ? sa('aiPaused') : sa(`ag_${status}`)}
      </Chip>
      {reason && <small className="app-note">{reason}</small>}
      {!isAi && chosenStatus === 'online' && status === 'away' && (
        <small className="app-note sups-unheard">
          {sa('agentChoseOnline')}{' '}
          {lastSeenAt && (
            <>
              {sa('agentLastSeen')} <SupportTimeCell value={lastSeenAt} />
            </>
          )}
        </small>
      )}
    </div>
  );
}
