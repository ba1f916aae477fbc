/*
 * Gives the settings forms a shared wording of failures, a password field and a status line that
 * screen readers announce.
 */
import type { ComponentProps, ReactNode } from 'react';
import { SETTINGS_TEXTS } from '#admin/settings-texts.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { errorDescriber } from '#core/texts/error-describer.ts';

export const describeAccountFailure = errorDescriber(SETTINGS_TEXTS);

/**
 * The caller's props are spread last and win over the defaults, which is how a new password
 * replaces 'current-password' with 'new-password'.
 */
export function PasswordField({
  label,
  ...input
}: { label: string } & ComponentProps<typeof TextInput>) {
  return (
    <Field label={label}>
      <TextInput type="password" autoComplete="current-password" required {...input} />
    </Field>
  );
}

export function StatusNote({ children }: { children: ReactNode }) {
  return (
    <p className="app-note" role="status">
      {children}
    </p>
  );
}
