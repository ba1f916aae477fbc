import { Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { IMPORT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';
import { ContactListForm } from '#mail/audience/lists/contact-list-form.tsx';

interface ImportChoices {
  listId: string;
  updateExisting: 'update' | 'skip';
  consentSource: string;
}

export const NO_OPTIONS: ImportChoices = {
  listId: '',
  updateExisting: 'update',
  consentSource: '',
};

interface OptionsStepProps {
  value: ImportChoices;
  onChange(value: ImportChoices): void;
  lists: readonly ContactList[];
  /** Finds the list that was just made. */
  onNewList(name: string): void;
  busy: boolean;
  /** The question who wants marketing mail, where the service takes an answer. */
  wish: ReactNode;
  isDecided: boolean;
  problem: ReactNode;
  onStart(): void;
}

export function OptionsStep(props: OptionsStepProps) {
  const { value, onChange, lists, onNewList, busy, problem, onStart } = props;
  const { t } = useImportText();
  const [isCreating, setIsCreating] = useState(false);

  return (
    <Form busy={busy} className="app-form" onSend={onStart}>
      <Field label={t('importList')}>
        <Select
          value={value.listId}
          onChange={(listId) => onChange({ ...value, listId })}
          options={lists.map(({ id, name }) => ({ value: id, label: name }))}
          placeholder={t('none')}
        />
      </Field>
      <div>
        <SecondaryButton size="sm" icon={<Plus />} onClick={() => setIsCreating(true)}>
          {t('newList')}
        </SecondaryButton>
      </div>
      <Field label={t('importExisting')}>
        <Select
          value={value.updateExisting}
          onChange={(updateExisting) => onChange({ ...value, updateExisting })}
          options={[
            { value: 'update', label: t('importExistingUpdate') },
            { value: 'skip', label: t('importExistingSkip') },
          ]}
        />
      </Field>
      {props.wish}
      <Field label={t('consentSource')}>
        <TextInput
          maxLength={IMPORT_LENGTHS.consentSource}
          placeholder={t('consentSourceHint')}
          value={value.consentSource}
          onChange={(consentSource) => onChange({ ...value, consentSource })}
        />
      </Field>
      {problem}
      <div className="mail-buttons">
        <PrimaryButton type="submit" disabled={busy || !props.isDecided}>
          {t(busy ? 'importStarting' : 'importStart')}
        </PrimaryButton>
      </div>
      {isCreating && <ContactListForm onSaved={onNewList} onClose={() => setIsCreating(false)} />}
    </Form>
  );
}
