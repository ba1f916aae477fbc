/*
 * Lists transactional messages page by page, with a text search and a status filter. The applied
 * query and the status feed the pager, which asks for 25 messages at a time and goes on by cursor.
 * The toolbar and the empty state both depend on whether a filter is in use, so that a search
 * without result looks different from a log without messages. Each recipient links to the page of
 * that message.
 */
import { MailCheck } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { Link } from 'react-router';
import {
  TRANSACTIONAL_STATUSES,
  type TransactionalMessage,
} from '#contracts/mail/sending/transactional.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useSearchText } from '#core/routes/use-search-text.ts';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { useTransactionalApi } from '#mail/transactional/transactional-api.ts';
import { useTransactionalText } from '#mail/transactional/transactional-texts.ts';

const NO_STATUS = '';

/**
 * Includes the value for "no status", so that the select can hold the unfiltered state like any
 * other choice.
 */
type Status = (typeof TRANSACTIONAL_STATUSES)[number] | typeof NO_STATUS;

export function TransactionalMessageLog() {
  const { t } = useTransactionalText();
  const api = useTransactionalApi();
  // `q` is the query that the requests use, while `text` below is what the search field shows. The
  // two can differ while somebody is typing.
  const [q, setQuery] = useState('');
  const { text, setText, submit } = useSearchText(q, setQuery);
  const [status, setStatus] = useState<Status>(NO_STATUS);
  // Parameters without a value are left out instead of being sent empty. The first page for the
  // query 'ann' with no status asks with `limit` and `q`; a later page adds `cursor`. The query
  // and the status are dependencies because a cursor belongs to the result it came from and cannot
  // go on in another one.
  const pager = useCursorPages(
    (cursor) =>
      api.messages({
        limit: '25',
        ...(q && { q }),
        ...(status && { status }),
        ...(cursor && { cursor }),
      }),
    [api, q, status],
  );
  const columns = useMessageColumns();
  // The typed text counts as well as the applied query. When a search for 'ann' finds nothing,
  // this is true and the toolbar stays, so the search can be changed; without it the field would
  // vanish along with the rows.
  const isFiltered = !!(text || q || status);
  // Something must be there to look for.
  const hasSearch = isFiltered || pager.items.length > 0;

  // Without `preventDefault` the browser would send the form itself and load the page anew.
  function search(event: FormEvent) {
    event.preventDefault();
    submit();
  }

  // With a filter in use the message is that nothing was found; otherwise it introduces the log
  // that has no entries yet.
  const empty = isFiltered ? (
    <EmptyState title={t('noMessagesFound')} />
  ) : (
    <EmptyState
      icon={<MailCheck />}
      title={t('noTransactionalTitle')}
      lead={t('noTransactionalLead')}
    />
  );
  return (
    <>
      {hasSearch && (
        <search aria-label={t('search')}>
          <form className="app-toolbar" onSubmit={search}>
            <SearchInput
              label={t('transactionalSearch')}
              placeholder={t('transactionalSearch')}
              value={text}
              onChange={setText}
            />
            <Select<Status>
              label={t('status')}
              value={status}
              onChange={setStatus}
              placeholder={t('transactionalAllStatuses')}
              options={TRANSACTIONAL_STATUSES.map((value) => ({
                value,
                label: t(mailStatusKey(value)),
              }))}
            />
          </form>
        </search>
      )}
      <Card flush>
        <ResourceView resource={pager.resource} keep>
          {() => (
            <DataTable
              label={t('transactionalTitle')}
              rows={pager.items}
              columns={columns}
              empty={empty}
            />
          )}
        </ResourceView>
      </Card>
      <LoadMore pager={pager} label={t('loadMore')} />
    </>
  );
}

/**
 * The two time columns are made by the shared `time` helper, which is given the field and the
 * label; the others are written out here.
 */
function useMessageColumns(): TableColumn<TransactionalMessage>[] {
  const { t } = useTransactionalText();
  const mailPath = useMailPath();
  const { time } = useRecordColumns();
  return [
    {
      key: 'recipient',
      label: t('recipient'),
      className: 'app-td-title',
      // The id is encoded to stay one segment of the path. Mail addresses read from left to right,
      // also on an Arabic page.
      render: ({ id, recipient }) => (
        <Link to={mailPath(`transactional/${encodeURIComponent(id)}`)}>
          <bdi dir="ltr">{recipient}</bdi>
        </Link>
      ),
    },
    {
      key: 'subject',
      label: t('subject'),
      // `bdi` lets a subject follow its own direction without disturbing the text around it; a
      // missing one becomes a dash.
      render: ({ subject }) => (subject ? <bdi>{subject}</bdi> : '—'),
    },
    {
      key: 'status',
      label: t('status'),
      render: (message) => <MailStatusChip value={message.status} />,
    },
    time('createdAt', t('created')),
    time('lastEventAt', t('lastEvent')),
  ];
}
