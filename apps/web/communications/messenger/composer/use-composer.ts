import { useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { replyDraftId } from '#communications/chat/draft-ids.ts';
import { useMessageTimes } from '#communications/messenger/message/use-message-times.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { MentionedPerson } from '#communications/messenger/rich-text/parse-inline.ts';
import type { ChatMessage, Conversation, MessagePriority } from '#contracts/communications/chat.ts';
import type { PollInput } from '#contracts/communications/chat-forms.ts';
import { mentionsIn, pickedIn } from './mention-rules.ts';
import { useDraft } from './use-draft.ts';
import { useUploads } from './use-uploads.ts';

export interface MessageComposerProps {
  engine: ChatEngine;
  conversation: Conversation;
  userId: string;
  replyTo?: ChatMessage | null;
  onCancelReply?(): void;
  onEditLast?(): void;
  /** Writes replies to the engine's open thread. */
  thread?: boolean;
}

export type Composer = ReturnType<typeof useComposer>;

/** The message being written, and the ways in which it leaves. */
export function useComposer(props: MessageComposerProps) {
  const { engine, conversation, replyTo, onCancelReply, thread = false } = props;
  const t = useMessengerText();
  const { fullTime } = useMessageTimes();
  const draftId = thread ? replyDraftId(engine.threadRoot?.id ?? '') : conversation.id;
  const draft = useDraft(engine, draftId);
  const [picked, setPicked] = useState(() => pickedIn(draft.text, conversation, t('everyone')));
  const [priority, setPriority] = useState<MessagePriority>('normal');
  const [alsoInChannel, setAlsoInChannel] = useState(false);
  const [alert, setAlert] = useState<string | null>(null);
  const uploads = useUploads(engine, setAlert);

  const body = draft.text.trim();
  const files = thread ? [] : engine.pendingFiles;
  const unfinished = thread ? [] : engine.uploads;
  const isUploading = unfinished.some(({ failed }) => !failed);
  const canSend = (body !== '' || files.length > 0) && !isUploading;
  const canSchedule = canSend && !thread && files.length === 0;

  function reset() {
    draft.setText('');
    setPicked([]);
    setPriority('normal');
    setAlsoInChannel(false);
    onCancelReply?.();
  }

  /** Only a plain send leaves a copy to send again. */
  function takeBack() {
    draft.restore(body);
    setPicked((since) => [...picked, ...since]);
    setPriority(priority);
    setAlsoInChannel(alsoInChannel);
    setAlert(null);
  }

  async function send() {
    if (!canSend) return;
    const mentioned = mentionsIn(body, picked);
    const sent = thread
      ? engine.replyInThread(body, { ...mentioned, alsoInChannel })
      : engine.send(conversation.id, body, { ...mentioned, replyTo, priority });
    reset();
    if (!(await sent) && thread) takeBack();
  }

  async function schedule(sendAt: string) {
    if (!body) return;
    const scheduled = engine.schedule(conversation.id, body, sendAt, {
      ...mentionsIn(body, picked),
      priority,
    });
    reset();
    setAlert(t('scheduledFor', { time: fullTime(sendAt) }));
    if (!(await scheduled)) takeBack();
  }

  return {
    ...props,
    ...uploads,
    draft,
    files,
    isUploading,
    failedUploads: unfinished.filter(({ failed }) => failed),
    canSend,
    canSchedule,
    priority,
    setPriority,
    alsoInChannel,
    setAlsoInChannel,
    alert,
    setAlert,
    pick: (person: MentionedPerson) => setPicked([...picked, person]),
    send,
    schedule,
    sendPoll: (poll: PollInput) => engine.send(conversation.id, '', { poll, priority }),
  };
}
