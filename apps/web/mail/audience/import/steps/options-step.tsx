import type { ReactNode } from 'react';
import { IMPORT_LENGTHS } from '#contracts/mail/audience/contact-imports.ts';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';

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
  busy: boolean;
  problem: ReactNode;
  onStart(): void;
}

export function OptionsStep({ value, onChange, lists, busy, problem, onStart }: OptionsStepProps) {
  const { t } = useImportText();
  return (
    <form
      className="app-form"
      onSubmit={(event) => {
        event.preventDefault();
        if (!busy) onStart();
      }}
    >
      <Field label={t('importList')}>
        <Select
          value={value.listId}
          onChange={(listId) => onChange({ ...value, listId })}
          options={lists.map(({ id, name }) => ({ value: id, label: name }))}
          placeholder={t('none')}
        />
      </Field>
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
        <PrimaryButton type="submit" disabled={busy}>
          {t(busy ? 'importStarting' : 'importStart')}
        </PrimaryButton>
      </div>
    </form>
  );
}
