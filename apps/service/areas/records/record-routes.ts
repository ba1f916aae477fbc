import { Hono } from 'hono';
import { z } from 'zod';
import type { MemberContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand, forEveryMember, type ServiceEnv } from '#service/frame/route.ts';
import { timelineOf } from '#service/records/activity.ts';
import {
  findKind,
  openRecord,
  readableLinks,
  readableRecords,
  searchRecords,
} from '#service/records/readable-records.ts';
import type { RecordKind } from '#service/records/record-kind.ts';

const ArchiveBody = z.object({ version: z.number().int() });

export function recordRoutes() {
  // The right that is needed depends on the kind of record.
  const routes = new Hono<ServiceEnv>();

  routes.get('/search', forEveryMember, (c) => {
    const query = c.req.query('q')?.trim();
    return c.json(pageOf(query ? searchRecords(c.var, query) : [], c.req.query()));
  });

  routes.get('/records/:collection', forEveryMember, (c) => {
    const kind = openKind(c.var, c.req.param('collection'));
    return c.json(pageOf(readableRecords(c.var, kind, c.req.query('q') ?? ''), c.req.query()));
  });

  routes.get('/records/:collection/:id', forEveryMember, (c) =>
    c.json(openAddressed(c.var, c.req.param()).record),
  );

  routes.get('/records/:collection/:id/context', forEveryMember, (c) => {
    const { kind, record } = openAddressed(c.var, c.req.param());
    return c.json({ links: readableLinks(c.var, kind, record) });
  });

  routes.get('/records/:collection/:id/timeline', forEveryMember, (c) => {
    const { record } = openAddressed(c.var, c.req.param());
    return c.json(pageOf(timelineOf(c.var, record.id), c.req.query()));
  });

  routes.post('/records/:collection/:id/archive', forEveryMember, async (c) => {
    const { kind, record } = openAddressed(c.var, c.req.param());
    if (!kind.toArchive) throw notFound();
    demand(c.var, kind.toArchive);
    const { version } = ArchiveBody.parse(await c.req.json());
    const seen = { id: record.id, version };
    return c.json(kind.change(c.var, seen, 'archived', { status: 'archived' }));
  });

  routes.post('/resources/:collection', forEveryMember, async (c) => {
    const kind = openKind(c.var, c.req.param('collection'));
    if (!kind.creation) throw notFound();
    demand(c.var, kind.creation.permission);
    return c.json(kind.create(c.var, kind.creation.fieldsFrom(await c.req.json())));
  });

  return routes;
}

function openKind(caller: MemberContext, collection: string): RecordKind {
  const kind = findKind(caller, collection);
  if (!kind) throw notFound();
  demand(caller, kind.toRead);
  return kind;
}

function openAddressed(
  caller: MemberContext,
  { collection, id }: { collection: string; id: string },
) {
  const kind = openKind(caller, collection);
  return { kind, record: openRecord(caller, kind, id) };
}
