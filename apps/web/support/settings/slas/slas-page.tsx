/*
 * Shows the SLA policies as a table inside a shared record page, which also gets the empty state,
 * the archive wording and the edit form. The list state from useRecordList is handed to RecordPage
 * whole. Business hours come from a separate lookup and go two ways: to the columns, which turn an
 * id into a name, and to SlaForm.
 */
import { Timer } from 'lucide-react';
import type { SlaPolicy } from '#contracts/support/desk-setup.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { formatMinutes } from '#rules/texts/formats.ts';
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
import { SlaForm } from './sla-form.tsx';

export function SlasPage() {
  const { sa } = useSupportAdminText();
  const list = useRecordList(useSupportApi().slas);
  // While the lookups have no data, NO_LOOKUPS supplies the hours, so the table and form still
  // render.
  const { hours } = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  return (
    <RecordPage
      path="support/slas"
      title={sa('pSlas')}
      lead={sa('slasLead')}
      newLabel={sa('newSla')}
      list={list}
      columns={useColumns(hours)}
      empty={<EmptyState icon={<Timer />} title={sa('noSlas')} lead={sa('slasLead')} />}
      archiveTitle={sa('archiveSla')}
      archiveLead={({ name }) => sa('archiveSlaLead', { name })}
      form={(form) => <SlaForm {...form} hours={hours} />}
    />
  );
}

/**
 * Calls a hook, so it must run on each render of SlasPage and never behind a condition.
 */
function useColumns(hours: readonly Named[]): TableColumn<SlaPolicy>[] {
  const { sa, language } = useSupportAdminText();
  return [
    {
      key: 'name',
      label: sa('name'),
      className: 'app-td-title',
      render: (sla) => <NameCell name={sla.name} isDefault={sla.isDefault} />,
    },
    {
      key: 'response',
      label: sa('responseTarget'),
      render: (sla) => formatMinutes(sla.responseMinutes, language),
    },
    {
      key: 'resolution',
      label: sa('resolutionTarget'),
      render: (sla) => formatMinutes(sla.resolutionMinutes, language),
    },
    {
      key: 'priority',
      label: sa('priority'),
      // The text key is built from the value, so a priority needs a text named pr_ plus that
      // value. A policy without one reads as any priority.
      render: ({ priority }) => (priority ? sa(`pr_${priority}`) : sa('anyPriority')),
    },
    {
      key: 'hours',
      label: sa('businessHours'),
      // The switch decides, not the id: a policy with useBusinessHours off shows calendar time
      // even if it carries a businessHoursId.
      render: (sla) =>
        sla.useBusinessHours ? lookupName(hours, sla.businessHoursId) : sa('calendarTime'),
    },
  ];
}
