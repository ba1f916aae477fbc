/*
 * Prepares the values of a signup form for editing and trims them afterwards.
 */
import type { Language } from '#contracts/language.ts';
import type { SignupFormInput } from '#contracts/mail/audience/signup-form-calls.ts';
import type { SignupForm } from '#contracts/mail/audience/signup-forms.ts';

/** What a member edits: a new form asks for the e-mail address and nothing else. */
export function formValues(form: SignupForm | undefined, language: Language): SignupFormInput {
  // A default stands in only for null or undefined, so a stored empty text, an empty list of
  // fields or false is kept. The given language applies just to a form that has none yet.
  return {
    name: form?.name ?? '',
    listId: form?.listId ?? null,
    fields: form?.fields ?? [{ key: 'email', label: 'Email', type: 'email', required: true }],
    consentText: form?.consentText ?? '',
    doubleOptIn: form?.doubleOptIn ?? false,
    confirmation: form?.confirmation ?? { subject: '', body: '' },
    successMessage: form?.successMessage ?? '',
    language: form?.language ?? language,
    status: form?.status ?? 'draft',
  };
}

export function trimmedValues(values: SignupFormInput): SignupFormInput {
  // Returns a copy, so the values in the editor stay as typed. The fields and the confirmation are
  // passed on unchanged.
  return {
    ...values,
    name: values.name.trim(),
    consentText: values.consentText.trim(),
    successMessage: values.successMessage.trim(),
  };
}
