/*
 * Describes the calls that find, create, change and archive contact lists, and those that read,
 * add and remove their members. One schema for a searched page serves both lists and members. A
 * change sends the same body as a creation, together with the fields of `Versioned`.
 */
import { z } from 'zod';
import { takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { LIST_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { visibleName } from '#contracts/names.ts';
import type { ContactList, ListMember } from './contact-lists.ts';

const SearchedPage = z.object({
  q: z.string().trim().max(200).default(''),
  limit: z.string().optional(),
  cursor: z.string().optional(),
});

const ListBody = z.object({
  name: visibleName({ max: LIST_LENGTHS.name }),
  description: z.string().trim().max(LIST_LENGTHS.description),
});
/**
 * At most 10,000 contacts fit in one call, so 25,000 take three. An empty array passes.
 */
const Contacts = z.object({ contactIds: z.array(z.string()).max(10_000) });

/**
 * A separate shape, so that `askedFor` belongs to joining only and not to removal.
 */
const Joining = Contacts.extend({
  /** They asked for it themselves, so it also brings back who had left the list. */
  askedFor: z.boolean().optional().meta({ ours: true }),
});

interface Joined {
  added: number;
  /** @ours */
  left?: number;
}

export const CONTACT_LIST_CALLS = {
  'GET mail/lists': takes(SearchedPage).gives<MailList<ContactList>>(),
  'POST mail/lists': takes(ListBody).gives<Unread>(),
  'PUT mail/lists/:id': takes(ListBody.extend(Versioned.shape)).gives<Unread>(),
  'POST mail/lists/:id/archive': takes(Versioned).gives<Unread>(),
  'GET mail/lists/:id/members': takes(SearchedPage).gives<MailList<ListMember>>(),
  'POST mail/lists/:id/members': takes(Joining).gives<Joined>(),
  'DELETE mail/lists/:id/members': takes(Contacts).gives<Unread>(),
};

export type ContactListCalls = typeof CONTACT_LIST_CALLS;
