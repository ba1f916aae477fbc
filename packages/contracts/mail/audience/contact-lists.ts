/*
 * Shapes of a contact list, with its count and version, and of a contact as its member.
 */
import type { ContactStatus, PendingReason } from './contacts.ts';

export interface ContactList {
  id: string;
  name: string;
  description: string;
  contactCount: number;
  createdAt: string;
  version: number;
}

export interface ListMember {
  id: string;
  email: string;
  firstName: string;
  lastName: string;
  status: ContactStatus;
  /** @ours */
  pendingReason?: PendingReason | undefined;
}
