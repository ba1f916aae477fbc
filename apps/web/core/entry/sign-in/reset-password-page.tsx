/*
 * Sets a new password with a token from the fragment of a link. The page shows the form while it
 * has a token that was not used yet, a confirmation once it was, and an error line when the
 * fragment holds no valid token. The form compares the two entries, calls `resetPassword` and
 * tells the page through `onSaved`.
 */
import { useState } from 'react';
import { isLinkToken } from '#contracts/tokens.ts';
import { useAction } from '#core/async/use-action.ts';
import { EntryForm, PasswordField, type ReadField, SwitchLink } from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { fragmentValue, useSecretLink } from '#core/entry/use-secret-link.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { productApi } from '#core/service/product-api.ts';

function readResetToken(fragment: string): string | null {
  const token = fragmentValue(fragment, 'token');
  return isLinkToken(token) ? token : null;
}

export function ResetPasswordPage() {
  const { t } = useEntryText();
  const token = readResetToken(useSecretLink().hash);
  // Holds the token and not a mere flag: if another token is read while the page stays mounted, it
  // differs from the used one and the form comes back, made afresh by its `key`.
  const [usedToken, setUsedToken] = useState<string | null>(null);

  if (token && token !== usedToken) {
    return (
      <EntryLayout title={t('resetTitle')} lead={t('resetLead')}>
        <NewPasswordForm key={token} token={token} onSaved={() => setUsedToken(token)} />
        <SwitchLink to="/forgot-password">{t('forgotTitle')}</SwitchLink>
      </EntryLayout>
    );
  }
  // A token that gets this far equals `usedToken`.
  return (
    <EntryLayout title={t('resetTitle')}>
      {token ? (
        <p className="app-entry-status" role="status">
          {t('resetDone')}
        </p>
      ) : (
        <ErrorLine error={{ message: t('resetMissing') }} />
      )}
      <SwitchLink to="/sign-in">{t('backToSignIn')}</SwitchLink>
    </EntryLayout>
  );
}

function NewPasswordForm({ token, onSaved }: { token: string; onSaved(): void }) {
  const { t } = useEntryText();
  const { run, busy, error } = useAction();
  const [isMismatch, setIsMismatch] = useState(false);

  function save(field: ReadField) {
    const differs = field('password') !== field('confirmation');
    // Set on every submit, so a mismatch goes away once the entries agree, and an error of the
    // call can show in its place.
    setIsMismatch(differs);
    if (differs) return;
    void run(async () => {
      await productApi.auth.resetPassword(token, field('password'));
      onSaved();
    });
  }

  return (
    <EntryForm
      submitLabel={t('resetAction')}
      busy={busy}
      error={isMismatch ? { message: t('passwordMismatch') } : error}
      onSubmit={save}
    >
      <PasswordField label={t('newPassword')} hint={t('passwordHint')} />
      <PasswordField name="confirmation" label={t('confirmPassword')} />
    </EntryForm>
  );
}
