/*
 * Lists the bulk batches and opens one of them in a drawer. Which one is open is held in the
 * address, not in component state, so a row click, a newly created batch and a page reload all
 * lead to the drawer in the same way. Creating goes from the dialog to showNew, which refreshes
 * the list and opens the new batch for its preview.
 */
import { Users } from 'lucide-react';
import { useState } from 'react';
import { useSearchParams } from 'react-router';
import type { BulkBatchSummary } from '#contracts/sign/sign-enterprise.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { withParameters } from '#sign/agreements/agreement-links.ts';
import { useDistributionApi } from '#sign/distribution/distribution-api.ts';
import {
  BatchStatusChip,
  LeadCard,
  TemplateAndRole,
  useCountText,
} from '#sign/distribution/distribution-parts.tsx';
import { formatEnterpriseDate, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { BulkBatchDrawer } from './bulk-batch-drawer.tsx';
import { NewBulkSendDialog } from './new-bulk-send-dialog.tsx';

export function BulkSendPage() {
  const { t } = useSignEnterpriseText();
  const api = useDistributionApi();
  const batches = useResource(() => api.batches(), [api]);
  const columns = useColumns();
  const [query, setQuery] = useSearchParams();
  const [isCreating, setCreating] = useState(false);
  const openId = query.get('batch');
  // Replacing the history entry means that opening and closing drawers does not pile up steps, so
  // the back button leaves the page. Null closes the drawer.
  const open = (batch: string | null) =>
    setQuery(withParameters(query, { batch }), { replace: true });

  // The list was loaded before this batch existed, so it is reloaded. The drawer loads the batch
  // by its id and need not wait for that.
  function showNew(id: string) {
    setCreating(false);
    batches.reload();
    open(id);
  }

  // The drawer is keyed by the batch id, so another batch mounts a fresh one and does not inherit
  // the queued notice or an error from the last.
  return (
    <div className="sign-stack">
      <LeadCard lead={t('bulkLead')} action={t('newBulk')} onCreate={() => setCreating(true)} />
      <Card flush className="sign-batch-table">
        <ResourceView resource={batches} keep>
          {({ items }) =>
            items.length === 0 ? (
              <EmptyState icon={<Users />} title={t('noBulk')} lead={t('noBulkLead')} />
            ) : (
              <DataTable
                label={t('bulk')}
                columns={columns}
                rows={items}
                onRowClick={({ id }) => open(id)}
              />
            )
          }
        </ResourceView>
      </Card>
      {isCreating && <NewBulkSendDialog onCreated={showNew} onClose={() => setCreating(false)} />}
      {openId && (
        <BulkBatchDrawer
          key={openId}
          batchId={openId}
          onChanged={batches.reload}
          onClose={() => open(null)}
        />
      )}
    </div>
  );
}

/**
 * A hook rather than a constant, because labels, counts and dates depend on the user's language.
 */
function useColumns(): TableColumn<BulkBatchSummary>[] {
  const { t, language } = useSignEnterpriseText();
  const countText = useCountText();
  return [
    {
      key: 'name',
      label: t('bulkName'),
      className: 'app-td-title',
      render: (batch) => <ListEntry title={batch.name} note={<TemplateAndRole {...batch} />} />,
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ status }) => <BatchStatusChip status={status} />,
    },
    {
      key: 'rows',
      label: t('rows'),
      // A draft has only been checked, so it shows ready and invalid rows: 40 valid and 2 invalid
      // are passed as ready 40, invalid 2. After that the full counts go to a text of their own.
      render: ({ status, counts }) =>
        status === 'draft'
          ? countText('draftCounts', { ready: counts.valid, invalid: counts.invalid })
          : countText('counts', counts),
    },
    {
      key: 'created',
      label: t('created'),
      className: 'app-td-muted',
      render: ({ createdAt }) => formatEnterpriseDate(createdAt, language),
    },
  ];
}
