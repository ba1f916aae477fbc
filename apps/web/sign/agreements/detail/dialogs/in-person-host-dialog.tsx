/*
 * Lets the host confirm with a password that a recipient will now sign on this device, then turns
 * the browser over to the signing page. The password goes out with the start request, which
 * answers with a session token. That token is stored before the page changes, and the host's
 * password is cleared before both.
 */
import { UserCheck } from 'lucide-react';
import { useState } from 'react';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { keepSigningSession } from '#sign/member-session.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

interface InPersonHostDialogProps {
  envelopeId: string;
  recipient: EnvelopeRecipient;
  hostName: string;
  onClose(): void;
}

export function InPersonHostDialog(props: InPersonHostDialogProps) {
  const { envelopeId, recipient, hostName, onClose } = props;
  const { s } = useSignText();
  const start = useSignApi().calls<DraftCalls>()(
    'POST sign/envelopes/:id/recipients/:recipientId/in-person',
  );
  const { run, busy, error } = useSignAction();
  const [password, setPassword] = useState('');

  // The dialog keeps the confirm button disabled while the password is empty, so the request goes
  // out with some text in it.
  const startInPersonSigning = () =>
    run(() => start(envelopeId, recipient.id, { password }), {
      onDone({ sessionToken }) {
        // The browser's way back could show this page as it was left, to the signer.
        setPassword('');
        // Has to come before the page load below, which ends this page and all it holds in memory.
        keepSigningSession(sessionToken);
        // A full page load instead of a router navigation, so none of the host's state in memory
        // carries over to the signer.
        location.assign('/sign');
      },
    });

  return (
    <SignDialog
      title={s('host_title')}
      lead={s('host_lead', {
        name: recipient.name,
        host: hostName,
      })}
      confirm={s('host_confirm')}
      confirmIcon={<UserCheck />}
      disabled={!password}
      {...{ busy, error, onClose }}
      onConfirm={startInPersonSigning}
    >
      <Field label={s('host_password')}>
        <TextInput
          type="password"
          autoComplete="current-password"
          data-autofocus
          value={password}
          onChange={setPassword}
        />
      </Field>
    </SignDialog>
  );
}
