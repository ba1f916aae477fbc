/*
 * Answers the HTTP calls with which a company lists, previews, makes, changes and archives its
 * contact segments. Each route names the right it asks for and leaves the rule work to
 * segments.ts, which runs a definition over the active contacts. A segment that is made or changed
 * passes through counted() before save(), so its stored count belongs to the definition stored
 * with it; archiving takes no new count. Whole segments leave through shown(), which takes off the
 * archived mark.
 */
import { randomUUID } from 'node:crypto';
import { SEGMENT_CALLS } from '#contracts/mail/audience/segment-calls.ts';
import type { Segment, SegmentFields } from '#contracts/mail/audience/segments.ts';
import { attributesOf } from '#service/areas/mail/audience/contacts/attributes.ts';
import { shownContact } from '#service/areas/mail/audience/contacts/contact-views.ts';
import { activeContacts, pendingReasonOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { listsInUse } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { audienceFields } from './segment-fields.ts';
import {
  contactsMatching,
  counted,
  getSegment,
  type StoredSegment,
  segmentsInUse,
  segmentsOf,
} from './segments.ts';

const SAMPLE_SIZE = 10;

export function serveSegments({ company }: AreaHost): void {
  const serve = serving(company, SEGMENT_CALLS);
  const reader = requires('marketing.read');

  serve('GET mail/segments', reader, (c, { input }) => {
    // The search runs before the page is cut, so a page is filled from matches alone.
    const found = segmentsInUse(c.var).filter(({ name, description }) =>
      matchesQuery([name, description], input.q),
    );
    const page = pageOf(found, c.req.query());
    // Read once for all: they may be many.
    const contacts = activeContacts(c.var);
    // Only the segments on this page are counted, and these fresh counts are shown without being
    // saved.
    const items = page.items.map((segment) => shown(counted(c.var, segment, contacts)));
    return { ...page, items };
  });

  serve('GET mail/segments/fields', reader, (c) => fieldsOf(c.var));

  serve('POST mail/segments/preview', reader, (c, { input }) => {
    // The definition comes from the request, so rules can be tried before any segment is stored.
    // All matches are found, as the count needs them, though ten at most are sent along.
    const found = contactsMatching(c.var, input.definition);
    const sample = found.slice(0, SAMPLE_SIZE);
    return {
      count: found.length,
      sample: sample.map((contact) => {
        const { id, email, status } = contact;
        return { id, email, status, pendingReason: pendingReasonOf(contact) };
      }),
    };
  });

  serve('POST mail/segments', requires('marketing.create'), (c, { input }) => {
    const made = { id: randomUUID(), createdAt: timestamp(c.var.clock), version: 1 };
    // The nulls only complete the record's shape: counted() replaces both before it is saved.
    const uncounted = { ...made, ...input, cachedCount: null, cachedAt: null, archived: false };
    return shown(segmentsOf(c.var).save(counted(c.var, uncounted)));
  });

  const update = requires('marketing.update');
  serve('PUT mail/segments/:id', update, (c, { id, input: { version, ...changes } }) => {
    // Counting follows revise(), so that the new definition is counted and not the one it
    // replaces.
    const segment = revise(getSegment(c.var, id), version, changes);
    return shown(segmentsOf(c.var).save(counted(c.var, segment)));
  });

  serve('POST mail/segments/:id/archive', requires('marketing.delete'), (c, { id, input }) => {
    const segment = revise(getSegment(c.var, id), input.version, { archived: true });
    // Throws while another record relies on the segment, and so must come before save().
    demandUnused(c.var, { kind: 'mail-segment', id });
    return { id: segmentsOf(c.var).save(segment).id };
  });

  serve('GET mail/segments/:id/contacts', reader, (c, { id }) => {
    const found = contactsMatching(c.var, getSegment(c.var, id).definition);
    const page = pageOf(found, c.req.query());
    return { ...page, items: page.items.map(shownContact) };
  });
}

/** Only what was sent can have been opened. */
function fieldsOf(company: CompanyContext): SegmentFields {
  // Archived campaigns are left out as well, so none of them is offered for a new rule.
  const sent = campaignsOf(company).where({ archived: false, status: 'sent' });
  // Each field loses its read member here and the rest is sent. The campaigns are turned round in
  // the new array that map() made, which leaves the result of the query untouched.
  return {
    fields: audienceFields(attributesOf(company).all()).map(({ read: _, ...field }) => field),
    lists: listsInUse(company).map(({ id, name }) => ({ id, name })),
    campaigns: sent.map(({ id, name }) => ({ id, name })).reverse(),
  };
}

function shown({ archived: _, ...segment }: StoredSegment): Segment {
  return segment;
}
