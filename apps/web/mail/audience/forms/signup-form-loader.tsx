/*
 * Opens the signup form editor, either empty or with the form whose id is in the route. The loader
 * fetches the list of forms and looks for the id in it, and shows a not-found page if none
 * matches.
 */
import { useParams } from 'react-router';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { SignupFormEditor } from './editor/signup-form-editor.tsx';
import { useSignupFormText } from './form-texts.ts';
import { useFormsApi } from './forms-api.ts';

export function NewSignupForm() {
  return <SignupFormEditor />;
}

export function SignupFormLoader() {
  const { id } = useParams();
  const { t } = useSignupFormText();
  const api = useFormsApi();
  const forms = useResource(() => api.forms(), [api, id]);
  return (
    <ResourceView resource={forms} keep>
      {({ items }) => {
        const form = items.find((one) => one.id === id);
        // The key ties the editor's state to one form: going from one id to another mounts a fresh
        // editor instead of keeping values typed for the first.
        if (form) return <SignupFormEditor key={form.id} form={form} onChanged={forms.reload} />;
        return (
          <MailPage title={t('navForms')} actions={<MailBackLink to="forms" />}>
            <EmptyState title={t('formNotFound')} />
          </MailPage>
        );
      }}
    </ResourceView>
  );
}
