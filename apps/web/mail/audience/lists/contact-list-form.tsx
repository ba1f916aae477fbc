import { useState } from 'react';
import { type ContactList, LIST_LENGTHS } from '#contracts/mail/audience/contact-lists.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useMailAction } from '#mail/kit/use-mail-action.ts';
import { useListText } from './list-texts.ts';
import { useListsApi } from './lists-api.ts';

interface ContactListFormProps {
  /** Without it a new list is made. */
  list?: ContactList;
  onSaved(list: ContactList): void;
  onConflict?(): void;
  onClose(): void;
}

export function ContactListForm({ list, onSaved, onConflict, onClose }: ContactListFormProps) {
  const { t } = useListText();
  const api = useListsApi();
  const { run, busy, error } = useMailAction({ ...(onConflict && { onConflict }) });
  const [name, setName] = useState(list?.name ?? '');
  const [description, setDescription] = useState(list?.description ?? '');
  const values = { name: name.trim(), description: description.trim() };
  const save = () =>
    list ? api.save(list.id, { ...values, version: list.version }) : api.create(values);
  return (
    <ConfirmDialog
      title={t(list ? 'editList' : 'newList')}
      confirm={t(busy ? 'saving' : list ? 'save' : 'create')}
      onConfirm={() => run(save, { onDone: onSaved })}
      {...{ busy, error, onClose }}
    >
      <Field label={t('name')}>
        <TextInput
          required
          data-autofocus
          maxLength={LIST_LENGTHS.name}
          value={name}
          onChange={setName}
        />
      </Field>
      <Field label={t('description')}>
        <TextArea
          maxLength={LIST_LENGTHS.description}
          value={description}
          onChange={setDescription}
        />
      </Field>
    </ConfirmDialog>
  );
}
