/*
 * Lists the segments with a search and further pages on demand, and links to a new one for those
 * who may create it. The search query goes into each page request, and the table reads its rows
 * from the pager while the resource view around it handles the state of loading. The columns come
 * from a hook that puts the description and the last count between shared record columns.
 */
import { Filter } from 'lucide-react';
import type { Segment } from '#contracts/mail/audience/segments.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { NewRecordLink } from '#mail/kit/new-record-link.tsx';
import { useRecordColumns } from '#mail/kit/record-columns.tsx';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { useSegmentText } from './segment-texts.ts';
import { useSegmentsApi } from './segments-api.ts';

const PAGE_SIZE = '50';

export function SegmentsPage() {
  const { t } = useSegmentText();
  const api = useSegmentsApi();
  const mayCreate = useMay()('marketing.create');
  const search = useMailSearch();
  // The query is a dependency as well as a parameter, so the pages belong to the current search
  // and not to the one before it.
  const segments = useCursorPages(
    (cursor) => api.segments({ q: search.query, limit: PAGE_SIZE, cursor }),
    [api, search.query],
  );
  const columns = useSegmentColumns();
  const newSegment = mayCreate && (
    <NewRecordLink to="segments/new">{t('newSegment')}</NewRecordLink>
  );
  // The search box is left out while there is nothing to search. Once something is typed or
  // searched it has to stay, even with no rows found, or the search could not be changed back.
  return (
    <MailPage title={t('navSegments')} actions={newSegment}>
      {(segments.items.length > 0 || search.query || search.text) && (
        <MailSearch search={search} placeholder={t('searchSegments')} />
      )}
      <Card flush>
        <ResourceView resource={segments.resource} keep>
          {() => (
            <DataTable
              label={t('navSegments')}
              rows={segments.items}
              columns={columns}
              empty={
                <EmptyState
                  icon={<Filter />}
                  title={t('noSegmentsTitle')}
                  lead={t('noSegmentsLead')}
                />
              }
            />
          )}
        </ResourceView>
        <LoadMore pager={segments} label={t('loadMore')} />
      </Card>
    </MailPage>
  );
}

/**
 * Built on each render, so the labels follow the language.
 */
function useSegmentColumns(): TableColumn<Segment>[] {
  const { t, language } = useSegmentText();
  const { name, created } = useRecordColumns();
  return [
    name('segments'),
    {
      key: 'description',
      label: t('description'),
      className: 'app-td-muted',
      // The bdi element keeps a description in one writing direction from disturbing the text
      // around it. An empty one is shown as a dash.
      render: ({ description }) => (description ? <bdi>{description}</bdi> : '—'),
    },
    {
      key: 'count',
      label: t('segmentCount'),
      // Tests the type and not the truth of the count, because 0 is a real result and must not be
      // shown as "Not counted yet".
      render: ({ cachedCount, cachedAt }) =>
        typeof cachedCount === 'number' ? (
          <div>
            {formatMailNumber(cachedCount, language)}{' '}
            <small className="app-note">{formatWorkDateTime(cachedAt, language)}</small>
          </div>
        ) : (
          t('segmentNotCounted')
        ),
    },
    created,
  ];
}
