/*
 * Draws the one dialog the panel has open, chosen by the kind in the panel's state, or nothing.
 * Most of the work stays with the panel: a dialog collects input and passes it to a panel action,
 * and shows the panel's busy state and error. The copy and host dialogs instead run their own
 * requests and are given just the envelope id, a recipient and a way to close.
 */
import { useNavigate } from 'react-router';
import { ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { joinNames } from '#rules/texts/formats.ts';
import { useSignBase } from '#sign/agreements/agreement-links.ts';
import type { PanelPartProps } from '#sign/agreements/detail/use-envelope-panel.ts';
import { SaveTemplateDialog } from '#sign/agreements/templates/naming-dialogs.tsx';
import { CorrectRecipientDialog } from '#sign/kit/correct-recipient-dialog.tsx';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { InPersonHostDialog } from './in-person-host-dialog.tsx';
import { CopyLinkDialog } from './recipient-dialogs.tsx';
import { LinkRecordDialog, ShareEnvelopeDialog } from './sharing-dialogs.tsx';

/** The panel's error shows inside them too: on a narrow screen they cover its own line. */
export function PanelDialogs({ envelope, panel }: PanelPartProps) {
  const { s } = useSignText();
  const { me } = useWorkspace();
  const base = useSignBase();
  const navigate = useNavigate();
  const { dialog, busy, error, closeDialog: onClose } = panel;
  const envelopeId = envelope.id;
  // Spread into the dialogs whose confirm button runs a panel action, so they share its progress,
  // its error and its way to close.
  const running = { busy, error, onClose };

  // Closes first, so the dialog is no longer open in the panel's state when the page changes.
  function showTemplates() {
    onClose();
    void navigate(`${base}/templates`);
  }

  switch (dialog?.kind) {
    case 'void':
      return (
        <ReasonDialog
          danger
          title={s('voidTitle')}
          lead={s('voidLead')}
          label={s('reason')}
          confirm={s('void')}
          cancel={s('back')}
          closeLabel={s('back')}
          onConfirm={panel.void}
          {...running}
        />
      );
    case 'countersign':
      return <CountersignDialog envelope={envelope} panel={panel} />;
    case 'correct': {
      const { recipient } = dialog;
      // The dialog holds the recipient as it was when it opened. The envelope may have been loaded
      // again since, so the current entry is looked up by id, and the older one serves only if
      // that id is gone.
      const newest = envelope.recipients.find(({ id }) => id === recipient.id) ?? recipient;
      return (
        <CorrectRecipientDialog
          wasSent
          recipient={newest}
          onConfirm={(input) => panel.correct(newest, input)}
          {...running}
        />
      );
    }
    // Issuing a link happens inside this dialog, outside the panel's actions, so closing it also
    // reloads the envelope.
    case 'copy':
      return (
        <CopyLinkDialog
          envelopeId={envelopeId}
          recipient={dialog.recipient}
          onClose={panel.closeDialogAndReload}
        />
      );
    case 'host':
      return (
        <InPersonHostDialog
          recipient={dialog.recipient}
          hostName={me.user.name}
          {...{ envelopeId, onClose }}
        />
      );
    case 'template':
      return (
        <SaveTemplateDialog
          defaultName={envelope.title}
          onSaved={showTemplates}
          {...{ envelopeId, onClose }}
        />
      );
    case 'share':
      return <ShareEnvelopeDialog onConfirm={panel.share} {...running} />;
    case 'link':
      return <LinkRecordDialog onConfirm={panel.link} {...running} />;
    default:
      return null;
  }
}

function CountersignDialog({ envelope, panel }: PanelPartProps) {
  const { s, language } = useSignText();
  // Names the other signers and approvers. The user and any cc recipients are left out, and if no
  // name remains the lead shows a dash.
  const others = envelope.recipients
    .filter(({ isMe, role }) => !isMe && (role === 'signer' || role === 'approver'))
    .map(({ name }) => name);
  return (
    <SignDialog
      title={s('countersignTitle')}
      lead={s('countersignLead', { names: joinNames(others, language) || '—' })}
      confirm={s('countersignConfirm')}
      busy={panel.busy}
      error={panel.error}
      onConfirm={panel.countersign}
      onClose={panel.closeDialog}
    />
  );
}
