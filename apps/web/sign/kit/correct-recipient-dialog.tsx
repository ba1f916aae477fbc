/*
 * Lets a sender correct the name and email of a recipient. Typed text is laid over the recipient
 * as it currently is, the result is trimmed and checked, and the trimmed version goes to
 * onConfirm. A reason is asked for and required once the request was sent.
 */
import { useState } from 'react';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { MAX_NAME_LENGTH } from '#contracts/sign/sign-limits.ts';
import type { ConfirmDialogProps } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { SignDialog } from './sign-dialog.tsx';

const SHORTEST_REASON = 3;

export interface Correction {
  name: string;
  email: string;
  reason: string;
}

interface CorrectRecipientDialogProps
  extends Pick<ConfirmDialogProps, 'busy' | 'error' | 'onClose'> {
  /** As it is now. */
  recipient: EnvelopeRecipient;
  /** Once the request was sent, its history says why. */
  wasSent: boolean;
  onConfirm(correction: Correction): void;
}

export function CorrectRecipientDialog(props: CorrectRecipientDialogProps) {
  const { recipient, wasSent, onConfirm, ...dialog } = props;
  const { s } = useSignText();
  // Only what was typed: a colleague may correct the rest meanwhile.
  const [typed, setTyped] = useState<Partial<Correction>>({});
  // The typed values come last and win, even when empty: clearing the name shows an empty field
  // instead of bringing the old name back.
  const shown = { name: recipient.name, email: recipient.email, reason: '', ...typed };
  const bind = (key: keyof Correction) => ({
    value: shown[key],
    // The updater form keeps the other typed fields when one of them changes.
    onChange: (text: string) => setTyped((others) => ({ ...others, [key]: text })),
  });
  // Trimmed here and not in the inputs, so spaces can still be typed between words.
  const correction = {
    name: shown.name.trim(),
    email: shown.email.trim(),
    reason: shown.reason.trim(),
  };
  // The length counts after trimming: " ok " is 2 characters and too short for a sent request.
  // Before sending, the reason stays empty and passes.
  const isValid =
    correction.name &&
    EMAIL_FORM.test(correction.email) &&
    (!wasSent || correction.reason.length >= SHORTEST_REASON);
  return (
    <SignDialog
      title={s('correctRecipient')}
      confirm={s('correctRecipient')}
      disabled={!isValid}
      onConfirm={() => onConfirm(correction)}
      {...dialog}
    >
      <Field label={s('name')}>
        <TextInput maxLength={MAX_NAME_LENGTH} {...bind('name')} />
      </Field>
      <Field label={s('email')}>
        <TextInput type="email" dir="ltr" data-autofocus {...bind('email')} />
      </Field>
      {wasSent && (
        <Field label={s('reason')}>
          <TextInput maxLength={500} {...bind('reason')} />
        </Field>
      )}
    </SignDialog>
  );
}
