/*
 * Maps what the interface can ask for onto the engine's parts, in one table for writing and one
 * for messages that exist already. Most steps that reach the service go through `session.run`,
 * while draft and file calls go straight to their part. The service's answer is then written back
 * into the timeline, the thread or the list, so that the view follows without a reload.
 */
import type { ChatOperations } from '#communications/chat/chat-engine.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { quietly } from './chat-session.ts';
import type { Conversations } from './conversations.ts';
import { messageInput } from './message-input.ts';

export function writingOperations(chat: Conversations) {
  const { session, drafts, files, outbox, thread, timeline } = chat;
  const { api } = session;
  return {
    draftFor: (id) => drafts.textOf(id),
    setDraft: (id, text) => drafts.set(id, text),
    watchDrafts: (onChange) => drafts.watch(onChange),
    notifyTyping: () => chat.typing.signal(),
    attach: (file, name, voice) => files.attach(file, name, voice),
    removePending: (fileId) => files.remove(fileId),
    dropUpload: (id) => files.dropUpload(id),

    send(conversationId, body, options = {}) {
      // An aside is not what the composer holds, so the draft, the read mark and the waiting files
      // stay as they are.
      if (options.isAside) return session.run(() => outbox.send(conversationId, body, options, []));
      drafts.clear(conversationId);
      session.set({ readMark: null });
      // Draft and files are taken before the sending starts, so a second press finds neither.
      // `take` works on the open conversation, so a message to another one must go without files.
      const attachments = session.isOpen(conversationId) ? files.take() : [];
      return session.run(() => outbox.send(conversationId, body, options, attachments));
    },

    retry: (message) => session.run(() => outbox.retry(message)),
    discard: (message) => outbox.discard(message),

    schedule: (conversationId, body, sendAt, { mentions, priority } = {}) =>
      session.run(async () => {
        // Kept for comparison, as the member can go on typing during the request. If "See you" has
        // become "See you there" by the time it returns, the draft stays; if unchanged, it is
        // cleared.
        const draft = drafts.textOf(conversationId);
        await withRetryKey(`scheduled/${conversationId}`, `${sendAt} ${body}`, (clientId) => {
          const message = messageInput(clientId, body, { mentions, priority });
          return api.schedule(conversationId, { sendAt, message });
        });
        const isTypingOn = drafts.textOf(conversationId) !== draft;
        if (!isTypingOn) drafts.clear(conversationId);
      }),

    async replyInThread(body, options = {}) {
      const root = session.state.threadRoot;
      // Without an open thread there is nothing to reply to, and nothing is sent.
      if (!root) return false;
      return session.run(async () => {
        const reply = await thread.reply(root, body, options);
        // The thread has its own list, so a reply meant for the conversation too must be added to
        // the timeline separately.
        if (options.alsoInChannel) timeline.merge(reply.conversationId, [reply]);
      });
    },
  } satisfies Partial<ChatOperations>;
}

export function messageOperations(chat: Conversations) {
  const { session, list, thread, timeline } = chat;
  const { api } = session;

  const change = (
    message: ChatMessage,
    ask: (id: string, messageId: string) => Promise<ChatMessage>,
  ) =>
    session.run(async () => {
      const changed = await ask(message.conversationId, message.id);
      // The same message can stand in the timeline and in the open thread, so both get the new
      // version.
      timeline.update(changed);
      thread.update(changed);
    });

  return {
    edit: (message, body) => change(message, (...ids) => api.edit(...ids, { body })),
    remove: (message) => change(message, api.remove),
    pin: (message, on) => change(message, on ? api.pin : api.unpin),
    vote: (message, options) => change(message, (...ids) => api.vote(...ids, { options })),
    ack: (message) => change(message, api.ack),

    save: (message, remindAt) =>
      change(message, remindAt === false ? api.unsave : (...ids) => api.save(...ids, { remindAt })),

    react(message, emoji) {
      // The same emoji a second time takes one's own reaction back; those of others do not count
      // here.
      const isGiven = message.reactions.some((given) => given.emoji === emoji && given.mine);
      return change(message, (...ids) => (isGiven ? api.unreact : api.react)(...ids, { emoji }));
    },

    forward: ({ conversationId, id }, to) =>
      session.run(async () => {
        // Merged under the target conversation, not the one it came from. The list is loaded
        // afterwards, and quietly, since the forwarding itself has succeeded.
        timeline.merge(to, [await api.forward(conversationId, id, { to })]);
        await quietly(list.load());
      }),

    markUnread: (message) =>
      session.run(() => chat.readMarks.markUnread(message, () => chat.close())),
  } satisfies Partial<ChatOperations>;
}
