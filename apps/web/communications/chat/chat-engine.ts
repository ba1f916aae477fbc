import type {
  ChannelSummary,
  ChatAttachment,
  ChatMemberSettings,
  ChatMessage,
  ChatPerson,
  Conversation,
  MessagePriority,
  MessageSearchHit,
  SavedMessageEntry,
  ScheduledMessageEntry,
  TypingEntry,
} from '#contracts/communications/chat.ts';
import type {
  ChannelInput,
  ChatMemberSettingsInput,
  ConversationPreferencesInput,
  ConversationUpdateInput,
  MessageSearchQuery,
  ParticipantSettingsInput,
  PollInput,
} from '#contracts/communications/chat-forms.ts';
import type { LooselyVersioned } from '#contracts/fields.ts';

export type ChatSurface = 'panel' | 'dashboard' | 'world';
type ChatStatus = 'loading' | 'ready' | 'error' | 'unavailable';

export interface ChatEngineOptions {
  org: string;
  userId: string;
  /** For each new message from somebody else, as far as the member wants to hear of them. */
  onIncoming?(conversation: Conversation): void;
  surface?: ChatSurface;
  /** The office's live channel is up, and carries the chat's events. */
  liveSocket?: boolean;
  isReadOnly?: boolean;
}

export interface ChatState {
  status: ChatStatus;
  conversations: readonly Conversation[];
  unread: number;
  selectedId: string | null;
  selected: Conversation | null;
  /** Of the open conversation, oldest first. */
  messages: readonly ChatMessage[];
  /** Set while there is an older page. */
  cursor: string | null;
  /** A conversation is being opened. */
  threadLoading: boolean;
  /** Messages after this time are new; empty when all are, null when none is. */
  readMark: string | null;
  busy: boolean;
  loadingEarlier: boolean;
  error: Error | null;
  streaming: boolean;
  pendingFiles: readonly ChatAttachment[];
  /** Of the open conversation: under way, waiting their turn, or failed. */
  uploads: readonly ChatUpload[];
  typing: readonly TypingEntry[];
  threadRoot: ChatMessage | null;
  threadMessages: readonly ChatMessage[];
  people: readonly ChatPerson[] | null;
  peopleFailed: boolean;
  /** The member lacks the right to write. */
  isReadOnly: boolean;
}

export interface SendOptions {
  replyTo?: ChatMessage | null;
  mentions?: string[];
  mentionAll?: boolean;
  priority?: MessagePriority;
  poll?: PollInput;
  /** Not what the member is writing: the draft and its files stay where they are. */
  isAside?: boolean;
}

export interface ThreadReplyOptions extends Pick<SendOptions, 'mentions' | 'mentionAll'> {
  alsoInChannel?: boolean;
}

export interface VoiceDetails {
  durationMs: number;
  waveform: number[];
}

export interface ChatUpload {
  id: string;
  conversationId: string;
  file: Blob;
  name: string;
  voice?: VoiceDetails;
  failed: boolean;
}

/** Never rejects. It sets `busy`, leaves a failure in `error`, and says whether it succeeded. */
export type Run = Promise<boolean>;

/** Each keeps its identity while company and member stay the same. Lookups reject on failure. */
export interface ChatOperations {
  /** For a host's own step whose failure belongs in the chat's error line. */
  run(work: () => Promise<unknown>): Run;
  reload(): Run;
  open(id: string): Run;
  close(): void;
  /** Only while the member looks at the open conversation is it marked read. */
  setViewing(isViewing: boolean): void;
  dismissError(): void;
  notifyTyping(): void;
  loadPeople(): Promise<void>;

  /** A keystroke draws nothing but the composer: components read drafts with `useChatDraft`. */
  draftFor(id: string): string;
  setDraft(id: string, text: string): void;
  watchDrafts(onChange: () => void): () => void;

  send(conversationId: string, body: string, options?: SendOptions): Run;
  retry(message: ChatMessage): Run;
  /** Gives up a failed message. */
  discard(message: ChatMessage): void;
  schedule(conversationId: string, body: string, sendAt: string, options?: SendOptions): Run;
  /** Nothing when no conversation is open. The file stays with the one that is open now. */
  attach(file: Blob, name: string, voice?: VoiceDetails): Promise<ChatAttachment | null>;
  removePending(fileId: string): void;
  dropUpload(id: string): void;

  loadEarlier(): Promise<void>;
  /**
   * Gives the id of the message to show. For a reply that stays in its thread that is the root,
   * and the thread opens.
   */
  jumpTo(conversationId: string, messageId: string): Promise<string>;
  openThread(message: ChatMessage): void;
  closeThread(): void;
  /** Whether its replies are on the screen. */
  setThreadShown(isShown: boolean): void;
  replyInThread(body: string, options?: ThreadReplyOptions): Run;

  react(message: ChatMessage, emoji: string): Run;
  edit(message: ChatMessage, body: string): Run;
  remove(message: ChatMessage): Run;
  forward(message: ChatMessage, to: string): Run;
  pin(message: ChatMessage, on: boolean): Run;
  /** A time sets a reminder, null saves without one, false takes the message off the list. */
  save(message: ChatMessage, remindAt: string | null | false): Run;
  vote(message: ChatMessage, options: number[]): Run;
  ack(message: ChatMessage): Run;
  markUnread(message: ChatMessage): Run;

  startDirect(userId: string): Run;
  createGroup(title: string, userIds: string[]): Run;
  createChannel(input: ChannelInput): Run;
  joinChannel(id: string): Run;
  addMembers(userIds: string[]): Run;
  leave(): Run;
  setPreferences(id: string, preferences: ConversationPreferencesInput): Run;
  participantSettings(id: string, patch: ParticipantSettingsInput): Run;
  updateConversation(id: string, patch: ConversationUpdateInput): Run;
  /** Rejects, so that the form says why. */
  describeConversation(
    id: string,
    about: Pick<ConversationUpdateInput, 'topic' | 'description'>,
    seen: LooselyVersioned,
  ): Promise<unknown>;

  browseChannels(): Promise<ChannelSummary[]>;
  pins(id: string): Promise<ChatMessage[]>;
  search(query: MessageSearchQuery): Promise<MessageSearchHit[]>;
  saved(): Promise<SavedMessageEntry[]>;
  scheduled(): Promise<ScheduledMessageEntry[]>;
  cancelScheduled(id: string): Promise<unknown>;
  memberSettings(): Promise<ChatMemberSettings>;
  updateMemberSettings(patch: ChatMemberSettingsInput): Promise<unknown>;
  exportConversation(id: string): Promise<unknown>;
}

/** A new object whenever its state changes. */
export type ChatEngine = ChatState & ChatOperations;
