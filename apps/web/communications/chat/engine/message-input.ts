/*
 * Turns what the composer holds into the body of a send request, for messages sent now, in a
 * thread or later.
 */
import type { SendOptions } from '#communications/chat/chat-engine.ts';
import type { ChatAttachment } from '#contracts/communications/chat.ts';
import type { ChatMessageInput } from '#contracts/communications/chat-forms.ts';

/** What has its usual value is left out. */
export function messageInput(
  clientId: string,
  body: string,
  { replyTo, mentions, mentionAll, priority, poll }: SendOptions,
  files: readonly ChatAttachment[] = [],
): ChatMessageInput {
  return {
    body,
    clientId,
    attachments: files.length > 0 ? files.map(attachmentInput) : undefined,
    replyToId: replyTo?.id,
    mentions: mentions?.length ? mentions : undefined,
    mentionAll: mentionAll || undefined,
    priority: priority === 'normal' ? undefined : priority,
    poll,
  };
}

function attachmentInput({ fileId, voice, durationMs, waveform }: ChatAttachment) {
  // An ordinary file goes by its id alone. A voice message without measurements gets a duration of
  // 0 and an empty waveform, so both fields are present.
  if (!voice) return { fileId };
  return { fileId, voice, durationMs: durationMs ?? 0, waveform: waveform ?? [] };
}
