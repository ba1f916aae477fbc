/*
 * Shows the organization's signup forms in a table, with a link for making a new one. The page
 * loads the forms and passes them to the table, while a separate hook builds the columns from the
 * shared record columns and two of its own.
 */
import { ClipboardPen } from 'lucide-react';
import type { SignupForm } from '#contracts/mail/audience/signup-forms.ts';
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
import { useSignupFormText } from './form-texts.ts';
import { useFormsApi } from './forms-api.ts';

export function SignupFormsPage() {
  const { t } = useSignupFormText();
  const api = useFormsApi();
  // The API object stays the same until the organization changes, so the list is loaded again for
  // another organization but not for each render.
  const forms = useResource(() => api.forms(), [api]);
  const columns = useFormColumns();
  // Without the permission this is false, which React renders as nothing.
  const newForm = useMay()('marketing.create') && (
    <NewRecordLink to="forms/new">{t('newForm')}</NewRecordLink>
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

/**
 * The order of the array is the order on screen. It calls hooks itself, so it has to be called
 * unconditionally at the top of a component.
 */
function useFormColumns(): TableColumn<SignupForm>[] {
  const { t, language } = useSignupFormText();
  const { name, status, created } = useRecordColumns();
  return [
    name('forms'),
    status,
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
      // The flag becomes a word because React shows nothing for a bare boolean.
      render: ({ doubleOptIn }) => t(doubleOptIn ? 'yes' : 'no'),
    },
    created,
  ];
}
