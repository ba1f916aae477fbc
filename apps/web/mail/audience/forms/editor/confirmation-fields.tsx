/*
 * Edits whether a signup form asks for a confirmation, and the subject and body of that message.
 * The component keeps no state: it reads the values and reports each edit through change.
 * Switching the confirmation off hides the two texts and changes nothing but doubleOptIn.
 */
import { SIGNUP_FORM_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import type { FormPartProps } from './general-fields.tsx';

/** What was written stays while the confirmation is switched off. */
export function ConfirmationFields({ values, change }: FormPartProps) {
  const { t } = useSignupFormText();
  // The confirmation is one value with two texts, and Partial covers only the top level. Each edit
  // therefore passes a copy of the whole pair: changing the subject has to carry the body along,
  // or the new confirmation would lack it.
  const { doubleOptIn, confirmation } = values;
  return (
    <FieldGroup label={t('doubleOptIn')}>
      <div className="mail-stack">
        <CheckField
          label={t('doubleOptInLead')}
          checked={doubleOptIn}
          onChange={(checked) => change({ doubleOptIn: checked })}
        />
        {doubleOptIn && (
          <>
            <Field label={t('confirmationSubject')}>
              <TextInput
                dir="auto"
                maxLength={SIGNUP_FORM_LENGTHS.confirmationSubject}
                value={confirmation.subject}
                onChange={(subject) => change({ confirmation: { ...confirmation, subject } })}
              />
            </Field>
            <Field label={t('confirmationBody')} hint={t('confirmationBodyHint')}>
              <TextArea
                rows={4}
                maxLength={SIGNUP_FORM_LENGTHS.confirmationBody}
                value={confirmation.body}
                onChange={(body) => change({ confirmation: { ...confirmation, body } })}
              />
            </Field>
          </>
        )}
      </div>
    </FieldGroup>
  );
}
