import type { ComponentProps, ReactNode } from 'react';
import { Link } from 'react-router';
import { SHORTEST_PASSWORD } from '#contracts/accounts/password-length.ts';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import { type DisplayableError, ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/field.tsx';
import { useEntryText } from './entry-texts.ts';

/** Gives what stands in the form's field of that name. */
export type ReadField = (name: string) => string;

interface EntryFormProps {
  label?: string;
  submitLabel: string;
  busy: boolean;
  error: DisplayableError | null;
  onSubmit(field: ReadField): void;
  children: ReactNode;
}

/** The fields keep their own values, so what was typed outlasts a failure or a change of language. */
export function EntryForm({ label, submitLabel, busy, error, onSubmit, children }: EntryFormProps) {
  return (
    <form
      className="app-form app-entry-form"
      aria-label={label}
      onSubmit={(event) => {
        event.preventDefault();
        const values = new FormData(event.currentTarget);
        onSubmit((name) => String(values.get(name) ?? ''));
      }}
    >
      {children}
      <ErrorLine error={error} />
      <PrimaryButton type="submit" block disabled={busy}>
        {submitLabel}
      </PrimaryButton>
    </form>
  );
}

export function EmailField(props: ComponentProps<'input'>) {
  const { t } = useEntryText();
  return (
    <Field label={t('email')}>
      <input
        name="email"
        type="email"
        pattern={EMAIL_FORM.source}
        title="name@company.com"
        dir="ltr"
        autoComplete="username"
        required
        {...props}
      />
    </Field>
  );
}

type PasswordFieldProps = ComponentProps<'input'> & { label: string; hint?: string };

/** For a password that is being chosen, unless the props say otherwise. */
export function PasswordField({ label, hint, ...props }: PasswordFieldProps) {
  return (
    <Field label={label} hint={hint}>
      <input
        name="password"
        type="password"
        autoComplete="new-password"
        minLength={SHORTEST_PASSWORD}
        required
        {...props}
      />
    </Field>
  );
}

/** A line below a form that leads to another page. */
export function SwitchLink(props: ComponentProps<typeof Link>) {
  return (
    <p className="app-entry-switch">
      <Link {...props} />
    </p>
  );
}

export function HaveAccountLine() {
  const { t } = useEntryText();
  return (
    <p className="app-entry-switch">
      {t('haveAccount')} <Link to="/sign-in">{t('signIn')}</Link>
    </p>
  );
}

/** With the address that was typed above it, which its page would only ask for again. */
export function ForgotPasswordLink({ email }: { email: string }) {
  const { t } = useEntryText();
  return (
    <SwitchLink to="/forgot-password" state={{ email }}>
      {t('forgotPassword')}
    </SwitchLink>
  );
}
