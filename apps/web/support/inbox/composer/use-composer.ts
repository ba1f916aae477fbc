/*
 * Holds the state and actions of the composer in which a member writes replies and internal notes.
 * Text, files, rich content and unconfirmed ids live in the draft of useReplyDraft, which
 * useAttachments shares, while the mode and the marks for kept text are local. A send goes from
 * send through deliver to post, clears what was sent, and may then set the status of the ticket.
 * Failures of that last step become words, since the message is already out by then.
 */
import { useRef, useState } from 'react';
import type { ConversationDetail, ReplyAddition } from '#contracts/support/conversations.ts';
import type { CannedReply } from '#contracts/support/desk-setup.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isRichContentSendable } from '#rules/support/rich-content-rules.ts';
import { newestInbound } from '#support/inbox/data/newest-inbound.ts';
import { noteOwnReply } from '#support/inbox/data/own-replies.ts';
import { useSupportAction } from '#support/live/support-actions.ts';
import { agentTypingAllowed } from '#support/model/typing-rules.ts';
import { newClientMessageId, type SupportApi, useSupportApi } from '#support/support-api.ts';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { useAgentTyping, useConversationPresence } from './composer-signals.ts';
import { afterSending, type ComposerMode, mentionsIn, withInsertion } from './reply-drafts.ts';
import { useAttachments } from './use-attachments.ts';
import { useReplyDraft } from './use-reply-draft.ts';

export type Composer = ReturnType<typeof useComposer>;

type StatusAfter = 'resolved' | 'waiting';

