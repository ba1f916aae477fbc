/*
 * Edits the list of fields in a signup form: adding, changing and removing rows. The parent owns
 * the fields, and every edit hands it a new array. The component itself remembers only which row
 * is the e-mail field, by its place, and locks that row. A row knows nothing of the others: it
 * reports partial changes, and the list puts them in at the right place.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import {
  SIGNUP_FIELD_KEY,
  SIGNUP_FORM_FIELD_TYPES,
  type SignupFormField,
} from '#contracts/mail/audience/signup-forms.ts';
import { MAX_SIGNUP_FIELDS, SIGNUP_FORM_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useSignupFormText } from '#mail/audience/forms/form-texts.ts';
import './signup-field-rows.css';

interface SignupFieldRowsProps {
  fields: readonly SignupFormField[];
  /**
   * Gets the whole new list, not the difference. The old array is left alone, as `with`,
   * `toSpliced` and the spread all make copies.
   */
  onChange(fields: SignupFormField[]): void;
}

/**
 * The place of the e-mail row is read once, when the component mounts. A parent that puts in
 * fields in another order has to mount it anew, or the wrong row is locked. Without an e-mail
 * field the place is -1 and no row is locked. New rows go to the end, so adding one does not move
 * it.
 */
export function SignupFieldRows({ fields, onChange }: SignupFieldRowsProps) {
  const { t } = useSignupFormText();
  // The row, and not whatever has the key: "email_opt_in" reads "email" while it is typed.
  const [emailPlace, setEmailPlace] = useState(() =>
    fields.findIndex(({ key }) => key === 'email'),
  );

  // Removing a row above the e-mail field moves that field up by one. With the e-mail at place 2,
  // removing place 0 makes it 1, while removing place 3 leaves it at 2. Without this step the lock
  // would pass to the row below.
  function remove(place: number) {
    onChange(fields.toSpliced(place, 1));
    if (place < emailPlace) setEmailPlace(emailPlace - 1);
  }

  return (
    <FieldGroup label={t('formFields')} hint={t('formFieldsLead')}>
      <div className="mail-stack">
        <ol ref={keepFocusInList} className="mail-signup-fields">
          {fields.map((field, place) => (
            // The rows have no ids, and keep nothing but what they are given.
            <li key={place}>
              <SignupFieldRow
                field={field}
                place={place}
                isLocked={place === emailPlace}
                onChange={(changes) => onChange(fields.with(place, { ...field, ...changes }))}
                onRemove={() => remove(place)}
              />
            </li>
          ))}
        </ol>
        <div>
          <SecondaryButton
            size="sm"
            icon={<Plus />}
            disabled={fields.length >= MAX_SIGNUP_FIELDS}
            onClick={() =>
              onChange([...fields, { key: '', label: '', type: 'text', required: false }])
            }
          >
            {t('addField')}
          </SecondaryButton>
        </div>
      </div>
    </FieldGroup>
  );
}

interface SignupFieldRowProps {
  field: SignupFormField;
  /**
   * Counted from zero. The name of the group adds one, so the first row reads "1 Email"; while the
   * label is empty, the key is read instead.
   */
  place: number;
  /** The e-mail field, of which only the label can be changed. */
  isLocked: boolean;
  /**
   * Carries only what was edited; the list merges it over the field as it is now.
   */
  onChange(changes: Partial<SignupFormField>): void;
  onRemove(): void;
}

/**
 * Keeps no state, so it can be keyed by its place: after a removal each row simply shows the field
 * that moved there. A new row starts with an empty key and label, both of which are marked as
 * required.
 */
function SignupFieldRow({ field, place, isLocked, onChange, onRemove }: SignupFieldRowProps) {
  const { t } = useSignupFormText();
  // The locked row offers its own type alone, so the disabled picker can show it whether or not
  // the types for other rows include 'email'.
  const types = isLocked ? (['email'] as const) : SIGNUP_FORM_FIELD_TYPES;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div
      className="mail-signup-field"
      role="group"
      aria-label={`${place + 1} ${field.label || field.key}`}
    >
      <Field label={t('fieldKey')}>
        <TextInput
          dir="ltr"
          required
          disabled={isLocked}
          pattern={SIGNUP_FIELD_KEY}
          autoCapitalize="none"
          spellCheck={false}
          value={field.key}
          onChange={(key) => onChange({ key })}
        />
      </Field>
      <Field label={t('fieldLabel')}>
        <TextInput
          dir="auto"
          required
          maxLength={SIGNUP_FORM_LENGTHS.fieldLabel}
          value={field.label}
          onChange={(label) => onChange({ label })}
        />
      </Field>
      <Field label={t('fieldType')}>
        <Select<SignupFormField['type']>
          disabled={isLocked}
          value={field.type}
          onChange={(type) => onChange({ type })}
          options={types.map((value) => ({ value, label: t(`fieldType_${value}`) }))}
        />
      </Field>
      <CheckField
        label={t('required')}
        disabled={isLocked}
        checked={field.required}
        onChange={(required) => onChange({ required })}
      />
      {!isLocked && (
        <SecondaryButton
          size="sm"
          aria-label={`${t('remove')}: ${field.label || field.key}`}
          onClick={onRemove}
        >
          {t('remove')}
        </SecondaryButton>
      )}
    </div>
  );
}
