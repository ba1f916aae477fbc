/*
 * Lists the submissions of one signup form, fetched in pages of 25. The cursor pager asks the
 * forms API for a page, the table shows the items gathered so far, and the button below it gets
 * the same pager to load more.
 */
import type { SignupFormSubmission } from '#contracts/mail/audience/signup-forms.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import { useFormsApi } from '#mail/audience/forms/forms-api.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';

const PAGE_SIZE = '25';

export function SignupFormSubmissionsPanel({ formId }: { formId: string }) {
  const { t } = useSignupFormText();
  const api = useFormsApi();
  // The request closes over both the API and the form id, so both are dependencies: the first
  // changes with the organization, the second with the form shown. The cursor comes from the
  // pager.
  const submissions = useCursorPages(
    (cursor) => api.submissions(formId, { limit: PAGE_SIZE, cursor }),
    [api, formId],
  );
  const { email, status, time } = useRecordColumns();
  const columns: TableColumn<SignupFormSubmission>[] = [
    email,
    status,
    time('createdAt', t('created')),
    time('confirmedAt', t('confirmedAt')),
  ];
  return (
    <Card title={t('submissions')}>
      <ResourceView resource={submissions.resource}>
        {() => (
          <DataTable
            label={t('submissions')}
            rows={submissions.items}
            columns={columns}
            empty={<p className="app-note">{t('noSubmissions')}</p>}
          />
        )}
      </ResourceView>
      <LoadMore pager={submissions} label={t('loadMore')} />
    </Card>
  );
}
