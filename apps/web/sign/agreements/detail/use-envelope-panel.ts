import { useState } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Envelope, EnvelopeAnswer, EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useOpenWizard } from '#sign/agreements/agreement-links.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { startMemberSigningSession } from '#sign/member-session.ts';
import { downloadSignFile, useSignApi } from '#sign/sign-api.ts';

export type PanelDialog =
  | { kind: 'share' | 'template' | 'void' | 'countersign' | 'link' }
  | { kind: 'correct' | 'copy' | 'host'; recipient: EnvelopeRecipient };

type EnvelopePanel = ReturnType<typeof useEnvelopePanel>;

export interface PanelPartProps {
  envelope: Envelope;
  panel: EnvelopePanel;
}

type Retry = { key: string };

/** What the panel has loaded, and all that can be done from it. */
export function useEnvelopePanel(id: string, onChanged?: () => void) {
  const signApi = useSignApi();
  const api = useAgreementsApi();
  const openWizard = useOpenWizard();
  const envelope = useResource(() => signApi.envelope(id), [signApi, id]);
  const activity = useResource(() => signApi.activity(id), [signApi, id]);
  const { run, clear, busy, error, notice } = useSignAction();
  const { once } = useRetryKeys();
  const [dialog, setDialog] = useState<PanelDialog | null>(null);

  function reload() {
    envelope.reload();
    activity.reload();
  }
  useNews(reload);

  function finish() {
    setDialog(null);
    reload();
    onChanged?.();
  }

  /** The same `deed` after a lost answer is not done twice. */
  const attempt = <Answer>(deed: unknown[], call: (retry: Retry) => Promise<Answer>) =>
    once(deed, (key) => call({ key }));
  const change = (deed: unknown[], call: (retry: Retry) => Promise<unknown>, notice?: string) =>
    void run(() => attempt(deed, call), { onDone: finish, notice });
  const makeDraft = (deed: string, call: (retry: Retry) => Promise<EnvelopeAnswer>) =>
    void run(() => attempt([deed], call), { onDone: (made) => openWizard(made.envelope.id) });

  async function remindEach(recipients: readonly EnvelopeRecipient[], { key }: Retry) {
    // Keyed within the round: a second press after a failure goes past those already reminded.
    for (const [index, { id: recipientId }] of recipients.entries())
      await api.resend(id, { recipientId, rotate: false }, { key: `${key}-${index}` });
  }

  return {
    ...{ envelope, activity, busy, error, notice, dialog },
    open(next: PanelDialog) {
      if (!busy) clear();
      setDialog(next);
    },
    closeDialog: () => setDialog(null),
    closeDialogAndReload: finish,

    resend: ({ id: recipientId }: EnvelopeRecipient, rotate: boolean, notice?: string) =>
      change(
        ['resend', recipientId, rotate],
        (retry) => api.resend(id, { recipientId, rotate }, retry),
        notice,
      ),
    remind: (recipients: readonly EnvelopeRecipient[], notice: string) =>
      change(
        ['remind', recipients.map((one) => one.id)],
        (retry) => remindEach(recipients, retry),
        notice,
      ),
    correct: (input: { recipientId: string; name: string; email: string; reason: string }) =>
      change(['correct', input], (retry) => api.correct(id, input, retry)),
    void: (reason: string) => change(['void', reason], (retry) => api.void(id, { reason }, retry)),
    archive: () => change(['archive'], () => api.archive(id)),
    share: (userId: string) => change(['share', userId], () => api.share(id, { userId })),
    link: (type: string, recordId: string) =>
      change(['link', recordId], () => api.link(id, { type, id: recordId })),

    edit: () => openWizard(id),
    duplicate: () => makeDraft('duplicate', (retry) => api.duplicate(id, undefined, retry)),
    countersign: () => makeDraft('countersign', (retry) => api.countersign(id, undefined, retry)),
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
