/*
 * Lists a campaign's recipients page by page, filtered by an email search, a status and an
 * activity. The three filters are folded into one string that identifies the current query; it
 * triggers loading and also decides whether the remembered page cursors still apply. Each loaded
 * page brings its rows, the counts for the tabs and the cursor of the page after it. Going back
 * needs no cursor from the server, since the ones already used are kept.
 */
import { ArrowLeft, ArrowRight } from 'lucide-react';
import { useState } from 'react';
import {
  type CampaignRecipientPage,
  RECIPIENT_ACTIVITIES,
  RECIPIENT_STATUSES,
  type RecipientActivity,
  type RecipientStatus,
} from '#contracts/mail/campaigns/campaign-recipients.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { useDetailText } from './detail-texts.ts';
import { useRecipientColumns } from './use-recipient-columns.tsx';

/**
 * Used both as the limit of the request and to work out the range in the footer, so the two cannot
 * drift apart.
 */
const PAGE_SIZE = 10;

export function RecipientsCard({ campaignId }: { campaignId: string }) {
  const { t } = useDetailText();
  const api = useCampaignsApi();
  const search = useMailSearch();
  const [status, setStatus] = useState<RecipientStatus | ''>('');
  const [activity, setActivity] = useState<'all' | RecipientActivity>('all');
  // Filters that are not set are left out altogether rather than sent as empty values.
  const filters = {
    ...(search.query && { q: search.query }),
    ...(status && { status }),
    ...(activity !== 'all' && { activity }),
  };
  // `filters` is a new object on every render, so its JSON text stands in for it: equal filters
  // give an equal key. The same key is a dependency of the request below.
  const paging = usePaging(JSON.stringify(filters));
  const { cursor } = paging;
  const page = useResource(
    () =>
      api.recipients(campaignId, {
        limit: String(PAGE_SIZE),
        ...filters,
        ...(cursor && { cursor }),
      }),
    [api, campaignId, paging.key, cursor],
  );
  const columns = useRecipientColumns();
  return (
    <Card title={t('recipientsTitle')} className="mail-recipients">
      <ActivityTabs counts={page.data?.counts} value={activity} onChange={setActivity} />
      <MailSearch search={search} placeholder={t('searchEmail')}>
        <Select<RecipientStatus | ''>
          label={t('status')}
          value={status}
          onChange={setStatus}
          options={RECIPIENT_STATUSES.map((value) => ({ value, label: t(mailStatusKey(value)) }))}
          placeholder={t('allStatuses')}
        />
      </MailSearch>
      <ResourceView resource={page} keep>
        {(loaded) => (
          <DataTable
            label={t('recipientsTitle')}
            columns={columns}
            rows={loaded.items}
            empty={<p className="app-note">{t('recipientsEmpty')}</p>}
            footer={<PageFooter page={loaded} paging={paging} />}
          />
        )}
      </ResourceView>
    </Card>
  );
}

interface ActivityTabsProps {
  counts: CampaignRecipientPage['counts'] | undefined;
  value: 'all' | RecipientActivity;
  onChange(activity: 'all' | RecipientActivity): void;
}

function ActivityTabs({ counts, value, onChange }: ActivityTabsProps) {
  const { t } = useDetailText();
  // The complaints tab appears only when there is at least one complaint. Before the first page
  // has loaded the counts are undefined, so it is absent then too, and the other tabs have no
  // number.
  const kinds = RECIPIENT_ACTIVITIES.filter(
    (kind) => kind !== 'complained' || (counts?.complained ?? 0) > 0,
  );
  return (
    <PageTabs<'all' | RecipientActivity>
      label={t('activity')}
      value={value}
      onChange={onChange}
      items={[
        { value: 'all', label: t('recipientsAll'), count: counts?.all },
        ...kinds.map((kind) => ({
          value: kind,
          label: t(`activity_${kind}`),
          count: counts?.[kind],
        })),
      ]}
    />
  );
}

/** The cursors that led here. Other filters begin again at the first page. */
function usePaging(key: string) {
  // The trail remembers which filters it was made for. When the key differs, its cursors are
  // ignored during that same render, so no request goes out with a cursor of other filters, as
  // could happen if an effect cleared them afterwards.
  const [trail, setTrail] = useState<{ key: string; cursors: string[] }>({ key, cursors: [] });
  const cursors = trail.key === key ? trail.cursors : [];
  return {
    key,
    cursor: cursors.at(-1),
    depth: cursors.length,
    // Going forward twice gives the cursors `['x', 'y']`: depth 2, with `y` fetching the third
    // page. Going back leaves `['x']`, and once more leaves none, which is the first page, asked
    // for without a cursor. Storing the current key also replaces a trail left by other filters.
    forward: (cursor: string) => setTrail({ key, cursors: [...cursors, cursor] }),
    back: () => setTrail({ key, cursors: cursors.slice(0, -1) }),
  };
}

interface PageFooterProps {
  page: CampaignRecipientPage;
  paging: ReturnType<typeof usePaging>;
}

function PageFooter({ page, paging }: PageFooterProps) {
  const { t, language } = useDetailText();
  const { items, total, nextCursor } = page;
  // This counts on every earlier page having been full. At depth 2 with 7 rows, 20 rows come
  // before, so the range reads 21–27.
  const before = paging.depth * PAGE_SIZE;
  const number = (count: number) => formatMailNumber(count, language);
  const range = {
    from: number(before + 1),
    to: number(before + items.length),
    total: number(total),
  };
  // The last page has no next cursor, which disables the forward button; the check in its handler
  // also narrows the type for `forward`.
  return (
    <div className="mail-paging">
      <span className="app-note">{t('pageRange', range)}</span>
      <IconButton
        size="sm"
        label={t('previousPage')}
        icon={<ArrowLeft className="vk-mirror" />}
        disabled={paging.depth === 0}
        onClick={paging.back}
      />
      <IconButton
        size="sm"
        label={t('nextPage')}
        icon={<ArrowRight className="vk-mirror" />}
        disabled={!nextCursor}
        onClick={() => nextCursor && paging.forward(nextCursor)}
      />
    </div>
  );
}
