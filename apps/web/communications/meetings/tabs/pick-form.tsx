/*
 * Collects people, and for a new group also a title, and hands them to the chat engine, which
 * creates the group or adds the members. The engine also supplies the colleagues to choose from,
 * who are requested on mounting if they are absent or their last load failed. Once sent, the form
 * closes only when the engine gives a truthy answer.
 */
import { useEffect, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useTabText } from './tab-texts.ts';

interface PickFormProps {
  mode: 'group' | 'members';
  engine: ChatEngine;
  /** User ids of those who take part already. */
  inside: readonly string[];
  onClose(): void;
}

/** Stays open after a failure, with what was typed and picked. */
export function PickForm({ mode, engine, inside, onClose }: PickFormProps) {
  const { t } = useTabText();
  const [title, setTitle] = useState('');
  const [picked, setPicked] = useState<string[]>([]);
  const { people, peopleFailed, loadPeople } = engine;
  // Not the engine's `busy`: a file on its way to the chat would hold the form up.
  const { run, busy } = useAction();
  const isNew = mode === 'group';
  // Fixed on the first render, so a later change of people or peopleFailed does not start another
  // load from here.
  const [needsPeople] = useState(!people || peopleFailed);
  useEffect(() => {
    if (needsPeople) void loadPeople();
  }, [needsPeople, loadPeople]);

  function submit() {
    void run(async () => {
      // A falsy answer skips onClose and a rejection never reaches it, so the title and the picks
      // survive in state.
      if (await (isNew ? engine.createGroup(title.trim(), picked) : engine.addMembers(picked)))
        onClose();
    });
  }

  const options = (people ?? [])
    .filter(({ userId }) => !inside.includes(userId))
    .map(({ userId, name }) => ({ value: userId, label: name }));
  // A failed load is named first; otherwise an empty list means nobody is left to add, and a
  // missing one is still loading.
  const nobody = people ? 'chatNoMembers' : 'cmLoading';
  return (
    <Form busy={busy} onSend={submit}>
      {isNew && (
        <Field label={t('chatGroupTitle')}>
          <TextInput
            required
            maxLength={CHAT_LIMITS.groupTitle}
            value={title}
            onChange={setTitle}
          />
        </Field>
      )}
      <CheckList
        label={t('chatPickMembers')}
        options={options}
        value={picked}
        onChange={setPicked}
        empty={t(peopleFailed ? 'chatPeopleFailed' : nobody)}
      />
      {!isNew && <p className="vk-note">{t('addMembersLead')}</p>}
      <footer className="cm-tab-actions">
        <PrimaryButton type="submit" disabled={busy || picked.length === 0}>
          {t(isNew ? 'chatCreateGroup' : 'chatAdd')}
        </PrimaryButton>
        <Button onClick={onClose}>{t('chatCancel')}</Button>
      </footer>
    </Form>
  );
}