export function useComposer(detail: ConversationDetail, onSent: (isFinished: boolean) => void) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const { me } = useWorkspace();
  const { abilities } = detail;
  const { id, channelType } = detail.conversation;
  const action = useSupportAction();
  const keptDraft = useReplyDraft(id);
  const { draft, change } = keptDraft;
  // Opens on the note only if it alone has text; otherwise on the reply.
  const [wantedMode, setMode] = useState<ComposerMode>(
    draft.reply.trim() || !draft.note.trim() ? 'reply' : 'note',
  );
  // Derived on each render, so the wanted mode comes back if its ability does.
  const mode = abilities[wantedMode] ? wantedMode : otherMode(wantedMode);
  // Marks text that was already in the draft when the composer opened. The first edit in a mode,
  // or a send, removes its mark.
  const [kept, setKept] = useState({
    reply: draft.reply.trim() !== '',
    note: draft.note.trim() !== '',
  });
  const files = useAttachments(detail, mode, keptDraft);
  const typing = useAgentTyping(id, agentTypingAllowed(mode, channelType, abilities.replyAllowed));
  // One mutable object for the life of the composer: changes cause no render, and nothing here is
  // stored with the draft.
  const extras = useRef<{ cannedReplyId?: string; mentions: { userId: string; name: string }[] }>({
    mentions: [],
  }).current;
  useConversationPresence(id, draft.reply, abilities.reply);

  const text = draft[mode];
  // Differs from abilities.reply: without that one the mode changes, whereas without replyAllowed
  // the reply stays visible but cannot be sent.
  const isBlocked = mode === 'reply' && !abilities.replyAllowed;
  // Text is required even when files or rich content are attached. Running uploads hold the send
  // back, because post takes only the files staged by then.
  const canSend = text.trim() !== '' && !action.busy && !files.isUploading && !isBlocked;

  function edit(typed: string): void {
    change((was) => ({ ...was, [mode]: typed }));
    if (kept[mode]) setKept({ ...kept, [mode]: false });
    // Once the reply has been emptied, what is typed next no longer counts as the canned reply.
    if (mode === 'reply' && !typed.trim()) extras.cannedReplyId = undefined;
    typing(typed.trim() ? 'keystroke' : 'stop');
  }

  // Errors are cleared because they concern the mode being left. The texts need no saving, as the
  // draft holds one for each mode.
  function switchMode(next: ComposerMode): void {
    if (next === mode) return;
    typing('stop');
    action.clear();
    files.clearErrors();
    setMode(next);
  }

  function post(body: string, clientId: string, seen: ReturnType<typeof newestInbound>) {
    const message = {
      body,
      clientId,
      attachmentIds: unlessEmpty(files.staged.map((file) => file.id)),
    };
    if (mode === 'note')
      return api.note(id, { ...message, mentions: unlessEmpty(mentionsIn(body, extras.mentions)) });
    return api.reply(
      id,
      {
        ...message,
        cannedReplyId: extras.cannedReplyId,
        content: draft.content ?? undefined,
      },
      { seen },
    );
  }

  // Takes the last match in the order of the list; undefined if this member has none of that kind
  // in it.
  async function findNewestOwn() {
    const { messages } = await api.conversation(id);
    const kind = mode === 'note' ? 'note' : 'message';
    return messages.findLast((one) => one.kind === kind && one.author.userId === me.user.id);
  }

  /** Gives the words for what went otherwise than asked. */
  async function deliver(statusAfter?: StatusAfter): Promise<SupportTextKey | null> {
    // Taken once, so that the message and the status change refer to the same state of the
    // conversation.
    const shown = newestInbound(detail);
    const body = text.trim();
    const setUnconfirmed = (clientId?: string) =>
      change((was) => ({ ...was, unconfirmed: { ...was.unconfirmed, [mode]: clientId } }));
    // Present only if an earlier attempt in this mode was never confirmed. Reusing its id lets the
    // server recognise the repeat.
    const earlier = draft.unconfirmed[mode];
    const clientId = earlier ?? newClientMessageId();
    // Stored before posting, so the id survives a failed attempt and even the closing of the
    // composer.
    setUnconfirmed(clientId);
    await post(body, clientId, shown);
    // Had an earlier attempt arrived unheard, then it was kept, and what was changed since not sent.
    const stored = earlier && (await findNewestOwn());
    setUnconfirmed(undefined);
    // For a repeat, only the files that the stored message really has leave the draft; those added
    // since stay staged.
    const sent = stored ? stored.attachments : files.staged;
    files.remove(sent.map((file) => file.id));
    // For example, 'Hello' was stored but its answer got lost, and the text is now 'Hello there'.
    // The new text stays in the draft for the next send, which gets a new id, and the status is
    // left alone.
    if (stored && (stored.body !== body || sent.length < files.staged.length))
      return 'ibSentBeforeEdit';

    change((was) => afterSending(was, mode, body));
    setKept((was) => ({ ...was, [mode]: false }));
    if (mode === 'reply') extras.cannedReplyId = undefined;
    else extras.mentions = [];
    if (!statusAfter) return null;
    // Both outcomes resolve. A rejection would make the sent message look as if it had failed.
    return setStatus(api, id, statusAfter, shown).then(
      () => null,
      (failure) =>
        hasCode(failure, 'CUSTOMER_WROTE') ? 'ixWroteMeanwhile' : 'ixStatusAfterSendFailed',
    );
  }

  function send(statusAfter?: StatusAfter): void {
    if (!canSend) return;
    typing('stop');
    files.clearErrors();
    // Rich content belongs to replies; sending a note neither checks it nor sends it.
    const content = mode === 'reply' ? draft.content : null;
    const refuseContent = () => action.setError({ message: s('ibRichRefused') });
    if (content && !isRichContentSendable(content)) {
      refuseContent();
      return;
    }
    // Thrown on after the words are set, so that action.run still sees the failure.
    const explain = (failure: unknown): never => {
      if (content && hasCode(failure, 'VALIDATION_ERROR')) refuseContent();
      throw failure;
    };
    const sending = action.run(() => deliver(statusAfter).catch(explain), {
      onDone(problem) {
        if (problem) action.setError({ message: s(problem) });
        // Finished means resolved without any problem; 'waiting' and a plain send give false.
        onSent(!problem && statusAfter === 'resolved');
      },
    });
    noteOwnReply(id, sending);
  }

  return {
    mode,
    text,
    content: draft.content,
    isKept: kept[mode],
    isBlocked,
    isSending: action.busy,
    canSend,
    error: action.error,
    files,
    edit,
    switchMode,
    send,
    stopTyping: () => typing('stop'),
    setContent: (content: ReplyAddition | null) => change((was) => ({ ...was, content })),
    insertCanned(canned: CannedReply): void {
      // Passes through edit to get the same draft, mark and typing updates as typed text. The id
      // follows afterwards, because edit drops it when the text is blank.
      edit(withInsertion(text, canned.body, mode));
      if (mode === 'reply') extras.cannedReplyId = canned.id;
    },
    mention(colleague: { userId: string; name: string }): void {
      edit(withInsertion(text, `@${colleague.name} `, mode));
      // Only collected here; post matches the list against the final text through mentionsIn.
      extras.mentions.push(colleague);
    },
  };
}

/** The reply itself may have changed the ticket, so its version is read anew. */
async function setStatus(
  api: SupportApi,
  conversationId: string,
  status: StatusAfter,
  seen: ReturnType<typeof newestInbound>,
): Promise<void> {
  // Only the ticket is needed, so a single message is asked for.
  const { ticket } = await api.conversation(conversationId, { limit: 1 });
  if (!ticket) return;
  await api
    .updateTicket(ticket.id, { version: ticket.version, status }, { seen })
    .catch(async (failure: unknown) => {
      // It may be that only the answer was lost.
      const isDone = !isRefusal(failure) && (await api.ticket(ticket.id)).ticket.status === status;
      // A refusal is passed on without another look. After any other failure the ticket is read
      // again, and a status that already matches counts as success.
      if (!isDone) throw failure;
    });
}

function otherMode(mode: ComposerMode): ComposerMode {
  return mode === 'reply' ? 'note' : 'reply';
}

/**
 * Gives undefined for an empty list, so the request carries no empty arrays.
 */
function unlessEmpty(ids: string[]): string[] | undefined {
  return ids.length > 0 ? ids : undefined;
}
