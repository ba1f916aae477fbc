import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RelyingLinks } from '#core/kit/forms/relying-links.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { templatesApi } from '#mail/editor/editor-api.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';

interface SentAsBeforeDialogProps {
  template: MailTemplate;
  onStay(): void;
  onLeave(): void;
}

/** What was let go with the earlier design keeps it, unless whoever changed it says otherwise. */
export function SentAsBeforeDialog({ template, onStay, onLeave }: SentAsBeforeDialogProps) {
  const { t } = useEditorText();
  const { organizationId } = useWorkspace();
  const mayApprove = useMay()('marketing.approve');
  const { run, busy, error } = useAction();
  const { id, version, sentAsBefore = [] } = template;
  const sendLatest = () =>
    run(() => templatesApi(organizationId).sendLatest(id, { version }), { onDone: onLeave });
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
      onConfirm={() => (mayApprove ? void sendLatest() : onLeave())}
      onClose={onStay}
    >
      <RelyingLinks records={sentAsBefore} />
    </ConfirmDialog>
  );
}
