/*
 * Lists the campaigns page by page, with filters, row actions and a special start for a workspace
 * that has none yet. The filters live partly in the address and partly in the mail search;
 * useCampaignFilters joins them into a query for the request and a key that tells when to load
 * afresh. Row actions share one useCampaignActions, whose error and dialog are rendered here and
 * which reloads the list after a change.
 */
import { Send } from 'lucide-react';
import { Link } from 'react-router';
import { CAMPAIGN_STATUSES, type CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import { useCursorPages, useNewsOfPages } from '#core/async/use-cursor-pages.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useMay } from '#core/session/workspace.tsx';
import { useCampaignText } from '#mail/campaigns/campaign-texts.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { useCampaignActions } from '#mail/campaigns/use-campaign-actions.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { MailSearch, useMailSearch } from '#mail/kit/mail-search.tsx';
import { NewRecordLink } from '#mail/kit/new-record-link.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { CampaignRowActions } from './campaign-row-actions.tsx';
import { useCampaignColumns } from './use-campaign-columns.tsx';

const PAGE_SIZE = '25';

export function CampaignListPage() {
  const { t } = useCampaignText();
  const api = useCampaignsApi();
  const mayCreate = useMay()('marketing.create');
  const filters = useCampaignFilters();
  // Depends on the key and not on the query, because the query is a new object on each render and
  // would count as a change each time.
  const campaigns = useCursorPages(
    (cursor) => api.campaigns({ ...filters.query, limit: PAGE_SIZE, cursor }),
    [api, filters.key],
  );
  useNewsOfPages(campaigns);
  const { reload } = campaigns.resource;
  const actions = useCampaignActions({ onChanged: reload, onReload: reload });
  const columns = useCampaignColumns();
  // True only once loading has ended with no campaigns and no filter set. An empty result under a
  // filter says nothing about whether campaigns exist. On a first run the header link is left out,
  // since the empty state offers the same link to those who may create.
  const isFirstRun =
    campaigns.resource.state === 'ready' && campaigns.items.length === 0 && !filters.isSet;
  return (
    <MailPage title={t('navCampaigns')} actions={mayCreate && !isFirstRun && <NewCampaignLink />}>
      {(campaigns.items.length > 0 || filters.isSet) && <CampaignFilters filters={filters} />}
      <InlineError error={actions.error} />
      <Card flush>
        <ResourceView resource={campaigns.resource} keep>
          {() => (
            <DataTable
              label={t('navCampaigns')}
              columns={columns}
              rows={campaigns.items}
              rowActions={(campaign) => (
                <CampaignRowActions campaign={campaign} actions={actions} />
              )}
              empty={<NoCampaigns isFirstRun={mayCreate && isFirstRun} />}
              footer={campaigns.nextCursor && <LoadMore pager={campaigns} label={t('loadMore')} />}
            />
          )}
        </ResourceView>
      </Card>
      {actions.dialog}
    </MailPage>
  );
}

function NewCampaignLink() {
  const { t } = useCampaignText();
  return <NewRecordLink to="campaigns/new">{t('newCampaign')}</NewRecordLink>;
}

/**
 * Gets isFirstRun already joined with the right to create, so readers without that right see the
 * text without links.
 */
function NoCampaigns({ isFirstRun }: { isFirstRun: boolean }) {
  const { t } = useCampaignText();
  const mailPath = useMailPath();
  const links = isFirstRun && (
    <div className="mail-campaign-starts">
      <NewCampaignLink />
      <Link className="vk-btn vk-btn-secondary" to={mailPath('templates?tab=gallery')}>
        {t('startFromTemplate')}
      </Link>
    </div>
  );
  return (
    <EmptyState
      icon={<Send />}
      title={t('noCampaigns')}
      lead={t('noCampaignsLead')}
      action={links}
    />
  );
}

function useCampaignFilters() {
  const search = useMailSearch();
  const [address, change] = useAddressFilters({ status: '', archived: '' });
  // The address can be edited by hand, so a status outside the known list is treated as no filter
  // and is not sent on.
  const status: CampaignStatus | '' = CAMPAIGN_STATUSES.find((one) => one === address.status) ?? '';
  // Any text in the address counts as on; the checkbox writes "1" to set it and an empty string to
  // clear it.
  const archived = address.archived !== '';
  // Spreading an empty string or false adds no field, so unset filters are absent from the request
  // and the key. With just the status "draft" the key is {"status":"draft"}.
  const query = {
    ...(search.query && { q: search.query }),
    ...(status && { status }),
    ...(archived && { archived }),
  };
  // Counts the typed text as well as the query, so the filter bar does not depend on the query
  // alone.
  const isSet = [search.text, search.query, status, archived].some(Boolean);
  const key = JSON.stringify(query);
  return { search, status, archived, change, query, isSet, key };
}

function CampaignFilters({ filters }: { filters: ReturnType<typeof useCampaignFilters> }) {
  const { t } = useCampaignText();
  return (
    <MailSearch search={filters.search} placeholder={t('searchCampaigns')}>
      <Select<CampaignStatus | ''>
        label={t('status')}
        value={filters.status}
        onChange={(status) => filters.change({ status })}
        options={CAMPAIGN_STATUSES.map((value) => ({ value, label: t(mailStatusKey(value)) }))}
        placeholder={t('allStatuses')}
      />
      <CheckField
        label={t('showArchived')}
        checked={filters.archived}
        onChange={(isOn) => filters.change({ archived: isOn ? '1' : '' })}
      />
    </MailSearch>
  );
}
