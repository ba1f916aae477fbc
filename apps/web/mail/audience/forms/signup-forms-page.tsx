import { ClipboardPen, Plus } from 'lucide-react';
import { Link } from 'react-router';
import type { SignupForm } from '#contracts/mail/signup-forms.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#core/texts/formats.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useSignupFormText } from './form-texts.ts';
import { useFormsApi } from './forms-api.ts';

export function SignupFormsPage() {
  const { t } = useSignupFormText();
  const api = useFormsApi();
  const mailPath = useMailPath();
  const forms = useResource(() => api.forms(), [api]);
  const columns = useFormColumns();
  const newForm = useMay()('marketing.create') && (
    <Link className="vk-btn vk-btn-primary" to={mailPath('forms/new')}>
      <Plus />
      {t('newForm')}
    </Link>
  );
  return (
    <MailPage title={t('navForms')} actions={newForm}>
      <Card flush>
        <ResourceView resource={forms}>
          {({ items }) => (
            <DataTable
              label={t('navForms')}
              rows={items}
              columns={columns}
              empty={
                <EmptyState
                  icon={<ClipboardPen />}
                  title={t('noFormsTitle')}
                  lead={t('noFormsLead')}
                />
              }
            />
          )}
        </ResourceView>
      </Card>
    </MailPage>
  );
}

function useFormColumns(): TableColumn<SignupForm>[] {
  const { t, language } = useSignupFormText();
  const mailPath = useMailPath();
  return [
    {
      key: 'name',
      label: t('name'),
      className: 'app-td-title',
      render: ({ id, name }) => (
        <Link to={mailPath(`forms/${encodeURIComponent(id)}`)}>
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
      key: 'submissions',
      label: t('submissions'),
      className: 'app-td-num',
      render: ({ submissionsCount }) => formatMailNumber(submissionsCount, language),
    },
    {
      key: 'doubleOptIn',
      label: t('doubleOptIn'),
      className: 'app-td-muted',
      render: ({ doubleOptIn }) => t(doubleOptIn ? 'yes' : 'no'),
    },
    {
      key: 'created',
      label: t('created'),
      className: 'app-td-muted',
      render: ({ createdAt }) => formatMediumDate(createdAt, language),
    },
  ];
}
