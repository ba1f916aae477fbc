/*
 * Shows a contact's profile and switches between a read view with actions and an edit form. Both
 * ways of writing, the form and the unsubscribe button, send the contact's version along with the
 * change. Afterwards the parent is asked to load the contact again, which brings new facts and a
 * new version through the props. Custom attributes are shown by pairing each definition with the
 * value stored under its key.
 */
import { type FormEvent, useState } from 'react';
import type {
  AttributeValue,
  Contact,
  ContactAttribute,
} from '#contracts/mail/audience/contacts.ts';
import { useAction } from '#core/async/use-action.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { LANGUAGE_NAMES } from '#core/texts/language-options.ts';
import {
  CONTACT_TEXTS,
  describeContactError,
  useContactText,
} from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { MailContactFields } from '#mail/audience/contacts/form/contact-fields.tsx';
import {
  contactFormValues,
  contactRequestBody,
  editedStatus,
} from '#mail/audience/contacts/form/contact-form-rules.ts';
import { nameOf, TagChips } from '#mail/audience/contacts/list/use-contact-columns.tsx';
import { PersonStatus } from '#mail/audience/contacts/person-status.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useArchiving } from '#mail/kit/use-archiving.tsx';
import { formatWorkDate } from '#rules/texts/formats.ts';

interface ProfileCardProps {
  contact: Contact;
  attributes: readonly ContactAttribute[];
  onChanged(): void;
}

export function ProfileCard(props: ProfileCardProps) {
  const { t } = useContactText();
  // The form is mounted only while this is true, so each opening builds it anew from the contact
  // as it is then.
  const [isEditing, setIsEditing] = useState(false);
  return (
    <Card title={t('profile')} action={<PersonStatus person={props.contact} />}>
      {isEditing ? (
        <ProfileForm {...props} onClose={() => setIsEditing(false)} />
      ) : (
        <>
          <ProfileFacts {...props} />
          <ProfileActions {...props} onEdit={() => setIsEditing(true)} />
        </>
      )}
    </Card>
  );
}

function ProfileForm(props: ProfileCardProps & { onClose(): void }) {
  const { contact, attributes, onChanged, onClose } = props;
  const { t } = useContactText();
  const api = useContactsApi();
  // The draft is kept under the contact's id, so the drafts of two contacts don't mix.
  const form = useVersionedForm({
    values: contactFormValues(contact),
    version: contact.version,
    keptAs: `contact/${contact.id}`,
    save: (values, version) => {
      // The status is worked out apart from the other fields, because the form offers fewer
      // statuses than a contact can have. A bounced contact whose form says subscribed, for
      // instance, gets no status in the request, so saving a new phone number doesn't pass as a
      // change of status.
      const status = editedStatus(values.status, contact);
      // The order of the spreads matters: what editedStatus returns overrides the same fields of
      // the body, and the version comes last.
      return api.save(contact.id, {
        ...contactRequestBody(values, attributes),
        ...status,
        version,
      });
    },
    reload: onChanged,
    describe: describeContactError,
  });
  // The busy check stops a second submit, such as Enter pressed while a save is running. The form
  // closes only when save resolves to a truthy result; otherwise it stays open with its values and
  // FormProblem below the fields.
  async function save(event: FormEvent) {
    event.preventDefault();
    if (!form.busy && (await form.save())) onClose();
  }
  // The draft is dropped before closing, because it is kept under the contact's id and isn't just
  // state of this form.
  function cancel() {
    form.discard();
    onClose();
  }
  return (
    <form className="app-form" onSubmit={save}>
      <MailContactFields
        values={form.values}
        onChange={form.change}
        attributes={attributes}
        contact={contact}
      />
      <FormProblem form={form} />
      <div className="mail-buttons">
        <SecondaryButton onClick={cancel}>{t('cancel')}</SecondaryButton>
        <PrimaryButton type="submit" disabled={form.busy}>
          {t(form.busy ? 'saving' : 'save')}
        </PrimaryButton>
      </div>
    </form>
  );
}

function ProfileFacts({ contact, attributes }: ProfileCardProps) {
  const { t } = useContactText();
  const { company, phone, locale, timezone, source, tags } = contact;
  // A source with a text of its own is translated, so 'import' would look up source_import. Other
  // sources are shown as they are stored, and an empty one as a dash.
  const sourceKey = `source_${source}`;
  return (
    <KeyValueList
      items={[
        { label: t('name'), value: <bdi>{nameOf(contact) || '—'}</bdi> },
        { label: t('company'), value: <bdi>{company || '—'}</bdi> },
        { label: t('phone'), value: phone ? <bdi dir="ltr">{phone}</bdi> : '—' },
        { label: t('locale'), value: locale ? LANGUAGE_NAMES[locale] : '—' },
        { label: t('timezone'), value: <bdi>{timezone || '—'}</bdi> },
        {
          label: t('source'),
          value: CONTACT_TEXTS.has(sourceKey) ? t(sourceKey) : <bdi>{source || '—'}</bdi>,
        },
        { label: t('tags'), value: <TagChips tags={tags} /> },
        ...attributes.map((attribute) => ({
          label: <bdi>{attribute.name}</bdi>,
          value: (
            <AttributeValueText attribute={attribute} value={contact.attributes[attribute.key]} />
          ),
        })),
      ]}
    />
  );
}

function ProfileActions({
  contact: { id, version, status },
  onChanged,
  onEdit,
}: ProfileCardProps & { onEdit(): void }) {
  const { t } = useContactText();
  const api = useContactsApi();
  const may = useMay();
  // The parent's reload also serves as the conflict handler, here and for archiving, since a
  // conflict means the version held here is out of date.
  const { run, busy, error } = useAction({ onConflict: onChanged });
  const archiving = useArchiving({
    question: t('archiveContactConfirm'),
    lead: t('archivedContactReturns'),
    record: { id, version },
    archive: api.archive,
    to: 'contacts',
    onConflict: onChanged,
  });
  // This return has to stay below the hooks, as React needs them to run in the same order on each
  // render.
  if (!may('marketing.update')) return null;
  // Only the status and the version are sent, without the profile fields. The const assertion
  // keeps 'unsubscribed' a literal type and not a plain string.
  const change = { status: 'unsubscribed', version } as const;
  // Reloads after success and failure alike, so the next action starts from the stored version and
  // status.
  const unsubscribe = () => api.save(id, change).finally(onChanged);
  return (
    <>
      <div className="mail-buttons">
        {archiving.button}
        {status !== 'unsubscribed' && (
          <SecondaryButton disabled={busy} onClick={() => run(unsubscribe)}>
            {t('unsubscribe')}
          </SecondaryButton>
        )}
        <SecondaryButton onClick={onEdit}>{t('edit')}</SecondaryButton>
      </div>
      <InlineError error={error ?? archiving.error} />
      {archiving.dialog}
    </>
  );
}

interface AttributeValueTextProps {
  attribute: ContactAttribute;
  value: AttributeValue | undefined;
}

function AttributeValueText({ attribute, value }: AttributeValueTextProps) {
  const { t, language } = useContactText();
  // Checked before the types, so that false and 0 still count as values: false shows as 'no' and 0
  // as a number.
  if (value === undefined || value === null || value === '') return '—';
  if (typeof value === 'boolean') return t(value ? 'yes' : 'no');
  // The attribute's type decides here, not the value's, so this must come before the number check
  // and the plain text at the end.
  if (attribute.type === 'date') return formatWorkDate(String(value), language);
  if (typeof value === 'number') return formatMailNumber(value, language);
  return <bdi>{value}</bdi>;
}
