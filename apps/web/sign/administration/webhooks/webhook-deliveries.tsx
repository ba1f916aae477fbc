/*
 * Shows the deliveries of one webhook in a table, with a retry button on the rows whose state
 * allows it. The list loads by webhook and again when the parent passes another asked. A retry and
 * the refresh button both lead to refresh, which reloads the list and tells the parent.
 */
import { RotateCw } from 'lucide-react';
import {
  RETRYABLE_DELIVERY_STATES,
  type SignWebhookDelivery,
} from '#contracts/sign/administration.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import {
  formatEnterpriseDate,
  hasSignEnterpriseText,
  useSignEnterpriseText,
} from '#sign/texts/enterprise-texts.ts';

/**
 * Looked up by the status of a row, so a new state needs an entry here as well as a text under
 * ds_.
 */
const TONES = {
  pending: 'info',
  delivered: 'success',
  failed: 'warning',
  blocked: 'danger',
  dead_letter: 'danger',
} as const;

interface DeliveriesProps {
  webhookId: string;
  /** They load again when this is another. */
  asked: unknown;
  /**
   * Called on each refresh, whether or not anything turned out to be different.
   */
  onChanged(): void;
}

export function SignWebhookDeliveries({ webhookId, asked, onChanged }: DeliveriesProps) {
  const { t } = useSignEnterpriseText();
  const api = useAdministrationApi();
  // The request does not use asked; it is listed only so that a new value loads the deliveries
  // again.
  const deliveries = useResource(() => api.deliveries(webhookId), [api, webhookId, asked]);
  // refresh is a function declaration and so can be named before it is written; it reads
  // deliveries only when it runs.
  const { run, busy, error } = useSignEnterpriseAction({ reload: refresh });
  const columns = useColumns();

  function refresh() {
    deliveries.reload();
    onChanged();
  }

  // For other states this is false, which draws nothing. The busy flag is shared, so one running
  // retry disables the button on all rows.
  const retryButton = ({ id, status }: SignWebhookDelivery) =>
    RETRYABLE_DELIVERY_STATES.includes(status) && (
      <SecondaryButton
        size="sm"
        disabled={busy}
        onClick={() => run(() => api.retryDelivery(webhookId, id))}
      >
        {t('whRetry')}
      </SecondaryButton>
    );
  return (
    <>
      <InlineError error={error} />
      <ResourceView resource={deliveries} keep>
        {({ items }) => (
          <DataTable
            label={t('whDeliveries')}
            columns={columns}
            rows={items}
            rowActions={retryButton}
            empty={<p className="app-note">{t('whNoDeliveries')}</p>}
          />
        )}
      </ResourceView>
      <div>
        <Button size="sm" icon={<RotateCw />} onClick={refresh}>
          {t('refresh')}
        </Button>
      </div>
    </>
  );
}

/**
 * A hook because the labels and dates follow the current language.
 */
function useColumns(): TableColumn<SignWebhookDelivery>[] {
  const { t, language } = useSignEnterpriseText();
  return [
    {
      key: 'event',
      label: t('whEvent'),
      // An event without a text of its own is shown by its raw name.
      render({ event }) {
        const key = `ev_${event}`;
        return hasSignEnterpriseText(key) ? t(key) : event;
      },
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ status }) => (
        <Chip dot tone={TONES[status]}>
          {t(`ds_${status}`)}
        </Chip>
      ),
    },
    {
      key: 'answer',
      label: 'HTTP',
      // Shows the response status, else the error code, else a dash, followed by the attempts:
      // status 500 after three attempts reads "500 · 3×".
      render: ({ responseStatus, errorCode, attempts }) => (
        <bdi dir="ltr">{`${responseStatus ?? errorCode ?? '—'} · ${attempts}×`}</bdi>
      ),
    },
    {
      key: 'created',
      label: t('created'),
      className: 'app-td-muted',
      render: ({ createdAt }) => formatEnterpriseDate(createdAt, language),
    },
  ];
}
