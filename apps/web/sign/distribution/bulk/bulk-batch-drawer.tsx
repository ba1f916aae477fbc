/*
 * Opens one bulk batch in a drawer, where a draft can be sent or discarded and a sent batch
 * reminded or voided as a whole. While the service is sending, the batch is polled, and the page
 * behind is told when that ends. The actions live in one hook whose state is shared by the footer,
 * the notices and the void dialog. A cancelled batch has no buttons.
 */
import { useEffect, useState } from 'react';
import type { BulkBatch } from '#contracts/sign/sign-enterprise.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useDistributionApi } from '#sign/distribution/distribution-api.ts';
import { useCountText } from '#sign/distribution/distribution-parts.tsx';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { BatchFacts, isUnderWay } from './batch-facts.tsx';
import { BatchRows } from './batch-rows.tsx';

const POLL_MS = 2500;

type BatchActions = ReturnType<typeof useBatchActions>;

interface BulkBatchDrawerProps {
  batchId: string;
  onChanged(): void;
  onClose(): void;
}

export function BulkBatchDrawer({ batchId, onChanged, onClose }: BulkBatchDrawerProps) {
  const { t } = useSignEnterpriseText();
  const api = useDistributionApi();
  const loaded = useResource(() => api.batch(batchId), [api, batchId]);
  const batch = loaded.data?.batch;
  // False until the first answer, so polling cannot start before the status is known.
  const isSending = batch !== undefined && isUnderWay(batch);
  // A null interval turns polling off. It needs the 'ready' state as well, so a batch whose load
  // is in another state is not polled.
  usePolling(loaded, isSending && loaded.state === 'ready' ? POLL_MS : null);
  // The list behind is not polled, so it is told when the sending has ended.
  useEffect(() => (isSending ? onChanged : undefined), [isSending, onChanged]);
  // One reload for both views: the drawer's own batch and the list on the page behind.
  const actions = useBatchActions(batchId, () => {
    loaded.reload();
    onChanged();
  });
  return (
    <>
      <Drawer
        size="lg"
        title={batch ? <bdi>{batch.name}</bdi> : t('bulk')}
        eyebrow={t('bulk')}
        lead={batch?.status === 'draft' && t('previewLead')}
        footer={batch && batch.status !== 'cancelled' && <BatchButtons {...{ batch, actions }} />}
        closeLabel={t('close')}
        onClose={onClose}
      >
        <div className="sign-stack">
          <InlineError reveals error={actions.error} />
          {actions.hasQueued && <p role="status">{t('actionQueued')}</p>}
          <ResourceView resource={loaded} keep>
            {({ batch, rows }) => (
              <>
                <BatchFacts batch={batch} />
                <BatchRows rows={rows} isDraft={batch.status === 'draft'} />
              </>
            )}
          </ResourceView>
        </div>
      </Drawer>
      {actions.isVoiding && <VoidAllDialog actions={actions} />}
    </>
  );
}

/**
 * The four actions share one run, so busy and error are common to them: while one is running the
 * buttons of the others are disabled, and an error shows in the drawer whichever action caused it.
 */
function useBatchActions(id: string, reload: () => void) {
  const api = useDistributionApi();
  const { run, busy, error } = useSignEnterpriseAction({ reload });
  const [hasQueued, setQueued] = useState(false);
  const [isVoiding, setVoiding] = useState(false);

  // For the two actions that are merely queued by the service. The notice is not reset, so it
  // stays until the drawer is closed or another batch is opened.
  function onDone() {
    setQueued(true);
    setVoiding(false);
  }

  return {
    ...{ busy, error, hasQueued, isVoiding, setVoiding },
    discard: () => run(() => api.discard(id)),
    // The version is that of the batch on screen, so the service learns which state of the draft
    // the user agreed to send.
    send: (version: number) => run(() => api.send(id, { version })),
    remindAll: () => run(() => api.remindAll(id), { onDone }),
    voidAll: (reason: string) => run(() => api.voidAll(id, { reason }), { onDone }),
  };
}

function BatchButtons({ batch, actions }: { batch: BulkBatch['batch']; actions: BatchActions }) {
  const { t } = useSignEnterpriseText();
  const countText = useCountText();
  const { valid, waiting } = batch.counts;
  const { busy } = actions;
  // A draft can be discarded even if no row is valid, but sending needs at least one. The button
  // names the valid rows only: with 40 valid and 2 invalid, n is 40.
  if (batch.status === 'draft') {
    return (
      <>
        <SecondaryButton disabled={busy} onClick={actions.discard}>
          {t('discard')}
        </SecondaryButton>
        <PrimaryButton disabled={busy || valid === 0} onClick={() => actions.send(batch.version)}>
          {busy ? t('sending') : countText('sendN', { n: valid })}
        </PrimaryButton>
      </>
    );
  }
  // With no agreement waiting there is nobody to remind and nothing left to void.
  const disabled = busy || waiting === 0;
  return (
    <>
      <SecondaryButton disabled={disabled} onClick={actions.remindAll}>
        {t('remindAll')}
      </SecondaryButton>
      <Button variant="danger" disabled={disabled} onClick={() => actions.setVoiding(true)}>
        {t('voidAll')}
      </Button>
    </>
  );
}

/**
 * Closes by itself only through onDone, once voiding is queued. The error is shown here too, since
 * the drawer's own notice lies behind this dialog.
 */
function VoidAllDialog({ actions }: { actions: BatchActions }) {
  const { t } = useSignEnterpriseText();
  return (
    <ReasonDialog
      danger
      title={t('voidAllTitle')}
      lead={t('voidAllLead')}
      label={t('reason')}
      confirm={t('voidAll')}
      cancel={t('back')}
      closeLabel={t('back')}
      busy={actions.busy}
      error={actions.error}
      onConfirm={actions.voidAll}
      onClose={() => actions.setVoiding(false)}
    />
  );
}
