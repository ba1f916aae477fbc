/*
 * Provides two parts of the signup form editor: the general settings, and the texts for consent
 * and success. Both are controlled: they show the values they are given and report each edit as a
 * partial change, so the parent holds the one state and has to merge the changes into it. The only
 * data loaded here are the lists to choose from.
 */
import type { SignupFormInput } from '#contracts/mail/audience/signup-form-calls.ts';
import { SIGNUP_FORM_STATUSES } from '#contracts/mail/audience/signup-forms.ts';
import { SIGNUP_FORM_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import { useFormsApi } from '#mail/audience/forms/forms-api.ts';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';

/**
 * The contract for the parts of the editor, which the confirmation fields use too.
 */
export interface FormPartProps {
  values: SignupFormInput;
  /**
   * Takes just the values that change, such as { name: 'News' }; the others have to be kept by
   * whoever implements it.
   */
  change(changes: Partial<SignupFormInput>): void;
}

/**
 * The name is the one input marked as required here. A form may go without a list: its listId is
 * then null, and the picker has a placeholder for that.
 */
export function GeneralFields({ values, change }: FormPartProps) {
  const { t } = useSignupFormText();
  const api = useFormsApi();
  // Loaded through wholeMailList, as a picker has no way to ask for a further page. Until the
  // lists arrive the options are undefined, not empty, which keeps "not loaded" apart from "there
  // are none".
  const lists = useResource(() => wholeMailList(api.lists), [api]);
  return (
    <div className="mail-fields">
      <Field label={t('name')}>
        <TextInput
          required
          maxLength={SIGNUP_FORM_LENGTHS.name}
          value={values.name}
          onChange={(name) => change({ name })}
        />
      </Field>
      <RecordSelect
        label={t('formList')}
        placeholder={t('formNoList')}
        value={values.listId}
        onChange={(listId) => change({ listId })}
        options={lists.data?.items}
      />
      <Field label={t('status')}>
        <Select
          value={values.status}
          onChange={(status) => change({ status })}
          options={SIGNUP_FORM_STATUSES.map((value) => ({ value, label: t(mailStatusKey(value)) }))}
        />
      </Field>
      <Field label={t('formLanguage')}>
        <Select
          value={values.language}
          onChange={(language) => change({ language })}
          options={LANGUAGE_OPTIONS}
        />
      </Field>
    </div>
  );
}

/**
 * Returns the two fields without an element around them, so their layout comes from the place
 * where they are used. The lengths come from the shared limits.
 */
export function FormTexts({ values, change }: FormPartProps) {
  const { t } = useSignupFormText();
  return (
    <>
      <Field label={t('consentText')} hint={t('consentTextHint')}>
        <TextArea
          rows={2}
          maxLength={SIGNUP_FORM_LENGTHS.consentText}
          value={values.consentText}
          onChange={(consentText) => change({ consentText })}
        />
      </Field>
      <Field label={t('successMessage')}>
        <TextArea
          rows={2}
          maxLength={SIGNUP_FORM_LENGTHS.successMessage}
          value={values.successMessage}
          onChange={(successMessage) => change({ successMessage })}
        />
      </Field>
    </>
  );
}
