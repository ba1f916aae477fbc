import { Inbox } from 'lucide-react';
import type { SupportInbox } from '#contracts/support/desk-setup.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { invalidateSupportLookup } from '#support/live/support-lookups.ts';
import { NameCell, RecordPage } from '#support/settings/kit/records/record-page.tsx';
import { useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import {
  lookupName,
  type Named,
  NO_LOOKUPS,
  useSupportSettingsLookups,
} from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { InboxForm } from './inbox-form.tsx';

export function InboxesPage() {
  const { sa } = useSupportAdminText();
  const { organizationId } = useWorkspace();
  const list = useRecordList(useSupportApi().inboxes, () =>
    invalidateSupportLookup(organizationId, 'inboxes'),
  );
  const { queues } = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  return (
    <RecordPage
      path="support/inboxes"
      title={sa('pInboxes')}
      lead={sa('inboxesLead')}
      newLabel={sa('newInbox')}
      list={list}
      columns={useColumns(queues)}
      empty={<EmptyState icon={<Inbox />} title={sa('noInboxes')} lead={sa('inboxesLead')} />}
      archiveTitle={sa('archiveInbox')}
      archiveLead={({ name }) => sa('archiveInboxLead', { name })}
      form={(form) => <InboxForm {...form} queues={queues} />}
    />
  );
}

function useColumns(queues: readonly Named[]): TableColumn<SupportInbox>[] {
  const { sa } = useSupportAdminText();
  return [
    {
      key: 'name',
      label: sa('name'),
      className: 'app-td-title',
      render: ({ name, isDefault, description }) => (
        <NameCell {...{ name, isDefault }} note={description} />
      ),
    },
    { key: 'brand', label: sa('brand'), render: ({ brand }) => brand || '—' },
    {
      key: 'queue',
      label: sa('defaultQueue'),
      render: (inbox) => lookupName(queues, inbox.defaultQueueId),
    },
    {
      key: 'members',
      label: sa('members'),
      className: 'app-td-num',
      render: (inbox) => inbox.memberUserIds.length,
    },
    {
      key: 'open',
      label: sa('openConversations'),
      className: 'app-td-num',
      render: (inbox) => inbox.openCount,
    },
  ];
}
