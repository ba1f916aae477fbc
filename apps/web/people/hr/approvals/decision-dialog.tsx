/*
 * Sends a decision on an HR request and, where a reason is needed, asks for it first.
 * `needsReason` tells the caller whether to open the dialog or to send directly. Both paths use
 * `useDecisionSender`, which picks the API call by kind.
 */
import { useState } from 'react';
import type { Decision } from '#contracts/people/hr.ts';
import { MAX_HR_NOTE_LENGTH } from '#contracts/people/hr-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { describeHrError, useHrText } from '#people/hr/hr-texts.ts';

export interface PendingDecision {
  kind: 'leave' | 'correction' | 'approval';
  id: string;
  /**
   * The version of the row as it was listed, sent along with the decision.
   */
  version: number;
  decision: Decision;
  title: string;
}

export function useDecisionSender(organizationId: string) {
  const api = hrApi(organizationId);
  // Without a text, leave and approval send an empty string, while a correction passes `undefined`
  // on.
  return ({ kind, id, version, decision }: PendingDecision, text?: string): Promise<unknown> => {
    switch (kind) {
      case 'leave':
        return api.decideLeave(id, { version, decision, note: text ?? '' });
      case 'correction':
        return api.decideCorrection(id, { version, decision, note: text });
      case 'approval':
        return api.decideApproval(id, { version, decision, reason: text ?? '' });
    }
  };
}

export function needsReason({ kind, decision }: PendingDecision): boolean {
  // Approvals need a reason both ways, leave and corrections just when rejected: approving leave
  // takes one click, approving an 'approval' opens the dialog.
  return kind === 'approval' || decision === 'rejected';
}

interface DecisionDialogProps {
  /** One that needs a reason; the others take one click. */
  pending: PendingDecision;
  organizationId: string;
  onClose(): void;
  reload(): void;
}

export function DecisionDialog({ pending, organizationId, onClose, reload }: DecisionDialogProps) {
  const { h } = useHrText();
  const send = useDecisionSender(organizationId);
  const { run, busy, error } = useAction({ reload, describe: describeHrError });
  // Starts empty with each opening, since the inbox mounts the dialog anew for every pending
  // decision.
  const [typed, setTyped] = useState('');
  const isDecline = pending.decision === 'rejected';
  const action = h(isDecline ? 'reject' : 'approve');
  // Spaces alone do not enable the confirm button, and the text is trimmed before it is sent. The
  // dialog closes through `onDone`, so a failed attempt can show its error with the typed reason
  // still there.
  return (
    <ConfirmDialog
      title={action}
      lead={<bdi>{pending.title}</bdi>}
      confirm={action}
      danger={isDecline}
      disabled={!typed.trim()}
      busy={busy}
      error={error}
      onConfirm={() => run(() => send(pending, typed.trim()), { onDone: onClose })}
      onClose={onClose}
    >
      <Field label={h(isDecline ? 'correctionReject' : 'rejectReason')}>
        <TextArea
          rows={2}
          required
          value={typed}
          onChange={setTyped}
          maxLength={MAX_HR_NOTE_LENGTH}
          data-autofocus
        />
      </Field>
    </ConfirmDialog>
  );
}
