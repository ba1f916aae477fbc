/*
 * Shows one dialog that either makes a contact list or edits one, depending on whether list is
 * given. The values, the version and the saving live in the versioned form, and the dialog gets
 * that form whole, so the fields here just read values and report changes.
 */
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { LIST_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { useListText } from './list-texts.ts';
import { useListsApi } from './lists-api.ts';

interface ContactListFormProps {
  /** Without it a new list is made. */
  list?: ContactList;
  /**
   * The lists already known to the page, against which findAdded can tell a newly made one.
   */
  listed?: readonly ContactList[];
  onSaved?(name: string): void;
  /** Loads the list again. */
  onChanged?(): void;
  onClose(): void;
}

export function ContactListForm(props: ContactListFormProps) {
  const { list, listed = [], onSaved, onChanged, onClose } = props;
  const { t } = useListText();
  const api = useListsApi();
  // A new list starts at version 0, which is never sent, as create takes the values alone. The
  // keptAs key differs for each list id, so what was typed for one list does not turn up in
  // another.
  const form = useVersionedForm({
    values: { name: list?.name ?? '', description: list?.description ?? '' },
    version: list?.version ?? 0,
    keptAs: `contact-list/${list?.id ?? 'new'}`,
    // An id passed in by the form wins over the one from list, so even a dialog opened without a
    // list can save to an existing record and not create a second.
    save({ name, description }, version, id = list?.id) {
      const values = { name: name.trim(), description: description.trim() };
      return id ? api.save(id, { ...values, version }) : api.create(values);
    },
    findMade: findAdded(listed, async () => (await api.lists()).items),
    reload: () => onChanged?.(),
  });
  const { values, change, busy } = form;

  return (
    <RecordDialog
      title={t(list ? 'editList' : 'newList')}
      confirm={t(busy ? 'saving' : list ? 'save' : 'create')}
      onSaved={() => onSaved?.(values.name.trim())}
      {...{ form, onClose }}
    >
      <Field label={t('name')}>
        <TextInput
          required
          data-autofocus
          maxLength={LIST_LENGTHS.name}
          value={values.name}
          onChange={(name) => change({ name })}
        />
      </Field>
      <Field label={t('description')}>
        <TextArea
          maxLength={LIST_LENGTHS.description}
          value={values.description}
          onChange={(description) => change({ description })}
        />
      </Field>
    </RecordDialog>
  );
}
