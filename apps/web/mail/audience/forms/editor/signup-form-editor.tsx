import { type FormEvent, useState } from 'react';
import { useNavigate } from 'react-router';
import type { SignupForm } from '#contracts/mail/audience/signup-forms.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import { useFormsApi } from '#mail/audience/forms/forms-api.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useArchiving } from '#mail/kit/use-archiving.tsx';
import type { useMailAction } from '#mail/kit/use-mail-action.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { ConfirmationFields } from './confirmation-fields.tsx';
import { formValues, trimmedValues } from './form-rules.ts';
import { FormTexts, GeneralFields } from './general-fields.tsx';
import { ShareCard } from './share-card.tsx';
import { SignupFieldRows } from './signup-field-rows.tsx';
import { SignupFormSubmissionsPanel } from './signup-form-submissions-panel.tsx';
import '#mail/audience/audience.css';

interface SignupFormEditorProps {
  /** Without it a new form is made. */
  form?: SignupForm;
  /** Held by the page: a stored form's editor starts afresh after each save and each conflict. */
  saving: ReturnType<typeof useMailAction>;
  onChanged?(): void;
}

export function SignupFormEditor({ form, saving, onChanged }: SignupFormEditorProps) {
  const { t, language } = useSignupFormText();
  const api = useFormsApi();
  const maySave = useMay()(form ? 'marketing.update' : 'marketing.create');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { once } = useRetryKeys();
  const { run, busy, error, notice } = saving;
  const [values, setValues] = useState(() => formValues(form, language));
  const change = (changes: Partial<typeof values>) => setValues({ ...values, ...changes });

  const archiving = useArchiving({
    question: t('archiveFormConfirm', { name: form?.name }),
    record: form,
    archive: api.archive,
    to: 'forms',
    onConflict: onChanged,
  });

  function save(event: FormEvent) {
    event.preventDefault();
    const sent = trimmedValues(values);
    const options = { notice: t('saved') };
    if (form) {
      const changed = { ...sent, version: form.version };
      const update = () => once([changed], (key) => api.save(form.id, changed, { key }));
      return void run(update, { ...options, onDone: onChanged });
    }
    void run(() => once([sent], (key) => api.create(sent, { key })), {
      ...options,
      onDone: ({ id }) => navigate(mailPath(`forms/${encodeURIComponent(id)}`), { replace: true }),
    });
  }

  const parts = { values, change };
  return (
    <MailPage
      title={form ? <bdi>{form.name}</bdi> : t('newForm')}
      actions={
        <>
          {archiving.button}
          <MailBackLink to="forms" />
        </>
      }
    >
      <InlineError error={archiving.error} />
      {archiving.dialog}
      <Card title={t('formSettings')}>
        <form onSubmit={save}>
          <fieldset className="app-form" disabled={!maySave}>
            <GeneralFields {...parts} />
            <SignupFieldRows fields={values.fields} onChange={(fields) => change({ fields })} />
            <FormTexts {...parts} />
            <ConfirmationFields {...parts} />
            <InlineError error={error} />
            {maySave && (
              <div className="mail-buttons">
                <span className="app-note" role="status">
                  {notice}
                </span>
                <PrimaryButton type="submit" disabled={busy}>
                  {t(busy ? 'saving' : form ? 'save' : 'create')}
                </PrimaryButton>
              </div>
            )}
          </fieldset>
        </form>
      </Card>
      {form && <ShareCard form={form} />}
      {form && <SignupFormSubmissionsPanel formId={form.id} />}
    </MailPage>
  );
}
