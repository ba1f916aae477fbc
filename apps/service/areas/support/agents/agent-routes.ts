/*
 * Serves the list of support agents, their status and their photos. Choosing a status and the
 * heartbeat both end in `markSeen`, which saves the sighting and acts on a change of availability.
 * Both ways to change a photo begin with `withoutPhoto`, which tests the caller's right and
 * removes the old bytes, and then save the record that it returns.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { SUPPORT_CALLS } from '#contracts/support/support-calls.ts';
import { MAX_SUPPORT_PICTURE_SIDE } from '#contracts/support/support-limits.ts';
import { MAX_SUPPORT_PICTURE_BYTES } from '#contracts/uploads.ts';
import { THE_SYSTEM } from '#service/areas/support/desk-records.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { handOutWaiting } from '#service/areas/support/routing/reroute.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { download } from '#service/bytes/download.ts';
import { checkPicture } from '#service/bytes/pictures.ts';
import { findMember } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { demand, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import {
  type AgentRecord,
  agentRecord,
  agentRecordsOf,
  availabilityOf,
  listAgents,
  photoUrlOf,
} from './agents.ts';

export function serveAgents(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_CALLS);
  const isAgent = requires('support.update');
  const seesAgents = requires('support.read', 'support.approve', 'support.admin');
  const setsPhotos = requires('support.update', 'support.admin');

  serve('GET support/agents', seesAgents, (c) => listAgents(c.var));

  // Without a `capacity` the spread adds nothing, so the stored one stays.
  serve('POST support/agents/me', isAgent, (c, { input: { status, capacity } }) =>
    markSeen(c.var, { chosenStatus: status, ...(capacity && { capacity }) }),
  );

  serve('POST support/agents/me/heartbeat', isAgent, (c) => markSeen(c.var, {}));

  serve(
    'PUT support/agents/:userId/photo',
    [setsPhotos, takesBase64(MAX_SUPPORT_PICTURE_BYTES)],
    (c, { userId, input }) => {
      // Tests the right to change this agent's photo before the sent content is decoded.
      const record = withoutPhoto(c.var, userId);
      const picture = decodeBase64(input.contentBase64, MAX_SUPPORT_PICTURE_BYTES);
      // The type kept with the photo comes from this check of the decoded bytes, and the download
      // below passes it on.
      const { type } = checkPicture(picture, { maxSide: MAX_SUPPORT_PICTURE_SIDE });
      const photo = { key: randomUUID(), type, content: c.var.bytes.keep(picture) };
      return { photoUrl: photoUrlOf(c.var, agentRecordsOf(c.var).save({ ...record, photo })) };
    },
  );

  serve('DELETE support/agents/:userId/photo', setsPhotos, (c, { userId }) => {
    agentRecordsOf(c.var).save(withoutPhoto(c.var, userId));
    return { photoUrl: null };
  });

  // Registered on the router itself and not through `serve`, as it answers with the picture's
  // bytes.
  company.get('/support/agents/:userId/photo', seesAgents, (c) => {
    const { photo } = agentRecord(c.var, c.req.param('userId'));
    if (!photo) throw notFound();
    return download(c, { name: 'photo', ...photo, inline: true });
  });
}

function markSeen(agent: MemberContext, choice: Partial<AgentRecord>) {
  const before = agentRecord(agent, agent.account.id);
  const record = agentRecordsOf(agent).save({
    ...before,
    ...choice,
    lastSeenAt: timestamp(agent.clock),
  });
  const availability = availabilityOf(agent, record);
  // Compares the derived status of the old and the new record, so a heartbeat that makes no
  // difference announces nothing.
  if (availability.status !== availabilityOf(agent, before).status) {
    announceChange(agent, { conversationId: null, reason: 'status' });
    // Work is handed out only on the change to online, not on each later heartbeat, and with the
    // system as its author.
    if (availability.status === 'online')
      handOutWaiting({ ...agent, author: THE_SYSTEM }, agent.account.id);
  }
  return availability;
}

/** Only an administrator touches somebody else's. */
function withoutPhoto(caller: MemberContext, userId: string): AgentRecord {
  if (userId !== caller.account.id) demand(caller, 'support.admin');
  // Comes after the test of the right, so a caller without it is refused before learning whether
  // the member exists.
  if (!findMember(caller, userId)) throw notFound();
  const record = agentRecord(caller, userId);
  // The stored record still names these bytes until the caller saves the returned one, so that
  // save must follow.
  if (record.photo) caller.bytes.remove(record.photo.content);
  return { ...record, photo: null };
}
