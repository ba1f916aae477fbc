/*
 * Serves a company's published offices to its members and takes in new versions of them. Reading
 * and publishing are two separate routers, so they can be mounted apart. An incoming document is
 * validated while the body is parsed; then it is compared with the places in use, and only then
 * published.
 */
import { Hono } from 'hono';
import { z } from 'zod';
import type {
  OfficeCheckAnswer,
  PublishAnswer,
  RoomRow,
  WorldRow,
} from '#contracts/office/worlds.ts';
import { describeIssues } from '#rules/office/format/world-codec.ts';
import { validateWorld } from '#rules/office/format/world-validation.ts';
import { conflict } from '#service/frame/refusals.ts';
import { takesJson } from '#service/frame/request-body.ts';
import { forEveryMember, requires, type ServiceEnv } from '#service/frame/route.ts';
import { findConflicts } from './places-in-use.ts';
import { nextVersion, publishedWorld, publishWorld, worldsOf } from './worlds.ts';

/** Room for the largest office file that the page reads, and what stands around it. */
const takesDocument = takesJson(11 * 1024 * 1024);

/** Not the bare schema, which would take gigabytes to list the faults of a huge junk document. */
const Snapshot = z.unknown().transform((value, context) => {
  // Yields the validator's document, not the raw value. On failure the issue makes the whole parse
  // fail, and z.NEVER only satisfies the types.
  const result = validateWorld(value);
  if (result.ok) return result.document;
  context.addIssue({ code: 'custom', message: describeIssues(result.issues) });
  return z.NEVER;
});
const CheckBody = z.object({ snapshot: Snapshot });
/**
 * The version is required, but leaving out confirmOfficeChanges counts as not confirmed, so
 * conflicts block by default.
 */
const PublishBody = CheckBody.extend({
  version: z.number().int(),
  confirmOfficeChanges: z.boolean().default(false),
});

export function readingRoutes() {
  const routes = new Hono<ServiceEnv>();

  routes.get('/', forEveryMember, (c) => {
    const worlds = worldsOf(c.var).all();
    return c.json(worlds.map(({ id, name, slug }): WorldRow => ({ id, name, slug })));
  });

  routes.get('/:id/rooms', forEveryMember, (c) => {
    const { rooms } = publishedWorld(c.var, c.req.param('id')).snapshot;
    return c.json(rooms.map(({ id, name, nameAr }): RoomRow => ({ id, name, nameAr })));
  });

  routes.get('/:id/snapshot', requires('world.join'), (c) =>
    c.json(publishedWorld(c.var, c.req.param('id'))),
  );

  return routes;
}

export function publishingRoutes() {
  const routes = new Hono<ServiceEnv>();

  // Dry run of publishing: it names the conflicts and changes nothing.
  routes.post('/:id/office-check', requires('world.manage'), takesDocument, async (c) => {
    const { snapshot } = CheckBody.parse(await c.req.json());
    const conflicts = findConflicts(c.var, c.req.param('id'), snapshot);
    return c.json({ conflicts } satisfies OfficeCheckAnswer);
  });

  routes.put('/:id/snapshot', requires('world.manage'), takesDocument, async (c) => {
    const { snapshot, version, confirmOfficeChanges } = PublishBody.parse(await c.req.json());
    const next = nextVersion(c.var, worldsOf(c.var).get(c.req.param('id')), version);
    // Has to run before publishWorld, because findConflicts compares the draft with what is
    // published now. A confirmed request skips the lookup, so places that arose since the check go
    // unreported.
    if (!confirmOfficeChanges && findConflicts(c.var, next.id, snapshot).length > 0) {
      throw conflict('OFFICE_CONFLICT', 'This version removes places that the office uses.');
    }
    publishWorld(c.var, next, snapshot);
    // Answers with the number of the version just published, not the one that was sent in.
    return c.json({ version: next.version } satisfies PublishAnswer);
  });

  return routes;
}
