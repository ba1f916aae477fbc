/*
 * Holds the state behind one envelope panel and offers its actions to the parts that draw it. The
 * envelope and its activity are loaded side by side and reloaded together, also on news. Server
 * calls go through a single `useSignAction`, so busy, error and notice are shared by all of them.
 * Changes close the dialog when done, drafts open the wizard, and downloads leave the dialog
 * alone.
 */
import { useState } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Envelope, EnvelopeAnswer, EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useOpenWizard } from '#sign/agreements/agreement-links.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import type { Correction } from '#sign/kit/correct-recipient-dialog.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { startMemberSigningSession } from '#sign/member-session.ts';
import { downloadSignFile, useSignApi } from '#sign/sign-api.ts';

/**
 * The second group of dialogs acts on one person, so the type requires a recipient for them.
 */
export type PanelDialog =
  | { kind: 'share' | 'template' | 'void' | 'countersign' | 'link' }
  | { kind: 'correct' | 'copy' | 'host'; recipient: EnvelopeRecipient };

/**
 * Derived from the hook, so whatever it returns reaches the panel parts without a second list to
 * maintain.
 */
type EnvelopePanel = ReturnType<typeof useEnvelopePanel>;

export interface PanelPartProps {
  envelope: Envelope;
  panel: EnvelopePanel;
}

/** What the panel has loaded, and all that can be done from it. */
export function useEnvelopePanel(id: string, onChanged?: () => void) {
  const signApi = useSignApi();
  const api = useAgreementsApi();
  const openWizard = useOpenWizard();
  const envelope = useResource(() => signApi.envelope(id), [signApi, id]);
  const activity = useResource(() => signApi.activity(id), [signApi, id]);
  const { once } = useStepKeys(`envelope/${id}/reminders`);
  const [dialog, setDialog] = useState<PanelDialog | null>(null);

  function reload() {
    envelope.reload();
    activity.reload();
  }
  useNews(reload);
  // The reload given to actions also tells the owner through `onChanged`; a reload caused by news
  // does not.
  const { run, clear, busy, error, notice } = useSignAction({
    reload() {
      reload();
      onChanged?.();
    },
  });

  // A late answer leaves open what was opened since.
  const closeDialog = () => setDialog((shown) => (shown === dialog ? null : shown));

  // `closeDialog` compares object identity, so a dialog reopened with the same kind still counts
  // as a newer one and stays open.
  const change = (call: () => Promise<unknown>, notice?: string) =>
    void run(call, { onDone: closeDialog, notice });
  const makeDraft = (call: () => Promise<EnvelopeAnswer>) =>
    void run(call, { onDone: (made) => openWizard(made.envelope.id) });

  // Recipients are reminded one after another, and a failure stops the loop. For round key `K`,
  // three people get `K-0`, `K-1` and `K-2`, so the order must stay the same between presses for
  // the keys to match.
  const remindEach = (recipients: readonly EnvelopeRecipient[]) =>
    once([recipients.map((one) => one.id)], async (key) => {
      // Keyed within the round: a second press after a failure goes past those already reminded.
      for (const [index, { id: recipientId }] of recipients.entries())
        await api.resend(id, { recipientId, rotate: false }, { key: `${key}-${index}` });
    });

  return {
    ...{ envelope, activity, busy, error, notice, dialog },
    open(next: PanelDialog) {
      // Old errors and notices are cleared on opening, but not while a call is still running.
      if (!busy) clear();
      setDialog(next);
    },
    closeDialog,
    // For dialogs that do their own saving: it does by hand what `change` and the action's reload
    // do for the other calls.
    closeDialogAndReload() {
      closeDialog();
      reload();
      onChanged?.();
    },

    resend: ({ id: recipientId }: EnvelopeRecipient, rotate: boolean, notice?: string) =>
      change(() => api.resend(id, { recipientId, rotate }), notice),
    remind: (recipients: readonly EnvelopeRecipient[], notice: string) =>
      change(() => remindEach(recipients), notice),
    // The email as the caller last saw it travels along as `seen`, next to the corrected values.
    correct: ({ id: recipientId, email }: EnvelopeRecipient, input: Correction) =>
      change(() => api.correct(id, { recipientId, ...input }, { seen: { email } })),
    void: (reason: string) => change(() => api.void(id, { reason })),
    archive: () => change(() => api.archive(id)),
    share: (userId: string) => change(() => api.share(id, { userId })),
    link: (type: string, recordId: string) => change(() => api.link(id, { type, id: recordId })),

    edit: () => openWizard(id),
    duplicate: () => makeDraft(() => api.duplicate(id)),
    countersign: () => makeDraft(() => api.countersign(id)),
    sign: (recipientId: string) =>
      void run(() => startMemberSigningSession(signApi, id, recipientId)),

    downloadProof: (proof: 'certificate' | 'evidence-package', name: string) =>
      void run(() => downloadSignFile(signApi, encoded`envelopes/${id}/${proof}`, name)),
    downloadDocument: ({ id: documentId, name }: { id: string; name: string }) =>
      void run(() =>
        downloadSignFile(signApi, encoded`envelopes/${id}/documents/${documentId}/final`, name),
      ),
  };
}
