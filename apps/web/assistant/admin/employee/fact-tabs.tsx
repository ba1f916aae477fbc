/*
 * Shows the read-only sides of an AI employee: usage and profile, permissions with delegations,
 * and activity. The tabs render from the employee they are given and send no request of their own.
 * Missing names appear as a dash, and codes such as permissions and scopes are printed
 * untranslated.
 */
import { CircleCheck, Forward, MessagesSquare, Reply } from 'lucide-react';
import { Link } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiPaths, useAiPermissions } from '#assistant/admin/ai-hooks.ts';
import { ChannelChips } from '#assistant/admin/kit/chips.tsx';
import {
  AiDate,
  AiNumber,
  AiToolLabel,
  Code,
  DeskPlace,
  namesOf,
} from '#assistant/admin/kit/parts.tsx';
import type { Delegation } from '#contracts/assistant/ai-employees.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { Card, KeyValueList, StatCard } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import type { EmployeeTabProps } from './tab-form.tsx';

/**
 * Each key does double duty: it names the field of employee.usage and the text of the label.
 * outcomesThisMonth, for instance, reads employee.usage.outcomesThisMonth and calls
 * tx('outcomesThisMonth'), so a new figure needs both. The undefined tone is written out so that
 * every entry has the property and the destructuring in the tab type-checks.
 */
const USAGE = [
  { key: 'activeConversations', icon: <MessagesSquare />, tone: undefined },
  { key: 'outcomesThisMonth', icon: <CircleCheck />, tone: 'success' },
  { key: 'repliesThisMonth', icon: <Reply />, tone: 'purple' },
  { key: 'escalationsThisMonth', icon: <Forward />, tone: 'warning' },
] as const;

/**
 * Department, team and manager may be absent and then show a dash. The desk place receives
 * options.data as it is, which can still be missing while the options load or when the viewer is
 * no administrator. Provider health is a raw value, so it is set left to right in either language.
 */
export function EmployeeOverviewTab({ employee, options }: EmployeeTabProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <section className="app-stats" aria-label={tx('tabUsage')}>
        {USAGE.map(({ key, icon, tone }) => (
          <StatCard
            key={key}
            icon={icon}
            tone={tone}
            label={tx(key)}
            value={<AiNumber value={employee.usage[key]} />}
          />
        ))}
      </section>
      <Card title={tx('tabOverview')}>
        <KeyValueList
          items={[
            { label: tx('fTitle'), value: employee.title },
            { label: tx('fDepartment'), value: employee.department?.name ?? '—' },
            { label: tx('fTeam'), value: employee.team?.name ?? '—' },
            { label: tx('fManager'), value: employee.manager?.name ?? '—' },
            { label: tx('fQueues'), value: namesOf(employee.queues) },
            { label: tx('fChannels'), value: <ChannelChips channels={employee.channels} /> },
            {
              label: tx('colLocation'),
              value: <DeskPlace world={employee.world} options={options.data} />,
            },
            {
              label: tx('providerHealth'),
              value: <bdi dir="ltr">{employee.presence.providerHealth}</bdi>,
            },
            { label: tx('hiredAt'), value: <AiDate value={employee.hiredAt} /> },
            { label: tx('createdAt'), value: <AiDate value={employee.createdAt} /> },
          ]}
        />
      </Card>
    </>
  );
}

/**
 * With no permissions the note appears above an empty row. The delegations card is drawn in either
 * case, since delegations are held in a list of their own.
 */
export function EmployeePermissionsTab({ employee }: EmployeeTabProps) {
  const { tx } = useAiEmployeeText();
  return (
    <>
      <Card title={tx('permissionsTitle')} lead={tx('permissionsLead')}>
        {employee.permissions.length === 0 && <p className="app-note">{tx('noPermissions')}</p>}
        <div className="aie-row">
          {employee.permissions.map((permission) => (
            <Code key={permission}>{permission}</Code>
          ))}
        </div>
      </Card>
      <DelegationsCard delegations={employee.delegations} />
    </>
  );
}

/**
 * The scope is copied into id to identify the table row, which relies on an employee having at
 * most one delegation per scope. The activity list uses the scope as its React key and relies on
 * the same rule.
 */
function DelegationsCard({ delegations }: { delegations: Delegation[] }) {
  const { tx } = useAiEmployeeText();
  return (
    <Card flush title={tx('delegationsTitle')} lead={tx('delegationsLead')}>
      <DataTable
        label={tx('delegationsTitle')}
        rows={delegations.map((delegation) => ({ ...delegation, id: delegation.scope }))}
        columns={[
          { key: 'scope', label: tx('scope'), render: ({ scope }) => <Code>{scope}</Code> },
          { key: 'by', label: tx('grantedBy'), render: ({ grantedBy }) => grantedBy ?? '—' },
          {
            key: 'at',
            label: tx('grantedAt'),
            // The time flag is set for grants and activity events, whereas the hiring and creation
            // dates of the overview go without it.
            render: ({ grantedAt }) => <AiDate value={grantedAt} time />,
          },
        ]}
        empty={<EmptyState title={tx('noDelegations')} />}
      />
    </Card>
  );
}

/**
 * The activity is put together from fields of the employee, not read from a log. Creation comes
 * first, hiring follows if it has happened, then the delegations in the order received, without
 * sorting by time: created on day 1, hired on day 3 and granted on days 9 and 5, they are listed
 * as 1, 3, 9, 5.
 */
export function EmployeeActivityTab({ employee }: EmployeeTabProps) {
  const { tx } = useAiEmployeeText();
  const { ai } = useAiPaths();
  // The right to approve decides just about the link; the note on approvals is shown to everyone
  // who opens the tab.
  const { approve } = useAiPermissions();
  const { createdAt, hiredAt, delegations, tools } = employee;
  return (
    <>
      <Card title={tx('tabActivity')}>
        <ul className="aie-list">
          <li>
            {tx('eventCreated')} <AiDate value={createdAt} time />
          </li>
          {hiredAt && (
            <li>
              {tx('eventHired')} <AiDate value={hiredAt} time />
            </li>
          )}
          {delegations.map(({ scope, grantedAt, grantedBy }) => (
            <li key={scope}>
              <span>
                {tx('eventDelegation')} <Code>{scope}</Code>
              </span>
              <span>
                <AiDate value={grantedAt} time />
                {grantedBy && (
                  <>
                    {' '}
                    · <bdi>{grantedBy}</bdi>
                  </>
                )}
              </span>
            </li>
          ))}
        </ul>
      </Card>
      <Card title={tx('toolsInUse')}>
        {tools.length === 0 && <p className="app-note">{tx('noTools')}</p>}
        <ul className="aie-list">
          {tools.map((tool) => (
            <li key={tool}>
              <AiToolLabel tool={tool} />
            </li>
          ))}
        </ul>
      </Card>
      <p className="app-note">
        {tx('activityApprovalsNote')}{' '}
        {approve && (
          <Link className="aie-link" to={`${ai}/approvals`}>
            {tx('openApprovals')}
          </Link>
        )}
      </p>
    </>
  );
}
