/*
 * Collects the last choices before an import starts: the list, what happens to existing contacts,
 * who wants mail and where consent came from. The choices live with the parent, and each field
 * reports only what it changes; the only state here is whether the form for a new list is open.
 * Sending the form calls onStart. Before the button, a notice names the automations that these
 * choices may set off.
 */
import { Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import type { ContactList } from '#contracts/mail/audience/contact-lists.ts';
import { IMPORT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { type Mapping, mayStart } from '#mail/audience/import/chosen-mapping.ts';
import { useImportText } from '#mail/audience/import/import-texts.ts';
import { decided, type MailWish, NOTHING_SAID } from '#mail/audience/import/mail-wish.ts';
import { ContactListForm } from '#mail/audience/lists/contact-list-form.tsx';
import { useAutomationsApi } from '#mail/automations/automations-api.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { MailWishFields } from './mail-wish-fields.tsx';

/**
 * All that the member decides for one import. This step reads mapping but changes only the other
 * fields.
 */
export interface ImportChoices {
  mapping: Mapping;
  listId: string;
  updateExisting: 'update' | 'skip';
  consentSource: string;
  wish: MailWish;
}

/**
 * The state before anything is chosen. An empty listId shows the placeholder "none". The wish
 * starts undecided, so a job with columnAnswers cannot start until the member has answered.
 */
export const NO_CHOICES: ImportChoices = {
  mapping: {},
  listId: '',
  updateExisting: 'update',
  consentSource: '',
  wish: NOTHING_SAID,
};

interface OptionsStepProps {
  job: ImportJob;
  value: ImportChoices;
  /**
   * Gets only the changed fields, as in { listId }, so the receiver must merge them into the
   * choices it holds.
   */
  onChange(chosen: Partial<ImportChoices>): void;
  lists: readonly ContactList[];
  /** Finds the list that was just made. */
  onNewList(name: string): void;
  busy: boolean;
  problem: ReactNode;
  onStart(): void;
}

export function OptionsStep(props: OptionsStepProps) {
  const { job, value, onChange, lists, onNewList, busy, problem, onStart } = props;
  const { t } = useImportText();
  const [isCreating, setIsCreating] = useState(false);
  // Without columnAnswers the question about mail is not shown, so an open wish must not block the
  // start. With them, a single answer without a meaning is enough to keep the button disabled.
  const isUnsaid = job.columnAnswers !== undefined && !decided(value.wish);

  // Saving a new list only passes its name to onNewList; isCreating goes back to false through
  // onClose alone. Starting is held back both while busy and while the wish is unsaid.
  return (
    <Form busy={busy} className="app-form" onSend={onStart}>
      <Field label={t('importList')}>
        <Select
          value={value.listId}
          onChange={(listId) => onChange({ listId })}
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
          onChange={(updateExisting) => onChange({ updateExisting })}
          options={[
            { value: 'update', label: t('importExistingUpdate') },
            { value: 'skip', label: t('importExistingSkip') },
          ]}
        />
      </Field>
      {job.columnAnswers && (
        <MailWishFields
          job={job}
          // The one with the addresses tells nothing of wishes.
          columns={job.columns.filter((column) => value.mapping[column] !== 'email')}
          value={value.wish}
          onChange={(wish) => onChange({ wish })}
        />
      )}
      <Field label={t('consentSource')}>
        <TextInput
          maxLength={IMPORT_LENGTHS.consentSource}
          placeholder={t('consentSourceHint')}
          value={value.consentSource}
          onChange={(consentSource) => onChange({ consentSource })}
        />
      </Field>
      <StartedAutomations choices={value} />
      {problem}
      <div className="mail-buttons">
        <PrimaryButton type="submit" disabled={busy || isUnsaid}>
          {t(busy ? 'importStarting' : 'importStart')}
        </PrimaryButton>
      </div>
      {isCreating && <ContactListForm onSaved={onNewList} onClose={() => setIsCreating(false)} />}
    </Form>
  );
}

/** Nothing brings back a welcome that thousands of old readers get. */
function StartedAutomations({ choices }: { choices: ImportChoices }) {
  // Works from the choices as they stand, so the notice follows each change of list, mapping or
  // wish as far as mayStart takes it into account.
  const { t } = useImportText();
  const api = useAutomationsApi();
  const { data } = useResource(() => api.automations(), [api]);
  // Until the automations have arrived there is no data, and the empty list then leaves the notice
  // out. It informs only and never blocks the start.
  const started = data?.items.filter((one) => mayStart(one, choices)) ?? [];
  if (started.length === 0) return null;
  // Names may be in scripts of either direction; isolating each one keeps the names and the dots
  // between them in order.
  const names = started.map(({ name }) => isolateText(name)).join(' · ');
  return (
    <div role="status">
      <Callout>{t('importMayStart', { names })}</Callout>
    </div>
  );
}
