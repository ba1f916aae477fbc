/*
 * Lists the support queues and opens the form that creates or edits them. useRecordList supplies
 * the records and their calls, while the lookups turn stored ids into names. The agents are loaded
 * separately, and both the table and the form derive the AI employees of a queue from them through
 * aiEmployeesOf. Until the agents are known that result is null, which keeps warnings about
 * missing recipients from showing too early.
 */
import { ListOrdered, TriangleAlert } from 'lucide-react';
import type { SupportQueue } from '#contracts/support/desk-setup.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { labelOf } from '#core/administration/label-maps.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { joinNames } from '#rules/texts/formats.ts';
import { invalidateSupportLookup } from '#support/live/support-lookups.ts';
import { NameCell, RecordPage } from '#support/settings/kit/records/record-page.tsx';
import { useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import {
  lookupName,
  NO_LOOKUPS,
  type SettingsLookups,
  useSupportSettingsLookups,
} from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { QueueForm } from './queue-form.tsx';
import { aiEmployeesOf, hasNoRecipient, MODE_LABELS } from './queue-rules.ts';

export function QueuesPage() {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  const api = useSupportApi();
  // The agents lookup is dropped together with the queues, because an agent carries the ids of the
  // queues it works in.
  const list = useRecordList(api.queues, () => {
    invalidateSupportLookup(organizationId, 'queues');
    invalidateSupportLookup(organizationId, 'agents');
  });
  const lookups = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  const agents = useResource(() => api.agents(), [api]).data;
  // The archive text depends on the open count: 3 open conversations give the blocked wording with
  // n as 3, and 0 gives the usual one. The form passes no id for a new queue, so its AI employees
  // are an empty list once the agents are known.
  return (
    <RecordPage
      path="support/queues"
      title={sa('pQueues')}
      lead={sa('queuesLead')}
      newLabel={sa('newQueue')}
      list={list}
      columns={useColumns(lookups, agents)}
      empty={<EmptyState icon={<ListOrdered />} title={sa('noQueues')} lead={sa('queuesLead')} />}
      archiveTitle={sa('archiveQueue')}
      archiveLead={({ name, openCount: n }) =>
        sa(n > 0 ? 'archiveQueueBlocked' : 'archiveQueueLead', { name, n })
      }
      form={(form) => (
        <QueueForm
          {...form}
          lookups={lookups}
          aiEmployees={aiEmployeesOf(agents, form.record?.id)}
        />
      )}
    />
  );
}

/**
 * Uses a hook, so it has to run on every render of the page and not inside a condition.
 */
function useColumns(
  { inboxes, slas }: SettingsLookups,
  agents: readonly SupportAgent[] | null,
): TableColumn<SupportQueue>[] {
  const { sa, language } = useSupportAdminText();
  // The chip needs both sides to be empty: no members, and loaded agents of which no AI agent
  // works in this queue. With agents still null there is no chip.
  const name = (queue: SupportQueue) => (
    <NameCell name={queue.name} isDefault={queue.isDefault} note={queue.description}>
      {hasNoRecipient(queue.members, aiEmployeesOf(agents, queue.id)) && (
        <Chip tone="danger" title={sa('queueNoRecipient')}>
          <TriangleAlert />
          {sa('queueNoRecipientShort')}
        </Chip>
      )}
    </NameCell>
  );
  const mode = ({ routingMode }: SupportQueue) => (
    <div className="sups-wrapping">
      {labelOf(sa, MODE_LABELS, routingMode)}
      {routingMode === 'manual' && <small className="app-note">{sa('modeManualHint')}</small>}
    </div>
  );
  // No SLA of its own means the company default, the same wording as the placeholder in the form;
  // only a set id is looked up.
  const sla = ({ defaultSlaId }: SupportQueue) =>
    defaultSlaId ? lookupName(slas, defaultSlaId) : sa('companyDefault');
  // Undefined while the agents are not known, so the column has to supply a list of its own.
  const aiNames = ({ id }: SupportQueue) => aiEmployeesOf(agents, id)?.map((agent) => agent.name);
  return [
    { key: 'name', label: sa('name'), className: 'app-td-title', render: name },
    { key: 'inbox', label: sa('inbox'), render: (queue) => lookupName(inboxes, queue.inboxId) },
    { key: 'mode', label: sa('routingMode'), render: mode },
    { key: 'sla', label: sa('defaultSla'), render: sla },
    {
      key: 'members',
      label: sa('members'),
      className: 'app-td-num',
      render: (queue) => queue.members.length,
    },
    {
      key: 'ai',
      label: sa('queueAi'),
      // An empty text becomes a dash, so the cell does not tell agents that are still loading from
      // a queue without AI employees.
      render: (queue) => joinNames(aiNames(queue) ?? [], language) || '—',
    },
    {
      key: 'open',
      label: sa('openTickets'),
      className: 'app-td-num',
      render: (queue) => queue.openCount,
    },
  ];
}
