import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { describeContactError, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { MailContactFields } from '#mail/audience/contacts/form/contact-fields.tsx';
import {
  contactFormValues,
  contactRequestBody,
} from '#mail/audience/contacts/form/contact-form-rules.ts';

interface AddContactDialogProps {
  attributes: readonly ContactAttribute[];
  lists: readonly ContactList[];
  onAdded(): void;
  onClose(): void;
}

export function AddContactDialog({ attributes, lists, onAdded, onClose }: AddContactDialogProps) {
  const { t } = useContactText();
  const api = useContactsApi();
  const form = useVersionedForm({
    values: contactFormValues(),
    version: 0,
    keptAs: 'contact/new',
    save(values) {
      const { email, status, listIds } = values;
      const profile = contactRequestBody(values, attributes);
      return api.create({ ...profile, email: email.trim(), status, source: 'manual', listIds });
    },
    reload: onAdded,
    describe: describeContactError,
  });
  return (
    <RecordDialog
      size="lg"
      title={t('addContact')}
      confirm={t('create')}
      form={form}
      onClose={onClose}
    >
      <MailContactFields
        values={form.values}
        onChange={form.change}
        attributes={attributes}
        lists={lists}
      />
    </RecordDialog>
  );
}
