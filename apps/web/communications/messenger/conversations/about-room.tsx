import { type FormEvent, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { CHAT_LIMITS, type Conversation } from '#contracts/communications/chat.ts';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';

interface AboutRoomProps {
  engine: ChatEngine;
  conversation: Conversation;
}

export function AboutRoom(props: AboutRoomProps) {
  const t = useMessengerText();
  const { topic, description, canManage } = props.conversation;
  const [isEditing, setEditing] = useState(false);
  if (isEditing) return <AboutForm {...props} onEnd={() => setEditing(false)} />;
  return (
    <div className="app-chat-block app-chat-about">
      <p dir="auto">{topic || description || t('noTopic')}</p>
      {topic && description && (
        <p className="app-lead" dir="auto">
          {description}
        </p>
      )}
      {canManage && (
        <Button variant="tertiary" size="sm" onClick={() => setEditing(true)}>
          {t('editDetails')}
        </Button>
      )}
    </div>
  );
}

function AboutForm({ engine, conversation, onEnd }: AboutRoomProps & { onEnd(): void }) {
  const t = useMessengerText();
  const [topic, setTopic] = useState(conversation.topic ?? '');
  const [description, setDescription] = useState(conversation.description ?? '');

  async function save(event: FormEvent): Promise<void> {
    event.preventDefault();
    const changes = { topic: topic.trim() || null, description: description.trim() || null };
    if (await engine.updateConversation(conversation.id, changes)) onEnd();
  }

  return (
    <form className="app-chat-block app-chat-about" onSubmit={save}>
      <Field label={t('topic')}>
        <TextInput value={topic} onChange={setTopic} maxLength={CHAT_LIMITS.topic} autoFocus />
      </Field>
      <Field label={t('description')}>
        <TextArea
          value={description}
          onChange={setDescription}
          maxLength={CHAT_LIMITS.description}
        />
      </Field>
      <div>
        <Button size="sm" onClick={onEnd}>
          {t('cancel')}
        </Button>
        <PrimaryButton size="sm" type="submit" disabled={engine.busy}>
          {t('saveEdit')}
        </PrimaryButton>
      </div>
    </form>
  );
}
