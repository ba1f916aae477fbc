/*
 * Serves records of different kinds through one set of routes: search, lists, single records with
 * their links and timeline, archiving and creation. The collection in the path picks the kind, and
 * the kind tells which right is needed. Handlers with a collection first pass through the helpers
 * at the end, which check the right to read before a record is opened or changed. Archiving and
 * creation then demand a further right of their own.
 */
import type { Hono } from 'hono';
import { RECORD_CALLS } from '#contracts/records/record-calls.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand, forEveryMember, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { timelineOf } from '#service/records/activity.ts';
import {
  findKind,
  openRecord,
  readableLinks,
  readablePage,
} from '#service/records/readable-records.ts';
import type { RecordKind } from '#service/records/record-kind.ts';
import { searchRecords } from '#service/records/record-search.ts';

/** The right that is needed depends on the kind of record. */
export function serveRecords(company: Hono<ServiceEnv>): void {
  const serve = serving(company, RECORD_CALLS);

  serve('GET company/search', forEveryMember, (c, { input }) => {
    // A query of spaces becomes empty and gives an empty page without a search.
    const query = input.q.trim();
    return pageOf(query ? searchRecords(c.var, query) : [], input);
  });

  serve('GET company/records/:collection', forEveryMember, (c, { collection, input }) => {
    const page = readablePage(c.var, openKind(c.var, collection), input);
    return { ...page, items: page.items.map((record) => ({ ...record })) };
  });

  serve('GET company/records/:collection/:id', forEveryMember, (c, address) => ({
    ...openAddressed(c.var, address).record,
  }));

  serve('GET company/records/:collection/:id/context', forEveryMember, (c, address) => {
    const { kind, record } = openAddressed(c.var, address);
    return { links: readableLinks(c.var, kind, record) };
  });

  serve('GET company/records/:collection/:id/timeline', forEveryMember, (c, address) => {
    const { record } = openAddressed(c.var, address);
    return pageOf(timelineOf(c.var, record.id), address.input);
  });

  serve('POST company/records/:collection/:id/archive', forEveryMember, (c, given) => {
    const { kind, record } = openAddressed(c.var, given);
    // A kind that names no right for archiving answers as if the address did not exist. Otherwise
    // the right is checked first, then the kind's own conditions, and the change comes last.
    if (!kind.toArchive) throw notFound();
    demand(c.var, kind.toArchive);
    kind.checkArchiving?.(c.var, record);
    // The version is the one the caller saw, not the one just read, so a change made in between is
    // noticed: version 0 for a record at version 1 ends in VERSION_CONFLICT.
    const seen = { id: record.id, version: given.input.version };
    return kind.change(c.var, seen, 'archived', { status: 'archived' });
  });

  // Registered on the router itself, so the collection and the body are read by hand here.
  // `fieldsFrom` stands between the body and the new record.
  company.post('/company/resources/:collection', forEveryMember, async (c) => {
    const kind = openKind(c.var, c.req.param('collection'));
    if (!kind.creation) throw notFound();
    demand(c.var, kind.creation.permission);
    return c.json(kind.create(c.var, kind.creation.fieldsFrom(await c.req.json())));
  });
}

/**
 * An unknown collection is not found, while a known one without the right to read is refused by
 * `demand`.
 */
function openKind(caller: MemberContext, collection: string): RecordKind {
  const kind = findKind(caller, collection);
  if (!kind) throw notFound();
  demand(caller, kind.toRead);
  return kind;
}

/**
 * The kind is opened first, so a caller without the right is refused before the id is looked up.
 */
function openAddressed(
  caller: MemberContext,
  { collection, id }: { collection: string; id: string },
) {
  const kind = openKind(caller, collection);
  return { kind, record: openRecord(caller, kind, id) };
}
