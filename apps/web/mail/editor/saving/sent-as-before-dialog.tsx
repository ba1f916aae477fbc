/*
 * Asks a member who leaves whether what went out with the earlier design should now be sent the
 * latest one. With the right to approve, confirming sends and then leaves, and a second button
 * leaves without sending; without it, confirming just leaves. A failed send keeps the dialog open,
 * and closing it returns to the editor.
 */
import { useStore } from 'zustand';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RelyingLinks } from '#core/kit/forms/relying-links.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import type { DesignSaver } from './design-saver.ts';
import { useSendLatest } from './use-send-latest.ts';

interface SentAsBeforeDialogProps {
  saver: DesignSaver;
  onStay(): void;
  onLeave(): void;
}

/** What was let go with the earlier design keeps it, unless whoever changed it says otherwise. */
export function SentAsBeforeDialog({ saver, onStay, onLeave }: SentAsBeforeDialogProps) {
  const { t } = useEditorText();
  const mayApprove = useMay()('marketing.approve');
  const { send, busy, error } = useSendLatest(saver);
  // The empty default stands outside the selector: a new array made inside it would look like a
  // change at each read.
  const { sentAsBefore = [] } = useStore(saver.state, ({ template }) => template);

  async function sendAndLeave() {
    if (await send()) onLeave();
  }
  return (
    <ConfirmDialog
      title={t('bSendLatestQuestion')}
      lead={t(mayApprove ? 'bSentAsBefore' : 'bSentAsBeforeAsk')}
      confirm={t(mayApprove ? 'bSendLatest' : 'bKeepEarlier')}
      aside={
        mayApprove && (
          <SecondaryButton onClick={onLeave} disabled={busy}>
            {t('bKeepEarlier')}
          </SecondaryButton>
        )
      }
      busy={busy}
      error={error}
      onConfirm={() => (mayApprove ? void sendAndLeave() : onLeave())}
      onClose={onStay}
    >
      <RelyingLinks records={sentAsBefore} />
    </ConfirmDialog>
  );
}
