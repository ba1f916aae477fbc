import { useState } from 'react';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import type { ContactAttribute } from '#contracts/mail/audience/contacts.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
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
  const [values, setValues] = useState(() => contactFormValues());
  const { run, busy, error } = useAction({ describe: describeContactError });
  function add() {
    const { email, status, listIds } = values;
    const profile = contactRequestBody(values, attributes);
    const contact = { ...profile, email: email.trim(), status, source: 'manual', listIds };
    void run(() => api.create(contact), { onDone: onAdded });
  }
  return (
    <Dialog title={t('addContact')} closeLabel={t('close')} size="lg" onClose={onClose}>
      <MailContactForm
        values={values}
        onChange={(changes) => setValues({ ...values, ...changes })}
        attributes={attributes}
        lists={lists}
        busy={busy}
        problem={<InlineError error={error} />}
        onSubmit={add}
        onCancel={onClose}
      />
    </Dialog>
  );
}
