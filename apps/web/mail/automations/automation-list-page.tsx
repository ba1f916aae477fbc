import { Plus, Workflow } from 'lucide-react';
import { Link } from 'react-router';
import type { Automation, AutomationTrigger } from '#contracts/mail/automations.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useAutomationText } from './automation-texts.ts';
import { useAutomationsApi } from './automations-api.ts';

export function AutomationListPage() {
  const { t } = useAutomationText();
  const api = useAutomationsApi();
  const mailPath = useMailPath();
  const automations = useResource(() => api.automations(), [api]);
  const columns = useAutomationColumns();
  const newAutomation = useMay()('marketing.create') && (
    <Link className="vk-btn vk-btn-primary" to={mailPath('automations/new')}>
      <Plus />
      {t('newAutomation')}
    </Link>
  );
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
  const mailPath = useMailPath();
  const count = (
    key: 'active' | 'completed' | 'failed',
    label: string,
  ): TableColumn<Automation> => ({
    key,
    label,
    className: 'app-td-num',
    render: ({ runs }) => formatMailNumber(runs[key], language),
  });

  function triggerSummary(trigger: AutomationTrigger) {
    const text = t(`trigger_${trigger.type}`);
    if (trigger.type === 'attribute_changed') {
      return (
        <>
          {text} · <bdi>{trigger.key}</bdi>
        </>
      );
    }
    if (trigger.type !== 'date') return text;
    return (
      <>
        {text} · <bdi>{`${trigger.attributeKey} (${trigger.offsetDays})`}</bdi>
      </>
    );
  }

  return [
    {
      key: 'name',
      label: t('name'),
      className: 'app-td-title',
      render: ({ id, name }) => (
        <Link to={mailPath(`automations/${encodeURIComponent(id)}`)}>
          <bdi>{name}</bdi>
        </Link>
      ),
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ status }) => <MailStatusChip value={status} />,
    },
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
