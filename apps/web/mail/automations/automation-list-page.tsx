/*
 * Loads the automations in one request and lists them with their status, trigger and run counts.
 * The link to a new automation is made once and handed to both the page header and the empty
 * state, but shown in just one of them at a time. The columns hook turns each trigger into a short
 * line of text and builds the three counts from one helper.
 */
import { Workflow } from 'lucide-react';
import type { Automation, AutomationTrigger } from '#contracts/mail/automations/automations.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { NewRecordLink } from '#mail/kit/new-record-link.tsx';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { useAutomationText } from './automation-texts.ts';
import { useAutomationsApi } from './automations-api.ts';

export function AutomationListPage() {
  const { t } = useAutomationText();
  const api = useAutomationsApi();
  const automations = useResource(() => api.automations(), [api]);
  const columns = useAutomationColumns();
  // Without the right to create this is false instead of a link, so neither place offers one.
  const newAutomation = useMay()('marketing.create') && (
    <NewRecordLink to="automations/new">{t('newAutomation')}</NewRecordLink>
  );
  // Only a finished load can tell that the list is empty. Until then the header keeps the link;
  // once the list proves empty, the link moves into the empty state and leaves the header.
  const isEmpty = automations.state === 'ready' && automations.data?.items.length === 0;
  return (
    <MailPage title={t('navAutomations')} actions={!isEmpty && newAutomation}>
      <Card flush>
        <ResourceView resource={automations}>
          {({ items }) => (
            <DataTable
              label={t('navAutomations')}
              rows={items}
              columns={columns}
              empty={
                <EmptyState
                  icon={<Workflow />}
                  title={t('noAutomationsTitle')}
                  lead={t('noAutomationsLead')}
                  action={newAutomation}
                />
              }
            />
          )}
        </ResourceView>
      </Card>
    </MailPage>
  );
}

function useAutomationColumns(): TableColumn<Automation>[] {
  const { t, language } = useAutomationText();
  const { name, status } = useRecordColumns();
  // Makes a number column from one key of runs, so the counts differ only in key and label.
  const count = (
    key: 'active' | 'completed' | 'failed',
    label: string,
  ): TableColumn<Automation> => ({
    key,
    label,
    className: 'app-td-num',
    render: ({ runs }) => formatMailNumber(runs[key], language),
  });

  // Names the trigger by its type and adds the detail that two of the types carry. A date trigger
  // with the attribute key "birthday" and an offset of -3 ends in "birthday (-3)".
  function triggerSummary(trigger: AutomationTrigger) {
    // Each trigger type needs words of its own under "trigger_" and the type's name.
    const text = t(`trigger_${trigger.type}`);
    if (trigger.type === 'attribute_changed') {
      return (
        <span>
          {text} · <bdi>{trigger.key}</bdi>
        </span>
      );
    }
    // Besides ending the plain cases, this narrows the type: below it the trigger is a date, so
    // attributeKey and offsetDays can be read.
    if (trigger.type !== 'date') return text;
    return (
      <span>
        {text} · <bdi>{`${trigger.attributeKey} (${trigger.offsetDays})`}</bdi>
      </span>
    );
  }

  return [
    name('automations'),
    status,
    {
      key: 'trigger',
      label: t('trigger'),
      className: 'app-td-muted',
      render: ({ trigger }) => triggerSummary(trigger),
    },
    count('active', t('runsActive')),
    count('completed', t('runsCompleted')),
    count('failed', t('runsFailed')),
  ];
}
