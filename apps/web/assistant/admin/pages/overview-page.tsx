/*
 * Gives the landing page of AI administration: the assistant's status, the number of AI employees
 * and the approvals that wait. The status is loaded first and the rest is drawn only once it is
 * there, because it decides the notice, the figures and whether hiring is offered. Employees and
 * approvals load on their own after that, each inside its own card. Permissions then shape the
 * result: links to other admin pages need the admin right, and the card of waiting approvals needs
 * the approve right.
 */
import { Bot, ShieldCheck, Sparkles } from 'lucide-react';
import { Link } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import {
  useAiEmployees,
  useAiPaths,
  useAiPermissions,
  useAiStatus,
} from '#assistant/admin/ai-hooks.ts';
import { AiPersonChip } from '#assistant/admin/kit/ai-avatar.tsx';
import {
  AiPresenceChip,
  AiStatusChip,
  AssistantStatusBadge,
  RiskChip,
} from '#assistant/admin/kit/chips.tsx';
import { AiDate, AiNumber, HireLink, PageLink } from '#assistant/admin/kit/parts.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee } from '#contracts/assistant/ai-employees.ts';
import type { AssistantStatus } from '#contracts/assistant/assistant.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card, KeyValueList, StatCard } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

/**
 * The list is a preview: of 9 employees the first 6 appear in the order they arrive, and the rest
 * are reached through the link on the card.
 */
const MOST_EMPLOYEES = 6;
/**
 * Counted after the approvals this person cannot decide are removed, so those never take up one of
 * the four places.
 */
const MOST_APPROVALS = 4;

export function AiOverviewPage() {
  const { tx } = useAiEmployeeText();
  const status = useAiStatus();
  return (
    <AdminPageFrame path="ai/overview" title={tx('pOverview')} lead={tx('overviewLead')}>
      <ResourceView resource={status}>{(loaded) => <Overview status={loaded} />}</ResourceView>
    </AdminPageFrame>
  );
}

/**
 * Takes a status that is already loaded, while the employees it asks for may still be on their
 * way. Whatever reads employees.data here must therefore cope with its absence.
 */
function Overview({ status }: { status: AssistantStatus }) {
  const { tx } = useAiEmployeeText();
  const { admin, approve } = useAiPermissions();
  const employees = useAiEmployees();
  // Stays undefined until employees have loaded, which is different from 0. With 3 employees and
  // none online the card says 0 online; before the data arrives the foot is left out, so no false
  // zero appears.
  const online = employees.data?.filter(({ presence }) => presence.status === 'online').length;
  // Built once because the same badge stands in the stat card and in the list of the assistant's
  // card.
  const badge = <AssistantStatusBadge s={status} />;
  const voice = (
    <Chip tone={status.voice ? 'success' : 'muted'}>{tx(status.voice ? 'on' : 'off')}</Chip>
  );
  // The employee figure shows as loading only while there is no data at all, so a reload keeps the
  // known number on screen. WaitingCard is mounted only for people who may approve, which also
  // means that its request for approvals is not sent for others.
  return (
    <>
      {!status.workforceReady && (
        <Callout>
          <p>
            <b>{tx('workforceSoonTitle')}</b> {tx('workforceSoonLead')}
          </p>
        </Callout>
      )}
      <section className="app-stats" aria-label={tx('pOverview')}>
        <StatCard icon={<Sparkles />} tone="purple" label={tx('ailuneTitle')} value={badge} />
        <StatCard
          icon={<Bot />}
          label={tx('employeesCount')}
          value={<AiNumber value={employees.data?.length} />}
          loading={employees.state === 'loading' && !employees.data}
          foot={
            online === undefined
              ? []
              : [{ label: tx('presenceOnline'), value: online, tone: 'success' }]
          }
        />
        <StatCard
          icon={<ShieldCheck />}
          tone={status.pendingApprovals > 0 ? 'warning' : undefined}
          label={tx('pendingApprovals')}
          value={<AiNumber value={status.pendingApprovals} />}
        />
      </section>
      <div className="app-halves">
        <Card
          title={tx('ailuneTitle')}
          lead={tx('ailuneCardLead')}
          action={admin && <PageLink page="ailune">{tx('openSettings')}</PageLink>}
        >
          <KeyValueList
            items={[
              { label: tx('status'), value: badge },
              { label: tx('voice'), value: voice },
            ]}
          />
        </Card>
        <Card
          title={tx('pEmployees')}
          action={
            admin && (
              <PageLink page="employees" about={tx('pEmployees')}>
                {tx('viewAll')}
              </PageLink>
            )
          }
        >
          <ResourceView resource={employees}>
            {(rows) => <FirstEmployees rows={rows} canHire={status.workforceReady} />}
          </ResourceView>
        </Card>
      </div>
      {approve && <WaitingCard />}
    </>
  );
}

