/*
 * Holds the words and shapes in which folders, threads, messages and drafts are exchanged.
 * Constant lists are the source of the types derived from them, and the request schemas build
 * their checks on some of the same lists, so a new action or view changes both. A thread is listed
 * in short form, opened with its messages, and each message's body is a separate shape. A draft
 * leads to an OutboundMessage once it is sent.
 */
import type { Open } from '#contracts/open-set.ts';
import type { Mailbox } from './mailboxes.ts';

const FOLDER_SPECIAL_USES = [
  'inbox',
  'sent',
  'drafts',
  'trash',
  'spam',
  'archive',
  'all',
  'starred',
  'important',
  'custom',
] as const;
export type FolderSpecialUse = (typeof FOLDER_SPECIAL_USES)[number];

/** In the order of the navigation. */
export const SYSTEM_VIEWS = [
  'inbox',
  'starred',
  'sent',
  'drafts',
  'archive',
  'spam',
  'trash',
  'all',
] as const;
export type SystemView = (typeof SYSTEM_VIEWS)[number];

/**
 * Of these, "move" is the one for which MailActionRequest demands a folderId.
 */
export const MAIL_ACTIONS = [
  'read',
  'unread',
  'star',
  'unstar',
  'archive',
  'trash',
  'restore',
  'spam',
  'not_spam',
  'move',
] as const;
export type MailAction = (typeof MAIL_ACTIONS)[number];

export const DRAFT_KINDS = ['new', 'reply', 'reply_all', 'forward'] as const;
export type DraftKind = (typeof DRAFT_KINDS)[number];

/** In any other state an outbound message is still under way. */
export const TERMINAL_OUTBOUND_STATES = ['sent', 'failed', 'unknown', 'discarded'] as const;

export interface MailFolder {
  id: string;
  name: string;
  kind: 'folder' | 'label';
  /**
   * Wider than what FolderRole accepts: "all", "starred" and "important" can be read here but not
   * assigned.
   */
  specialUse: FolderSpecialUse;
  unreadCount: number;
  selectable: boolean;
  parentId: string | null;
}

export interface MailAddress {
  address: string;
  /** May be empty. */
  name: string;
}

export interface MailThread {
  id: string;
  subject: string;
  snippet: string;
  participants: MailAddress[];
  messageCount: number;
  unreadCount: number;
  starred: boolean;
  hasAttachments: boolean;
  lastMessageAt: string | null;
}

export interface MailThreadPage {
  items: MailThread[];
  /**
   * A string goes back as the cursor of ThreadListQuery; null leaves nothing to continue with.
   */
  nextCursor: string | null;
}

export interface MailMessage {
  id: string;
  from: MailAddress;
  to: MailAddress[];
  cc: MailAddress[];
  bcc: MailAddress[];
  replyTo: MailAddress[];
  /** Sent from this mailbox. */
  outgoing: boolean;
  subject: string;
  snippet: string;
  sentAt: string | null;
  /**
   * Unlike sentAt it is never null, so it can be relied on for sorting.
   */
  receivedAt: string;
  unread: boolean;
  hasAttachments: boolean;
  folderIds: string[];
}

export interface MailThreadDetail {
  thread: MailThread;
  /** Oldest first. */
  messages: MailMessage[];
  mailbox: Mailbox;
}

export interface MailAttachment {
  id: string;
  filename: string;
  sizeBytes: number;
  /** A picture inside the body. */
  inline: boolean;
}

export interface MessageBody {
  /** Null for a text-only message. */
  html: string | null;
  /**
   * Present even where html is null, so there is text to fall back on.
   */
  text: string;
  direction: 'ltr' | 'rtl' | 'auto';
  blockedImages: number;
  trustedSender: boolean;
  attachments: MailAttachment[];
}

/** A file uploaded to the draft, or one of the forwarded message. */
export type DraftAttachmentRef = { uploadId: string } | { messageId: string; attachmentId: string };

export interface MailDraft {
  id: string;
  /**
   * Goes back with the next save, and discarding requires it.
   */
  version: number;
  kind: DraftKind;
  sourceMessageId: string | null;
  to: MailAddress[];
  cc: MailAddress[];
  bcc: MailAddress[];
  subject: string;
  bodyHtml: string;
  attachments: DraftAttachmentRef[];
}

export interface OutboundMessage {
  id: string;
  /**
   * Waiting for "sent" alone could go on forever, since the other terminal states end the sending
   * too.
   */
  state: Open<(typeof TERMINAL_OUTBOUND_STATES)[number]>;
  lastErrorCode: string | null;
}

/**
 * Carries its mailboxId because the search across mailboxes has none in its path.
 */
export interface MailSearchHit {
  mailboxId: string;
  threadId: string;
  subject: string | null;
  from: string;
}
