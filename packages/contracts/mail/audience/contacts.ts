import type { Language } from '#contracts/language.ts';

export const CONTACT_STATUSES = [
  'subscribed',
  'pending',
  'unsubscribed',
  'bounced',
  'complained',
] as const;
export type ContactStatus = (typeof CONTACT_STATUSES)[number];

/** What a member can say of a contact; the other statuses come from the mail itself. */
export const CHOSEN_STATUSES = [
  'subscribed',
  'pending',
  'unsubscribed',
] as const satisfies readonly ContactStatus[];

/** Three things that "pending" alone does not tell apart. */
export type PendingReason = 'NEVER_ASKED' | 'NOT_CONFIRMED' | 'SAID_NO';

export type AttributeValue = string | number | boolean | null;

/** What the contact agreed to, and how that is known. Each may be empty. */
interface ContactConsent {
  status: string;
  source: string;
  at: string;
  reference: string;
  /** @ours Of somebody who left and came back: the day of their first consent. */
  firstAt?: string | undefined;
  /** @ours What they were heard to say themselves: nothing of who was never asked. */
  said?: 'yes' | 'no' | 'unconfirmed' | undefined;
  /** @ours It stood in an imported list: the next list replaces it, their own word does for good. */
  isFromFile?: boolean | undefined;
}

/** Whether marketing mail reaches a contact now, and if not, why. */
interface ContactReach {
  /** A reason of the suppression list in capitals, or another code. */
  hindrance: string | null;
  /** Of the entry on the suppression list: since when, and what led to it. */
  since?: string | undefined;
  source?: string | undefined;
  /** Lists that their reader has left. */
  leftLists: { id: string; name: string }[];
}

export interface Contact {
  id: string;
  /** As it was written. Two contacts never share one, whatever the case. */
  email: string;
  firstName: string;
  lastName: string;
  company: string;
  phone?: string | undefined;
  locale?: Language | undefined;
  timezone?: string | undefined;
  tags: string[];
  status: ContactStatus;
  /** @ours */
  pendingReason?: PendingReason | undefined;
  source: string;
  consent: ContactConsent;
  /** By the key of a custom attribute. */
  attributes: Record<string, AttributeValue>;
  lists?: { id: string; name: string }[];
  /** @ours */
  reach?: ContactReach | undefined;
  createdAt: string;
  updatedAt: string;
  /** Opened, clicked, signed up; empty until something was heard of them. */
  lastActivityAt: string;
  version: number;
}

export const CONTACT_SORTS = ['created_desc', 'created_asc', 'email_asc', 'activity_desc'] as const;
export type ContactSort = (typeof CONTACT_SORTS)[number];

export const BULK_ACTIONS = [
  'add_to_list',
  'remove_from_list',
  'add_tag',
  'remove_tag',
  'unsubscribe',
  'archive',
] as const;
export type BulkAction = (typeof BULK_ACTIONS)[number];

export const ATTRIBUTE_KEY_PATTERN = '[a-z][a-z0-9_]{0,59}';

export const ATTRIBUTE_TYPES = ['text', 'number', 'boolean', 'date'] as const;
export type ContactAttributeType = (typeof ATTRIBUTE_TYPES)[number];

export interface ContactAttribute {
  id: string;
  key: string;
  name: string;
  type: ContactAttributeType;
}

const SUPPRESSION_REASONS = [
  'manual',
  'policy',
  'hard_bounce',
  'complaint',
  'unsubscribe',
] as const;
export type SuppressionReason = (typeof SUPPRESSION_REASONS)[number];

/** These addresses are closed for good, to every kind of mail. */
export const LASTING_REASONS: ReadonlySet<string> = new Set<SuppressionReason>([
  'hard_bounce',
  'complaint',
]);

export interface Suppression {
  id: string;
  email: string;
  reason: SuppressionReason;
  source?: string | undefined;
  note?: string | undefined;
  /** @ours An imported list says that they had left. */
  isFromFile?: boolean | undefined;
  createdAt: string;
}
