import { isLocal } from '#communications/chat/message-list.ts';
import type { ChatChange, Conversation } from '#contracts/communications/chat.ts';
import { tellFrame } from '#core/session/interruption.ts';
import { type ChatSession, isChatRefused, quietly } from './chat-session.ts';
import { ConversationList } from './conversation-list.ts';
import { Drafts, replyDraftId } from './drafts.ts';
import { Outbox } from './outbox.ts';
import { PendingFiles } from './pending-files.ts';
import { ReadMarks } from './read-marks.ts';
import { ReplyThread } from './reply-thread.ts';
import { Timeline } from './timeline.ts';
import { Typing } from './typing.ts';

/** The parts of an engine, and the steps in which several of them move together. */
export class Conversations {
  readonly session: ChatSession;
  readonly list: ConversationList;
  readonly timeline: Timeline;
  readonly outbox: Outbox;
  readonly thread: ReplyThread;
  readonly files: PendingFiles;
  readonly drafts: Drafts;
  readonly typing: Typing;
  readonly readMarks: ReadMarks;

  constructor(session: ChatSession, onIncoming: (conversation: Conversation) => void) {
    this.session = session;
    const hear = (conversation: Conversation) => {
      this.typing.noteArrived(conversation);
      onIncoming(conversation);
    };
    this.drafts = new Drafts(session);
    this.list = new ConversationList(
      session,
      hear,
      (id, body) => this.drafts.noteSent(id, body),
      (id) => this.#isWrittenTo(id),
    );
    this.timeline = new Timeline(session);
    this.outbox = new Outbox(session, this.list, this.timeline);
    this.thread = new ReplyThread(session);
    this.files = new PendingFiles(session);
    this.typing = new Typing(session);
    this.readMarks = new ReadMarks(session, this.list);
  }

  async open(id: string): Promise<void> {
    const known = this.list.find(id);
    if (!this.session.isOpen(id)) this.close();
    this.thread.close();
    this.session.set({ readMark: known?.unreadCount ? (known.lastReadAt ?? '') : null });
    const opened = this.timeline.open(id);
    this.outbox.restore(id);
    this.files.show();
    await opened;
    if (this.session.isOpen(id)) this.readMarks.markRead();
  }

  close(): void {
    this.thread.close();
    this.timeline.close();
    this.typing.clear();
    this.session.set({ selectedId: null });
    this.files.show();
  }

  /** Without a change to go by, all that is shown is loaded again: events may have been missed. */
  async refresh(change?: ChatChange): Promise<void> {
    const id = change?.conversationId ?? this.session.state.selectedId ?? '';
    const listLoad = quietly(change ? this.list.follow(change) : this.list.load());
    if (!this.session.isOpen(id)) return listLoad;
    const openLoads = Promise.all([
      this.timeline.refresh(change?.messageId),
      this.thread.refresh(),
    ]).catch(async (failure) => {
      await listLoad;
      this.#closeIfGone(id, failure);
      throw failure;
    });
    await quietly(
      Promise.all([listLoad, openLoads]).then(() => {
        const hasNews = this.session.isOpen(id) && this.list.find(id)?.unreadCount;
        if (hasNews && document.hasFocus()) this.readMarks.markRead();
      }),
    );
  }

  /** Archived for everyone, or left on another device. One's own step closes it without a word. */
  #closeIfGone(id: string, failure: unknown): void {
    const { session, list } = this;
    if (session.state.busy || !session.isOpen(id)) return;
    // Still listed, as the list was refused too: it is the right to chat that was withdrawn.
    if (list.find(id)) {
      if (isChatRefused(failure)) tellFrame(failure);
      else if (list.goneId === id) session.fail(failure);
      return;
    }
    this.close();
    session.fail(failure);
  }
  /** The open one. What could not be sent still waits there, too. */
  #isWrittenTo(id: string): boolean {
    const { messages, pendingFiles, threadRoot } = this.session.state;
    const replies = threadRoot ? this.drafts.textOf(replyDraftId(threadRoot.id)) : '';
    const text = this.drafts.textOf(id) + replies;
    return text.trim() !== '' || pendingFiles.length > 0 || messages.some(isLocal);
  }
}
