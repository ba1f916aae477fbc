/*
 * Passes an email address to `forgotPassword` and then puts a status line in the place of the
 * form. `useAction` brings the busy state and the error of that call to the form.
 */
import { useState } from 'react';
import { useLocation } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { EmailField, EntryForm, type ReadField, SwitchLink } from '#core/entry/entry-form.tsx';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { useEntryText } from '#core/entry/entry-texts.ts';
import { productApi } from '#core/service/product-api.ts';

export function ForgotPasswordPage() {
  const { t } = useEntryText();
  const { run, busy, error } = useAction();
  // `state` is null when no link handed an address over, hence the `?.` where the field takes its
  // default.
  const { state } = useLocation();
  const [isSent, setIsSent] = useState(false);

  const send = (field: ReadField) =>
    run(async () => {
      await productApi.auth.forgotPassword(field('email').trim());
      // A rejected call never gets here, so the form stays for another try.
      setIsSent(true);
    });

  return (
    <EntryLayout title={t('forgotTitle')} lead={!isSent && t('forgotLead')}>
      {isSent ? (
        <p className="app-entry-status" role="status">
          {t('forgotSent')}
        </p>
      ) : (
        <EntryForm submitLabel={t('forgotAction')} busy={busy} error={error} onSubmit={send}>
          <EmailField defaultValue={state?.email} />
        </EntryForm>
      )}
      <SwitchLink to="/sign-in">{t('backToSignIn')}</SwitchLink>
    </EntryLayout>
  );
}
