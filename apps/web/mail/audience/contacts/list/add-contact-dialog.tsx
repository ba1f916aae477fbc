import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { describeContactError, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { MailContactForm } from '#mail/audience/contacts/form/contact-form.tsx';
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
  async function add() {
    if (await form.save()) onClose();
  }
  function cancel() {
    form.discard();
    onClose();
  }
  return (
    <Dialog title={t('addContact')} closeLabel={t('close')} size="lg" onClose={cancel}>
      <MailContactForm
        values={form.values}
        onChange={form.change}
        attributes={attributes}
        lists={lists}
        busy={form.busy}
        problem={<FormProblem form={form} />}
        onSubmit={add}
        onCancel={cancel}
      />
    </Dialog>
  );
}
