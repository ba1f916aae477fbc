/*
 * Answers the calls for contact lists and their members. A handler that is given a list's id takes
 * the list through `getList` before it changes anything, so an archived list is refused there.
 * Lists and memberships are stored apart, and archiving has to change both. Lists go out through
 * `shownList` and contacts through `asMember`, which leave out what callers are not meant to get.
 */
import { randomUUID } from 'node:crypto';
import { CONTACT_LIST_CALLS } from '#contracts/mail/audience/contact-list-calls.ts';
import type { ListMember } from '#contracts/mail/audience/contact-lists.ts';
import {
  contactsOf,
  isFoundBy,
  pendingReasonOf,
  type StoredContact,
} from '#service/areas/mail/audience/contacts/contacts.ts';
import {
  allowReturn,
  joinList,
  leaveList,
  memberIdsOf,
} from '#service/areas/mail/audience/contacts/memberships.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { contactListsOf, getList, listsInUse, shownList } from './contact-lists.ts';

export function serveContactLists({ company }: AreaHost): void {
  const serve = serving(company, CONTACT_LIST_CALLS);
  const [reader, editor] = [requires('marketing.read'), requires('marketing.update')];

  serve('GET mail/lists', reader, (c, { input }) => {
    const found = listsInUse(c.var).filter((list) =>
      matchesQuery([list.name, list.description], input.q),
    );
    const page = pageOf(found, c.req.query());
    // Members are counted after paging, so for the lists on this page and not for all that were
    // found.
    return { ...page, items: page.items.map((list) => shownList(c.var, list)) };
  });

  serve('POST mail/lists', requires('marketing.create'), (c, { input }) => {
    const made = { id: randomUUID(), createdAt: timestamp(c.var.clock), version: 1 };
    // `archived` comes last, so nothing in the input can set it.
    const list = contactListsOf(c.var).save({ ...made, ...input, archived: false });
    return shownList(c.var, list);
  });

  serve('PUT mail/lists/:id', editor, (c, { id, input: { version, ...changes } }) => {
    const list = revise(getList(c.var, id), version, changes);
    return shownList(c.var, contactListsOf(c.var).save(list));
  });

  serve('POST mail/lists/:id/archive', requires('marketing.delete'), (c, { id, input }) => {
    // Nothing is stored yet. The revised list is held until `demandUnused` has let it pass, so a
    // refusal there leaves the list and its members as they were.
    const list = revise(getList(c.var, id), input.version, { archived: true });
    demandUnused(c.var, { kind: 'mail-list', id });
    // The ids are copied first, so that the call does not walk a collection from which it is
    // removing.
    leaveList(c.var, id, [...memberIdsOf(c.var, id)]);
    return { id: contactListsOf(c.var).save(list).id };
  });

  serve('GET mail/lists/:id/members', reader, (c, { id, input }) => {
    // Called for its refusal alone; the list itself is not needed.
    getList(c.var, id);
    // `reverse` works in place, so it gets a copy and leaves the original order alone.
    const newestFirst = [...memberIdsOf(c.var, id)].reverse();
    const found = newestFirst
      .map((contactId) => contactsOf(c.var).get(contactId))
      .filter(isFoundBy(input.q));
    const page = pageOf(found, c.req.query());
    return { ...page, items: page.items.map(asMember) };
  });

  serve('POST mail/lists/:id/members', editor, (c, { id, input }) => {
    const listId = getList(c.var, id).id;
    // Has to come before `joinList`, which would otherwise add the contacts without knowing that
    // their return was asked for.
    if (input.askedFor) for (const one of input.contactIds) allowReturn(c.var, listId, one);
    return joinList(c.var, listId, input.contactIds);
  });

  serve('DELETE mail/lists/:id/members', editor, (c, { id, input }) => ({
    removed: leaveList(c.var, getList(c.var, id).id, input.contactIds),
  }));
}

function asMember(contact: StoredContact): ListMember {
  const { id, email, firstName, lastName, status } = contact;
  return { id, email, firstName, lastName, status, pendingReason: pendingReasonOf(contact) };
}
