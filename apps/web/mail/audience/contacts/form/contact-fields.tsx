/*
 * Draws the fields of a contact for both creating and editing, and keeps no values of its own.
 * Each input reports a partial change upwards, and the owner of the form merges it into the
 * values. Whether lists were passed decides between the two uses. The status and the consent
 * source depend on each other: a contact who is coming back needs a newly entered source, and the
 * status select prepares the field for that.
 */
import { useId } from 'react';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import {
  CHOSEN_STATUSES,
  type Contact,
  type ContactAttribute,
} from '#contracts/mail/audience/contacts.ts';
import { CONTACT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { isValidTimeZone, supportedTimeZones } from '#contracts/time-zones.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { mailStatusKey } from '#mail/mail-texts.ts';
import { AttributeValueInput } from './attribute-value-input.tsx';
import { type ContactFormValues, isComingBack } from './contact-form-rules.ts';

interface ContactFieldsProps {
  values: ContactFormValues;
  onChange(changes: Partial<ContactFormValues>): void;
  attributes: readonly ContactAttribute[];
  /** As stored, unless it is new. */
  contact?: Contact;
  /** Only for a new contact, whose address and lists are chosen here too. */
  lists?: readonly ContactList[];
}

export function MailContactFields(props: ContactFieldsProps) {
  const { values, onChange, attributes, lists } = props;
  const { t } = useContactText();
  // The email input needs only that lists is given, so an empty array still shows it, while the
  // check list needs at least one entry. The double negation matters there, because React would
  // print a bare 0. An attribute change copies the whole attributes record, as onChange replaces
  // that field and would otherwise lose the other attributes.
  return (
    <>
      {lists && (
        <Field label={t('email')}>
          <TextInput
            type="email"
            dir="ltr"
            required
            autoFocus
            maxLength={CONTACT_LENGTHS.email}
            value={values.email}
            onChange={(email) => onChange({ email })}
          />
        </Field>
      )}
      <ProfileFields values={values} onChange={onChange} contact={props.contact} />
      <div className="mail-fields">
        {attributes.map((attribute) => (
          <AttributeValueInput
            key={attribute.id}
            attribute={attribute}
            value={values.attributes[attribute.key] ?? ''}
            onChange={(value) =>
              onChange({ attributes: { ...values.attributes, [attribute.key]: value } })
            }
          />
        ))}
      </div>
      {!!lists?.length && (
        <CheckList
          label={t('navLists')}
          options={lists.map(({ id, name }) => ({ value: id, label: name }))}
          value={values.listIds}
          onChange={(listIds) => onChange({ listIds })}
        />
      )}
    </>
  );
}

function ProfileFields({
  values,
  onChange,
  contact,
}: Pick<ContactFieldsProps, 'values' | 'onChange' | 'contact'>) {
  const { t } = useContactText();
  // Compares the chosen status with the stored contact. While it is true, the consent source is
  // required and its hint changes.
  const isBack = isComingBack(values, contact);
  // Builds one labelled text input. The name serves as text key, as key of the value and as key of
  // the reported change, so the union admits only fields that hold a string. The options are
  // spread last and go straight to the input.
  const text = (
    name: 'firstName' | 'lastName' | 'company' | 'phone' | 'tags' | 'consentSource',
    more: {
      maxLength?: number;
      type?: string;
      dir?: string;
      placeholder?: string;
      required?: boolean;
    },
  ) => (
    <Field label={t(name)}>
      <TextInput value={values[name]} onChange={(value) => onChange({ [name]: value })} {...more} />
    </Field>
  );
  return (
    <div className="mail-fields">
      {text('firstName', { maxLength: CONTACT_LENGTHS.name })}
      {text('lastName', { maxLength: CONTACT_LENGTHS.name })}
      {text('company', { maxLength: CONTACT_LENGTHS.company })}
      {text('phone', { maxLength: CONTACT_LENGTHS.phone, type: 'tel', dir: 'ltr' })}
      <Field label={t('locale')}>
        <Select<ContactFormValues['locale']>
          value={values.locale}
          onChange={(locale) => onChange({ locale })}
          options={LANGUAGE_OPTIONS}
          placeholder={t('none')}
        />
      </Field>
      <TimeZoneField value={values.timezone} onChange={(timezone) => onChange({ timezone })} />
      {text('tags', { placeholder: t('tagsHint') })}
      <Field label={t('status')}>
        <Select
          value={values.status}
          onChange={(status) => {
            // An earlier consent was taken back, and proves nothing now.
            const isReturn = isComingBack({ ...values, status }, contact);
            // Uses the status just picked, since values still holds the old one. A return empties
            // the source, so the required field asks for a new one. Any other choice puts back the
            // stored source, even an empty one, or for a new contact keeps what was typed.
            const consentSource = isReturn ? '' : (contact?.consent.source ?? values.consentSource);
            // Both go up in one change, so the new status is never merged without the source that
            // belongs to it.
            onChange({ status, consentSource });
          }}
          options={CHOSEN_STATUSES.map((value) => ({ value, label: t(mailStatusKey(value)) }))}
        />
      </Field>
      {text('consentSource', {
        maxLength: CONTACT_LENGTHS.consentSource,
        placeholder: t(isBack ? 'comingBackHint' : 'consentSourceHint'),
        required: isBack,
      })}
    </div>
  );
}

/**
 * Free text with suggestions: the datalist proposes zones but doesn't limit what can be typed, so
 * the value is checked here too.
 */
function TimeZoneField({ value, onChange }: { value: string; onChange(zone: string): void }) {
  const { t } = useContactText();
  // Links the input to its datalist with an id that stays unique if several of these fields are on
  // one page.
  const zonesId = useId();
  // An empty field is no problem, as the time zone is optional. Spaces around the name are ignored
  // for the check only, so ' Asia/Riyadh ' passes while the value keeps them.
  const isUnknown = value.trim() !== '' && !isValidTimeZone(value.trim());
  return (
    <Field label={t('timezone')}>
      <TextInput
        problem={isUnknown ? t('timezoneUnknown') : ''}
        dir="ltr"
        list={zonesId}
        placeholder="Asia/Riyadh"
        maxLength={CONTACT_LENGTHS.timezone}
        value={value}
        onChange={onChange}
      />
      <datalist id={zonesId}>
        {supportedTimeZones().map((zone) => (
          <option key={zone} value={zone} />
        ))}
      </datalist>
    </Field>
  );
}
