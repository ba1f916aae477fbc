/*
 * Renders the page on which a signup form is made or changed; whether a form is passed in decides
 * which. One record-form state holds the values, and the field groups read from it and write back
 * to it, so a submit covers what was edited in all of them. Archiving runs beside it with its own
 * button, dialog and error. The share card and the submissions appear just for an existing form,
 * since both need its record.
 */
import type { FormEvent } from 'react';
import type { SignupForm } from '#contracts/mail/audience/signup-forms.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import { useFormsApi } from '#mail/audience/forms/forms-api.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useArchiving } from '#mail/kit/use-archiving.tsx';
import { useMailRecordForm } from '#mail/kit/use-mail-record-form.ts';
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
  /**
   * Runs when the record has to be loaded again, also after a conflict while archiving. A new form
   * has nothing to reload, so the default does nothing.
   */
  onChanged?(): void;
}

export function SignupFormEditor({ form, onChanged = () => {} }: SignupFormEditorProps) {
  const { t, language } = useSignupFormText();
  const api = useFormsApi();
  // The permission asked for depends on the case: updating for an existing form, creating for a
  // new one. Without it the fieldset is disabled and the submit button is left out, but the values
  // can still be read.
  const maySave = useMay()(form ? 'marketing.update' : 'marketing.create');
  const editing = useMailRecordForm({
    list: 'forms',
    record: form,
    values: formValues(form, language),
    trimmed: trimmedValues,
    api,
    reload: onChanged,
  });
  const { values, change, busy } = editing;

  const archiving = useArchiving({
    question: t('archiveFormConfirm', { name: form?.name }),
    record: form,
    archive: api.archive,
    to: 'forms',
    onConflict: onChanged,
  });

  function save(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew, losing the
    // state held here.
    event.preventDefault();
    void editing.save();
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
            <FormProblem form={editing} />
            {maySave && (
              <div className="mail-buttons">
                <span className="app-note" role="status">
                  {editing.isSaved && t('saved')}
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
