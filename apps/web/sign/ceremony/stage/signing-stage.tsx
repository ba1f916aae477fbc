/*
 * Lets the signer fill and sign the fields, add requested files, and then finish, delegate or
 * decline. The session state comes in through props and is changed through `act`, which hands the
 * session token to the operation it is given. A press on a field, in a document or by way of the
 * progress card, arrives at `press`, which opens a dialog or sends the change at once. StageDialog
 * stays mounted while its dialogs come and go, so drafts and adopted signatures outlast each of
 * them.
 */
import { ArrowDown, Check } from 'lucide-react';
import { useState } from 'react';
import type { FilledField } from '#contracts/sign/sign.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { PHONE_QUERY, useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { findMissingField } from '#rules/sign/field-rules.ts';
import { SignaturePad } from '#sign/ceremony/pad/signature-pad.tsx';
import type { Act, StepProps } from '#sign/ceremony/use-ceremony.ts';
import { PublicCard } from '#sign/public/public-parts.tsx';
import {
  signPublicClient as client,
  type SignatureAdoption,
} from '#sign/public/public-sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { CeremonyDocument } from './ceremony-document.tsx';
import { RequestedAttachments } from './requested-attachments.tsx';
import { DeclineDialog, DelegateDialog, FieldValueDialog } from './stage-dialogs.tsx';
import './signing-stage.css';

/**
 * The pad needs only the field's id, as `sign` looks the field up in the answer. The value dialog
 * keeps the field as it was when pressed.
 */
type OpenDialog =
  | { is: 'pad'; kind: 'signature' | 'initials'; fieldId: string }
  | { is: 'value'; field: FilledField }
  | { is: 'delegate' | 'decline' };

export function SigningStage(props: StepProps) {
  const { s } = useSignText();
  const { state, token, act } = props;
  // closeDialog compares by identity. Each opening makes a new object, so a close that belongs to
  // an earlier dialog does not match a later one.
  const [dialog, setDialog] = useState<OpenDialog | null>(null);

  // On a phone the files would push the document that is to be signed out of sight.
  const readsFirst = useMediaQuery(PHONE_QUERY) && state.fields.length > 0;
  const requestedFiles = state.identity.attachments.length > 0 && (
    <RequestedAttachments {...props} />
  );

  // A late answer leaves open what was opened since.
  const closeDialog = () => setDialog((shown) => (shown === dialog ? null : shown));

  // The tests build on each other. First come the fields that cannot change, then unsigned
  // signatures for the pad, then typed values for their dialog. What is left is tick boxes, radios
  // and signatures given by choice, which need no dialog.
  function press(field: FilledField) {
    const { id, type } = field;
    if (field.locked || type === 'date_signed' || (field.signed && field.required)) return;
    const isSignature = type === 'signature' || type === 'initials';
    if (isSignature && !field.signed) return setDialog({ is: 'pad', kind: type, fieldId: id });
    if (!isSignature && type !== 'checkbox' && type !== 'radio')
      return setDialog({ is: 'value', field });
    // What was signed or ticked by choice can be taken back in the same place.
    const isOn = type === 'radio' || (!isSignature && field.value !== 'true');
    // A radio sends 'true' each time, a tick box the opposite of its value, and a signature
    // 'false', which takes it back.
    void act((session) => client.setField(session, id, String(isOn)));
  }

  return (
    <>
      <ProgressCard {...props} onPress={press} />
      {!readsFirst && requestedFiles}
      {state.documents.map((document) => (
        <CeremonyDocument key={document.id} {...{ document, state, token }} onPress={press} />
      ))}
      {readsFirst && requestedFiles}
      <div className="sign-closing">
        <FinishButton {...props} />
        {state.identity.delegation.allowed && (
          <Button onClick={() => setDialog({ is: 'delegate' })}>{s('c_delegate')}</Button>
        )}
        <Button onClick={() => setDialog({ is: 'decline' })}>{s('c_decline')}</Button>
      </div>
      <StageDialog {...props} dialog={dialog} onClose={closeDialog} />
    </>
  );
}

function ProgressCard({ onPress, ...props }: StepProps & { onPress(field: FilledField): void }) {
  const { s } = useSignText();
  const { state, error } = props;
  // With a total of 0 the bar is shown full, since 0 / 0 would give NaN.
  const { requiredDone: done, requiredTotal: total } = state.progress;
  // Found from the fields themselves, whereas mayFinish goes by the counts in `progress`, so the
  // two are separate answers.
  const missing = findMissingField(state.fields);
  const { missingFiles, mayFinish } = readinessOf(props);
  const label = s('c_progress', { done, total });

  function goTo(field: FilledField) {
    // FieldButton sets this id. While the PDF is not open there is no such button, hence the
    // optional calls; a field to sign or fill still gets its dialog.
    const button = document.getElementById(`sign-field-${field.id}`);
    // Focused, to be found, and so that a dialog hands the focus back and the view stays there.
    button?.focus({ preventScroll: true });
    // The focus above left the view where it was, so this scroll covers the whole way smoothly.
    button?.scrollIntoView({ behavior: 'smooth', block: 'center' });
    // An answer or a tick is the signer's own, once they have read what it stands for.
    if (field.type !== 'radio' && field.type !== 'checkbox') onPress(field);
  }

  return (
    <PublicCard className="sign-progress">
      <div className="sign-progress-count">
        <span>{label}</span>
        <ProgressBar
          value={total === 0 ? 1 : done / total}
          tone={mayFinish ? 'success' : 'primary'}
          label={label}
          showValue={false}
        />
      </div>
      {missing && (
        <Button variant="primary" icon={<ArrowDown />} onClick={() => goTo(missing)}>
          {s('c_nextField')}
        </Button>
      )}
      <FinishButton {...props} />
      {missingFiles > 0 && <p className="app-note">{s('c_attachMissing', { n: missingFiles })}</p>}
      {mayFinish && <p className="app-note">{s('c_finishConfirm')}</p>}
      <InlineError error={error} />
    </PublicCard>
  );
}

