/*
 * Fields that the IMAP forms share: a password input and a group for typing the servers by hand.
 * Both are controlled, so values live with the caller, who also decides when errors may show. The
 * group edits one form object and hands up a whole new one on each change; turning that text into
 * settings is left to toImapSettings.
 */
import { hostNameRule } from '#contracts/mailbox/mailbox-fields.ts';
import { MAILBOX_LENGTHS } from '#contracts/mailbox/mailbox-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { IMAP_PORT_CHOICES, type ImapForm, SMTP_PORT_CHOICES } from './imap-rules.ts';
import '#mailbox/accounts/accounts.css';

/**
 * These names are keys of the form and text keys at once, so renaming a field of the form also
 * needs a new text.
 */
const SERVERS = [
  { host: 'imapHost', port: 'imapPort', choices: IMAP_PORT_CHOICES },
  { host: 'smtpHost', port: 'smtpPort', choices: SMTP_PORT_CHOICES },
] as const;

export interface CheckedFieldProps<Value> {
  value: Value;
  onChange(value: Value): void;
  showErrors: boolean;
}

/**
 * A password is missing only when it is empty; spaces count, and nothing is trimmed. The rest of
 * the props go to the input as they are.
 */
export function PasswordField({ showErrors, ...input }: CheckedFieldProps<string>) {
  const { e } = useMailboxText();
  const isMissing = showErrors && !input.value;
  return (
    <Field label={e('password')} hint={e(isMissing ? 'required' : 'passwordHint')}>
      <TextInput
        type="password"
        dir="ltr"
        // Browsers ignore "off" here, and would fill in the member's own password.
        autoComplete="new-password"
        aria-invalid={isMissing}
        {...input}
      />
    </Field>
  );
}

export function ImapManualSettings({ value, onChange, showErrors }: CheckedFieldProps<ImapForm>) {
  const { e } = useMailboxText();
  const bind = (name: keyof ImapForm) => ({
    value: value[name],
    // Spreading the current form keeps the other fields. The compiler doesn't check here that a
    // port gets one of its choices; the options of the select see to that.
    onChange: (text: string) => onChange({ ...value, [name]: text }),
  });
  return (
    <fieldset className="mb-form-group">
      <legend>{e('manualTitle')}</legend>
      <p className="app-note">{e('manualLead')}</p>
      {SERVERS.map(({ host, port, choices }) => {
        // Only hosts are checked in this group: ports come from a closed list, and an empty
        // username is simply left out of the settings.
        const isInvalid = showErrors && !hostNameRule.safeParse(value[host]).success;
        return (
          <div key={host} className="mb-server-row">
            <Field label={e(host)} hint={isInvalid && e('invalidHost')}>
              <TextInput dir="ltr" autoComplete="off" aria-invalid={isInvalid} {...bind(host)} />
            </Field>
            <Field label={e(port)}>
              <Select
                label={e(port)}
                options={choices.map((one) => ({ value: one, label: e(`port${one}`) }))}
                {...bind(port)}
              />
            </Field>
          </div>
        );
      })}
      <Field label={e('username')}>
        <TextInput
          dir="ltr"
          autoComplete="off"
          maxLength={MAILBOX_LENGTHS.address}
          {...bind('username')}
        />
      </Field>
    </fieldset>
  );
}
