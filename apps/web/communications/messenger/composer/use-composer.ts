/*
 * Keeps the message being written and sends it as a message, a thread reply, a scheduled message
 * or a poll. The text and files live in the engine; mentions, priority and the alert are local
 * state. Sending starts the engine's call, empties the composer at once and only then waits, so
 * that writing can go on. If a reply or a scheduling then answers false, what was cleared is put
 * back.
 */
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { replyDraftId } from '#communications/chat/engine/drafts.ts';
import { useChatDraft } from '#communications/chat/use-chat-draft.ts';
import { useMessageTimes, useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { TextEdit } from '#communications/messenger/rich-text/markers.ts';
import type { ChatMessage, Conversation, MessagePriority } from '#contracts/communications/chat.ts';
import type { PollInput } from '#contracts/communications/chat-forms.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import type { MentionedPerson } from '#rules/communications/rich-text/parse-inline.ts';
import { mentionsIn, pickedIn } from './mention-rules.ts';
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
  // A thread's reply has a draft of its own, apart from the conversation's.
  const draftId = thread ? replyDraftId(engine.threadRoot?.id ?? '') : conversation.id;
  const draft = useDraft(engine, draftId);
  // The draft is plain text, so the people already named in it are worked out again on the first
  // render.
  const [picked, setPicked] = useState(() => pickedIn(draft.text, conversation, t('everyone')));
  const [priority, setPriority] = useState<MessagePriority>('normal');
  const [alsoInChannel, setAlsoInChannel] = useState(false);
  const [alert, setAlert] = useState<string | null>(null);
  const uploads = useUploads(engine, setAlert);

  const body = draft.text.trim();
  // Pending files and uploads belong to the conversation's composer; a reply neither shows nor
  // waits for them.
  const files = thread ? [] : engine.pendingFiles;
  const unfinished = thread ? [] : engine.uploads;
  const isUploading = unfinished.some(({ failed }) => !failed);
  // Spaces alone are no message, but files without text are. A failed upload doesn't block, a
  // running one does.
  const canSend = (body !== '' || files.length > 0) && !isUploading;
  // Scheduling takes text only, so an attached file rules it out.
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
    // These values are the ones from the render that sent the message; reset has changed the state
    // but not them.
    draft.restore(body);
    // Keeps people picked since, whose names may stand in the newer text.
    setPicked((since) => [...picked, ...since]);
    setPriority(priority);
    setAlsoInChannel(alsoInChannel);
    setAlert(null);
  }

  async function send() {
    if (!canSend) return;
    // Narrows the picks to the body, as a picked name may have been deleted or cut since.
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
    // Shown before the answer is known; takeBack withdraws it if the scheduling fails.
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
    // The poll goes out with an empty body, so text already in the field stays there.
    sendPoll: (poll: PollInput) => engine.send(conversation.id, '', { poll, priority }),
  };
}

export type Draft = ReturnType<typeof useDraft>;

function useDraft(engine: ChatEngine, draftId: string) {
  const field = useRef<HTMLTextAreaElement>(null);
  const text = useChatDraft(engine, draftId);
  const setText = (next: string) => engine.setDraft(draftId, next);

  /** Changes the text around the field's selection, and returns the focus to it. */
  function edit(change: (value: string, start: number, end: number) => TextEdit) {
    // Without a field, as during a recording, both ends fall back to the text's length and the
    // change applies at the end.
    const { selectionStart = text.length, selectionEnd = text.length } = field.current ?? {};
    const { value, start, end } = change(text, selectionStart, selectionEnd);
    // A change that would exceed the limit is dropped whole, leaving text and selection as they
    // were.
    if (value.length > CHAT_LIMITS.body) return;
    // The field must hold the new text before the selection is set, or the range would be measured
    // against the old one.
    flushSync(() => setText(value));
    field.current?.focus();
    field.current?.setSelectionRange(start, end);
  }

  /** What could not be sent goes back in, before anything typed since. */
  function restore(unsent: string) {
    // Read from the engine, because text is from an earlier render and misses what was typed
    // during the wait. 'Agreed' given back before 'ok' makes two lines.
    const typed = engine.draftFor(draftId);
    setText(typed ? `${unsent}\n${typed}` : unsent);
  }

  return { field, text, setText, edit, restore };
}