function FinishButton(props: StepProps) {
  const { s } = useSignText();
  const { mayFinish } = readinessOf(props);
  return (
    <Button
      variant={mayFinish ? 'primary' : 'secondary'}
      icon={<Check />}
      disabled={!mayFinish || props.busy}
      onClick={() => props.act(client.finish)}
    >
      {s('c_finish')}
    </Button>
  );
}

/** By the service's counts, however done the fields look here. */
function readinessOf({ state: { identity, progress } }: StepProps) {
  // Optional files do not count as missing.
  const missingFiles = identity.attachments.filter(
    (file) => file.required && !file.uploaded,
  ).length;
  // Both conditions must hold: with 3 of 3 required fields done and one required file not
  // uploaded, finishing stays off.
  const mayFinish = progress.requiredDone >= progress.requiredTotal && missingFiles === 0;
  return { missingFiles, mayFinish };
}

/** A dialog closes whatever the outcome. What it could not save is there when it opens again. */
function StageDialog(props: StepProps & { dialog: OpenDialog | null; onClose(): void }) {
  const { state, busy, act, dialog, onClose } = props;
  // Keyed by field id. An undefined entry falls through to the field's own value, while an unsaved
  // empty string is kept, because `??` passes over only null and undefined.
  const [unsaved, setUnsaved] = useState<Record<string, string | undefined>>({});
  const [adopted, setAdopted] = useState<SignatureAdoption[]>([]);
  // These drafts live here and not in their dialogs, so closing a dialog does not lose what was
  // typed.
  const [successor, setSuccessor] = useState({ name: '', email: '', reason: '' });
  const [reason, setReason] = useState('');
  // `finally` passes on the answer of `act`, which saveValue needs to tell whether the value was
  // saved.
  const send: Act = (operation) => act(operation).finally(onClose);
  // The last match counts, so a new signature replaces an older one without touching the initials.
  const earlier = (kind: string) => adopted.findLast((one) => one.kind === kind);

  async function saveValue({ id }: FilledField, value: string) {
    const isSaved = await send((token) => client.setField(token, id, value));
    // The dialog has closed by now, but this state belongs to StageDialog, which is still mounted.
    setUnsaved((others) => ({ ...others, [id]: isSaved ? undefined : value }));
  }

  /** It covers what must be signed. A place that is signed by choice is named after it. */
  async function sign(adoption: SignatureAdoption, fieldId: string) {
    // Kept before it is sent, so that the pad opens with it again after a failure.
    setAdopted((others) => [...others, adoption]);
    let isCovered = true;
    const isSaved = await act(async (token) => {
      const answer = await client.adoptSignature(token, adoption);
      // False only if the pressed field is in the answer and still unsigned. A field that is no
      // longer listed counts as covered.
      isCovered = answer.fields.every(({ id, signed }) => id !== fieldId || signed);
      return answer;
    });
    // The place is signed in a second request, which makes sense only after the adoption was
    // saved. If that failed, isCovered is still true or no longer matters.
    if (isSaved && !isCovered) await act((token) => client.setField(token, fieldId, 'true'));
    onClose();
  }

  const common = { busy, onClose };
  // The pad and the value dialog take their starting values when they mount, so `earlier` and
  // `unsaved` have their effect at the next opening.
  switch (dialog?.is) {
    case 'pad':
      return (
        <SignaturePad
          {...common}
          kind={dialog.kind}
          defaultName={state.recipient.name}
          earlier={earlier(dialog.kind)}
          onAdopt={(adoption) => sign(adoption, dialog.fieldId)}
        />
      );
    case 'value':
      return (
        <FieldValueDialog
          {...common}
          field={dialog.field}
          initial={unsaved[dialog.field.id] ?? dialog.field.value ?? ''}
          onConfirm={(value) => saveValue(dialog.field, value)}
        />
      );
    case 'delegate':
      return (
        <DelegateDialog
          {...common}
          value={successor}
          onChange={setSuccessor}
          onConfirm={(person) => send((token) => client.delegate(token, person))}
        />
      );
    case 'decline':
      return (
        <DeclineDialog
          {...common}
          isReasonRequired={state.declineReasonRequired}
          value={reason}
          onChange={setReason}
          onConfirm={(trimmed) => send((token) => client.decline(token, trimmed))}
        />
      );
    default:
      return null;
  }
}
