/*
 * Asks for the password of an IMAP mailbox whose address is already settled. The form keeps the
 * password and the optional server details in its own state and hands them up on submit. The
 * caller sends them, and reports back through busy. The dialog wraps the same form and adds a
 * title, a way to close and an error line.
 */
import { useState } from 'react';
import type { ImapSettings } from '#contracts/mailbox/mailbox-fields.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { MailboxErrorLine } from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { ImapManualSettings, PasswordField } from './imap-fields.tsx';
import { IMAP_FORM_DEFAULTS, type ImapForm, toImapSettings } from './imap-rules.ts';

interface ImapPasswordFormProps {
  address: string;
  busy: boolean;
  submitLabel: string;
  /**
   * Called only with a password that is not empty. Manual is undefined when the server details
   * were never opened.
   */
  onSubmit(password: string, manual: ImapSettings | undefined): void;
}

export function ImapPasswordForm({ address, busy, submitLabel, onSubmit }: ImapPasswordFormProps) {
  const { e } = useMailboxText();
  const [password, setPassword] = useState('');
  // Null until the reader asks to edit the servers. Nothing here closes them again, so from then
  // on they must be valid for a submit.
  const [form, setForm] = useState<ImapForm | null>(null);
  const [showErrors, setShowErrors] = useState(false);

  function submit() {
    setShowErrors(true);
    const manual = form ? toImapSettings(form) : undefined;
    // An undefined manual is fine while the details are closed, but stops the submit when they are
    // open, since it then means that they failed their check.
    if (password && (!form || manual)) onSubmit(password, manual);
  }

  return (
    <Form busy={busy} className="app-form mb-form" noValidate onSend={submit}>
      <p className="app-note">{e('connectImapLead', { address })}</p>
      <PasswordField value={password} onChange={setPassword} showErrors={showErrors} />
      {form ? (
        <ImapManualSettings value={form} onChange={setForm} showErrors={showErrors} />
      ) : (
        <SecondaryButton size="sm" onClick={() => setForm(IMAP_FORM_DEFAULTS)}>
          {e('editManually')}
        </SecondaryButton>
      )}
      <PrimaryButton type="submit" disabled={busy}>
        {busy ? e('connecting') : submitLabel}
      </PrimaryButton>
    </Form>
  );
}

interface ImapPasswordDialogProps extends ImapPasswordFormProps {
  title: string;
  error: DisplayableError | null;
  onClose(): void;
}

/**
 * The error stands outside the form, so showing one leaves what was typed in place.
 */
export function ImapPasswordDialog({ title, error, onClose, ...form }: ImapPasswordDialogProps) {
  const { e } = useMailboxText();
  return (
    <Dialog title={title} onClose={onClose} closeLabel={e('close')}>
      <div className="app-form">
        <ImapPasswordForm {...form} />
        <MailboxErrorLine error={error} />
      </div>
    </Dialog>
  );
}
