/*
 * A dialog that adds a contact to a customer or edits an existing one. One form serves both: a
 * null contact gives blank starting values, and the save step chooses between adding and updating
 * by whether it has an id. After saving, the caller reloads through `onSaved`.
 */
import { useCustomerApi } from '#business/customers/customer-hooks.ts';
import { customersErrorMessage, useCustomersText } from '#business/customers/customer-texts.ts';
import {
  CONTACT_CHANNELS,
  type ContactChannel,
  type CustomerContact,
} from '#contracts/customers/customers.ts';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { textFieldsOf } from './text-fields.ts';

interface ContactDialogProps {
  customerId: string;
  /** Null for a new one. */
  contact: CustomerContact | null;
  /**
   * The contacts known to the caller, given to `findAdded` with a fresh fetch so that a contact
   * that was just added can be found among them.
   */
  listed: readonly CustomerContact[];
  onClose(): void;
  onSaved(): void;
}

export function ContactDialog(props: ContactDialogProps) {
  const { customerId, contact, listed, onClose, onSaved } = props;
  const { c } = useCustomersText();
  const api = useCustomerApi();
  // Absent fields become empty strings because the inputs work on text. The `keptAs` key differs
  // per customer and contact, with 'new' for an unsaved one, so the entries of different contacts
  // do not mix.
  const form = useVersionedForm({
    values: {
      name: contact?.name ?? '',
      title: contact?.title ?? '',
      email: contact?.email ?? '',
      phone: contact?.phone ?? '',
      preferredChannel: contact?.preferred_channel ?? 'email',
    },
    version: contact?.version ?? 0,
    keptAs: `customer/${customerId}/contact/${contact?.id ?? 'new'}`,
    // An id passed in by the form takes the place of the contact's own. A form opened for a new
    // contact can thus still save as an update.
    save({ name, email, phone, ...asTyped }, version, id = contact?.id) {
      // Only name, email and phone are trimmed; title and channel go as they are.
      const body = { ...asTyped, name: name.trim(), email: email.trim(), phone: phone.trim() };
      // The version is sent only with an update, so the starting version 0 of a new contact never
      // leaves the form.
      return id ? api.updateContact(id, { ...body, version }) : api.addContact(customerId, body);
    },
    findMade: findAdded(listed, async () => (await api.customer(customerId)).contacts),
    reload: onSaved,
    describe: customersErrorMessage,
  });
  const field = textFieldsOf<'name' | 'title' | 'email' | 'phone'>(form);
  // Saving is disabled while the trimmed name is empty, so a name of spaces does not pass.
  return (
    <RecordDialog
      title={c(contact ? 'editContact' : 'addContact')}
      form={form}
      conflict={c('err_VERSION_CONFLICT')}
      disabled={!form.values.name.trim()}
      onClose={onClose}
    >
      <Field label={c('name')}>
        <TextInput required data-autofocus {...field('name')} />
      </Field>
      <Field label={c('contactTitle')}>
        <TextInput {...field('title')} />
      </Field>
      <Field label={c('email')}>
        <TextInput type="email" dir="ltr" {...field('email')} />
      </Field>
      <Field label={c('phone')}>
        <TextInput type="tel" dir="ltr" {...field('phone')} />
      </Field>
      <Field label={c('preferredChannel')}>
        <Select<ContactChannel>
          value={form.values.preferredChannel}
          onChange={(preferredChannel) => form.change({ preferredChannel })}
          options={CONTACT_CHANNELS.map((value) => ({ value, label: c(`ch_${value}`) }))}
        />
      </Field>
    </RecordDialog>
  );
}
