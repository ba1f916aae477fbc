/*
 * Describes a mailbox together with its state, its members and what the viewer may do with it.
 * Personal and company mailboxes share one shape, which the company list narrows. Providers and
 * roles are constant lists because the request schemas check against them, whereas the status
 * exists as a type only.
 */
import type { LooselyVersioned } from '#contracts/fields.ts';

export const MAILBOX_PROVIDERS = ['google', 'microsoft', 'imap'] as const;
export type MailboxProvider = (typeof MAILBOX_PROVIDERS)[number];

export const MAILBOX_ROLES = ['viewer', 'member', 'manager'] as const;
export type MailboxRole = (typeof MAILBOX_ROLES)[number];

export type MailboxStatus =
  | 'pending'
  | 'connecting'
  | 'active'
  | 'auth_required'
  | 'sync_error'
  | 'disconnected'
  | 'archived';

export interface MailboxAccess {
  read: boolean;
  send: boolean;
  organize: boolean;
  manage: boolean;
  /** The viewer is no member of it, and is let in as an administrator. */
  administrative: boolean;
}

export interface MailboxMember {
  userId: string;
  role: MailboxRole;
  notify: boolean;
}

/** A mailbox as the viewer sees it. */
export interface Mailbox extends LooselyVersioned {
  id: string;
  address: string;
  /** May be empty. */
  displayName: string;
  provider: MailboxProvider;
  ownership: 'personal' | 'organization';
  status: MailboxStatus;
  /**
   * Connection and sync each keep their own error code, so one can fail while the other reports
   * none.
   */
  connection: { state: string; lastErrorCode: string | null };
  sync: { phase: string; lastSuccessAt: string | null; lastErrorCode: string | null };
  /**
   * May be missing as well as null, and a reader has to handle both.
   */
  lastSyncedAt?: string | null;
  unreadCount: number;
  access: MailboxAccess;
  signatureHtml: string;
  signatureEnabled: boolean;
  notify: boolean;
  /**
   * Optional here, but required in CompanyMailbox.
   */
  members?: (MailboxMember & { name: string; email: string })[];
  /** Who was asked to connect it. */
  connectUser?: { userId: string; name: string } | null;
  connectRequestedFromYou?: boolean;
}

export interface ProviderAvailability {
  provider: MailboxProvider;
  available: boolean;
  /**
   * Missing or null when no reason is given, even if the provider is unavailable.
   */
  reason?: string | null;
}

export interface MailboxList {
  mailboxes: Mailbox[];
  providers: ProviderAvailability[];
  limits: { personal: { used: number; max: number } };
}

/**
 * NonNullable takes undefined out of the type, so code that lists company mailboxes can go through
 * the members without a check.
 */
export interface CompanyMailbox extends Mailbox {
  members: NonNullable<Mailbox['members']>;
  lastErrorCode: string | null;
}

export interface CompanyMailboxList {
  items: CompanyMailbox[];
  providers: ProviderAvailability[];
  limits: { company: { used: number; max: number } };
}