/**
 * The empty state depends on two things: the lead text on whether hiring is open, and the hire
 * link on that and the admin right together. A person without the admin right can thus read that
 * the roster is empty without being offered an action.
 */
function FirstEmployees({ rows, canHire }: { rows: AiEmployee[]; canHire: boolean }) {
  const { tx } = useAiEmployeeText();
  const { admin } = useAiPermissions();
  const paths = useAiPaths();
  if (rows.length === 0) {
    return (
      <EmptyState
        title={tx('rosterEmpty')}
        lead={tx(canHire ? 'rosterEmptyLead' : 'workforceSoonLead')}
        action={canHire && admin && <HireLink small />}
      />
    );
  }
  return (
    <ul className="aie-list">
      {rows
        .slice(0, MOST_EMPLOYEES)
        .map(({ id, name, avatar, title, presence, queues, employmentStatus }) => {
          // Made before the link is decided, so an admin and a reader see the same chip and differ
          // only in whether it leads to the employee's page.
          const person = (
            <AiPersonChip
              size="sm"
              name={name}
              avatar={avatar}
              meta={title}
              status={presence.status}
            />
          );
          return (
            <li key={id}>
              {admin ? <Link to={paths.employee(id)}>{person}</Link> : person}
              <span className="aie-row">
                <AiStatusChip status={employmentStatus} />
                <AiPresenceChip presence={presence} queues={queues} />
              </span>
            </li>
          );
        })}
    </ul>
  );
}

/**
 * Loads its own list and does not use the pending count of the status. The two can differ: with 10
 * pending approvals of which this person may decide 3, the list holds 3.
 */
function WaitingCard() {
  const { tx } = useAiEmployeeText();
  const api = useAssistantApi();
  // The filter runs inside the loader, so an empty result already means that nothing waits for
  // this person, and the length check below needs no second look at canDecide.
  const waiting = useResource(
    async () => (await api.approvals('pending')).filter(({ canDecide }) => canDecide),
    [api],
  );
  return (
    <Card
      title={tx('pApprovals')}
      lead={tx('approvalsCardLead')}
      action={
        <PageLink page="approvals" about={tx('pApprovals')}>
          {tx('viewAll')}
        </PageLink>
      }
    >
      <ResourceView resource={waiting}>
        {(approvals) =>
          approvals.length === 0 ? (
            <p className="app-note">{tx('noPending')}</p>
          ) : (
            <ul className="aie-list">
              {approvals.slice(0, MOST_APPROVALS).map(({ id, summary, agent, createdAt, risk }) => (
                <li key={id}>
                  <span className="aie-lines">
                    <b>
                      <bdi>{summary}</bdi>
                    </b>
                    <small className="app-note">
                      <bdi>{agent.name}</bdi> · <AiDate value={createdAt} time />
                    </small>
                  </span>
                  <RiskChip risk={risk} />
                </li>
              ))}
            </ul>
          )
        }
      </ResourceView>
    </Card>
  );
}
