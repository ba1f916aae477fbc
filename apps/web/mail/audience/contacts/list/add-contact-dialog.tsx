/*
 * Shows the dialog for a new contact and saves it in a way that can be repeated. A first save
 * creates the contact together with its lists. When the form hands back the id of a contact it
 * already made, the save loads that one and either updates it, if the address is still the same,
 * or creates another and archives the earlier one where the member may do so.
 */
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { useMay } from '#core/session/workspace.tsx';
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
  const mayArchive = useMay()('marketing.delete');
  const form = useVersionedForm({
    values: contactFormValues(),
    version: 0,
    keptAs: 'contact/new',
    // Status and lists are taken out because contactRequestBody returns neither. The status is
    // added to the profile again, and the lists go with the create call or through calls of their
    // own.
    async save({ status, listIds, ...typed }, _version, madeId) {
      const email = typed.email.trim();
      const profile = { ...contactRequestBody({ ...typed, status, listIds }, attributes), status };
      // Without a madeId there is nothing to compare: undefined never equals the typed address, so
      // the code goes on to create.
      const made = madeId ? await api.contact(madeId) : undefined;
      // The service may keep addresses in small letters.
      if (made?.email.toLowerCase() === email.toLowerCase()) {
        const saved = await api.save(made.id, { ...profile, version: made.version });
        const contactIds = [made.id];
        // Saving does not carry lists, so they are brought in line one by one. With lists A and B
        // stored and B and C chosen, the contact leaves A and then joins B and C; joinList is also
        // called for a list it is already in.
        const left = made.lists?.filter(({ id }) => !listIds.includes(id)) ?? [];
        for (const { id } of left) await api.leaveList(id, { contactIds });
        for (const id of listIds) await api.joinList(id, { contactIds });
        return saved;
      }
      // Creating comes before archiving: if it fails, the earlier contact is still there for the
      // next attempt.
      const contact = await api.create({ ...profile, email, source: 'manual', listIds });
      // No contact changes its address: the one with the mistyped address goes.
      if (made && mayArchive) await api.archive(made.id, { version: made.version });
      return contact;
    },
    findMade: async (made) => made,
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
