/*
 * Lists the deliveries of one webhook, page by page. The pager fetches through the API and feeds
 * both parts of the view: the table takes its rows from `pager.items`, and the load-more button
 * gets the whole pager. The columns come from a hook of their own, since their texts depend on the
 * language.
 */
import type { MailWebhookDelivery } from '#contracts/mail/sending/transactional.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';

export function WebhookDeliveryList({ webhookId }: { webhookId: string }) {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  // A request without a cursor carries only the limit, because spreading an absent cursor adds no
  // key. With the cursor `abc` the query becomes `{ limit: '25', cursor: 'abc' }`.
  const pager = useCursorPages(
    (cursor) => api.deliveries(webhookId, { limit: '25', ...(cursor && { cursor }) }),
    [api, webhookId],
  );
  const columns = useDeliveryColumns();
  return (
    <>
      <Card flush title={t('deliveries')}>
        <ResourceView resource={pager.resource} keep>
          {() => (
            <DataTable
              label={t('deliveries')}
              rows={pager.items}
              columns={columns}
              empty={<p className="app-note mail-inset">{t('noDeliveries')}</p>}
            />
          )}
        </ResourceView>
      </Card>
      <LoadMore pager={pager} label={t('loadMore')} />
    </>
  );
}

/**
 * The status column and the `time` builder come from the shared record columns; `time` is called
 * once for each of the two dates.
 */
function useDeliveryColumns(): TableColumn<MailWebhookDelivery>[] {
  const { t, language } = useTransactionalText();
  const { status, time } = useRecordColumns();
  return [
    {
      key: 'event',
      label: t('event'),
      render: ({ eventType }) => <bdi dir="ltr">{eventType}</bdi>,
    },
    status,
    {
      key: 'attempts',
      label: t('attempts'),
      className: 'app-td-num',
      render: ({ attempts }) => formatMailNumber(attempts, language),
    },
    {
      key: 'response',
      label: t('response'),
      className: 'app-td-num',
      // `??` puts the dash only in place of null or undefined, so a status of 0 would still show
      // as 0.
      render: ({ lastResponseStatus }) => lastResponseStatus ?? '—',
    },
    time('createdAt', t('created')),
    time('deliveredAt', t('deliveredAt')),
  ];
}
