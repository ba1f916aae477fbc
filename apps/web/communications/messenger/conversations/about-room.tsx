/*
 * Shows the topic and description of a room and, for those who may manage it, swaps them for a
 * form. The typed values live in the versioned form, which is given a key per conversation to keep
 * them under. Saving goes through the engine together with a version, and the form stays on screen
 * while it is open or holds unsaved changes.
 */
import { type FormEvent, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';

interface AboutRoomProps {
  engine: ChatEngine;
  conversation: Conversation;
}

export function AboutRoom({ engine, conversation }: AboutRoomProps) {
  const t = useMessengerText();
  const { id, canManage } = conversation;
  const [isOpen, setOpen] = useState(false);
  // Missing texts become empty strings, since the inputs need a string as their value.
  const form = useVersionedForm({
    values: { topic: conversation.topic ?? '', description: conversation.description ?? '' },
    version: conversation.version,
    loaded: conversation,
    keptAs: `chat/${id}/about`,
    save({ topic, description }, version) {
      // Blank input is stored as null: a topic of three spaces trims to an empty string and then
      // becomes null.
      const about = { topic: topic.trim() || null, description: description.trim() || null };
      return engine.describeConversation(id, about, { version });
    },
    reload: () => void engine.reload(),
  });
  const { topic, description } = form.values;

  // Unsaved changes hold the form open even when `isOpen` is false, so a save that leaves the form
  // dirty doesn't hide what was typed or the problem shown below it.
  if (!canManage || !(isOpen || form.isDirty))
    return (
      <div className="app-chat-block app-chat-about">
        <p dir="auto">{topic || description || t('noTopic')}</p>
        {topic && description && (
          <p className="app-lead" dir="auto">
            {description}
          </p>
        )}
        {canManage && (
          <Button variant="tertiary" size="sm" onClick={() => setOpen(true)}>
            {t('editDetails')}
          </Button>
        )}
      </div>
    );

  async function save(event: FormEvent): Promise<void> {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // An untouched form just closes, without a request.
    if (form.isDirty) await form.save();
    setOpen(false);
  }

  function cancel(): void {
    // Discarding is what really closes an edited form: as long as it is dirty, `setOpen(false)`
    // alone would leave it standing.
    form.discard();
    setOpen(false);
  }

  return (
    <form className="app-chat-block app-chat-about" onSubmit={save}>
      <Field label={t('topic')}>
        <TextInput
          value={topic}
          onChange={(typed) => form.change({ topic: typed })}
          maxLength={CHAT_LIMITS.topic}
          autoFocus
        />
      </Field>
      <Field label={t('description')}>
        <TextArea
          value={description}
          onChange={(typed) => form.change({ description: typed })}
          maxLength={CHAT_LIMITS.description}
        />
      </Field>
      <FormProblem form={form} />
      <div>
        <Button size="sm" onClick={cancel}>
          {t('cancel')}
        </Button>
        <PrimaryButton size="sm" type="submit" disabled={engine.busy || form.busy}>
          {t('saveEdit')}
        </PrimaryButton>
      </div>
    </form>
  );
}
