/*
 * Wires the public office into the service: its routes, desks and stage, the rules of sight and
 * hearing, and the events after which an office is looked at again. Most changes are not worked
 * out on the spot but ask for a settle, and requests for one room are bundled. A settle goes
 * through desk talks, then event attendance, then voices, and plans the next one itself while a
 * guest is in the room.
 */
import { PUBLIC_OFFICE_CALLS } from '#contracts/visitors/public-office-calls.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { hearingOf } from '#service/areas/voice/hearing.ts';
import { settleVoices } from '#service/areas/voice/voice-rooms.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { Area, AreaHost } from '#service/frame/area.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { forAnybody } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import { closeLeftOverConversations } from './conversation-log.ts';
import { serveDesks } from './desks/desk-routes.ts';
import { deskTalksOf } from './desks/desk-talks.ts';
import { doorAt, doorView, showOutOfClosedOffice, walkIn } from './door/door.ts';
import { attendanceOf } from './stage/attendance.ts';
import { reviewStage, stageRooms } from './stage/stage-rooms.ts';
import { serveStage } from './stage/stage-routes.ts';
import { mayTalkNearby } from './visitor-voice.ts';
import { isAgentShown, sightingOf } from './who-sees-whom.ts';

/** However many have moved meanwhile. */
export const SETTLES_AFTER_MS = 200;
/** For what only time changes: a desk's hours, a request that nobody answers, a call cut off. */
const LOOKS_AGAIN_MS = 5 * SECOND_MS;

export const publicOfficeArea: Area = {
  name: 'public-office',
  mount(host) {
    const serve = serving(host.api, PUBLIC_OFFICE_CALLS);
    serve('GET live/office/:slug', forAnybody, (c, { slug }) =>
      doorView(doorAt(c.var, slug), c.req.raw),
    );
    serve('POST live/office/:slug/enter', forAnybody, (c, { slug, input }) =>
      walkIn(doorAt(c.var, slug), input, c.req.raw),
    );

    // One function for the desk routes and the live events, so that both share one set of timers.
    const settleSoon = settlingOffices(host);
    serveDesks(host, settleSoon);
    serveStage(host);
    setRules(host);
    followOffices(host, settleSoon);
    for (const { id } of companiesIn(host).all()) {
      closeLeftOverConversations({ ...host, organizationId: id });
    }
  },
};

function companyOf(host: AreaHost, { organizationId }: { organizationId: string }) {
  return { ...host, organizationId };
}

/**
 * The hooks are set once for the whole service, so each builds its company from the room it is
 * asked about.
 */
function setRules(host: AreaHost): void {
  mediaRoomsOf(host).define(stageRooms);
  liveChannelOf(host).setSight({
    ofPerson: (viewer, seen) => sightingOf(companyOf(host, viewer.room), viewer, seen),
    ofAgent: (guest, agentId) => isAgentShown(companyOf(host, guest.room), agentId),
  });
  hearingOf(host).setVisitorRules({
    mayTalkNearby: (one, other) => mayTalkNearby(companyOf(host, one.room), one, other),
    callsIn: (room) => deskTalksOf(host).callsIn(room),
  });
}

/** Gives the way to have an office's desks and events looked at. */
function settlingOffices(host: AreaHost): (room: LiveRoom) => void {
  // Holds at most one planned settle per room.
  const due = new Map<LiveRoom, { inMs: number; cancel(): void }>();

  function settleIn(inMs: number, room: LiveRoom): void {
    const planned = due.get(room);
    // A settle planned for 200 ms is not pushed back by further requests, so constant movement
    // cannot put it off. One planned for 5 seconds gives way to a request for 200 ms.
    if (planned && planned.inMs <= inMs) return;
    planned?.cancel();
    due.set(room, { inMs, cancel: host.clock.after(inMs, () => settle(room)) });
  }

  function settle(room: LiveRoom): void {
    const company = companyOf(host, room);
    // Must come before the work: otherwise the entry of the settle now running would make
    // `settleIn` below drop the next look, and the room would stop being looked at.
    due.delete(room);
    deskTalksOf(host).settle(company, room);
    for (const eventId of attendanceOf(host).settle(company, room)) reviewStage(company, eventId);
    // Without guests the repeating ends here. The next connection or change starts it again.
    if (!room.sessions.some(({ state }) => state.actorType === 'guest')) return;
    // Follows the desk talks because the hearing rules ask for their calls.
    settleVoices(host, room);
    settleIn(LOOKS_AGAIN_MS, room);
  }

  // A timer left running would settle rooms of a service that is already gone.
  host.onDispose(() => {
    for (const { cancel } of due.values()) cancel();
  });
  return (room) => settleIn(SETTLES_AFTER_MS, room);
}

function followOffices(host: AreaHost, settleSoon: (room: LiveRoom) => void): void {
  const channel = liveChannelOf(host);
  const talks = deskTalksOf(host);
  // Several sessions share a room, and the set has it handled once.
  const roomsOf = (organizationId: string) =>
    new Set(channel.sessions(organizationId).map(({ room }) => room));

  channel.watch(({ kind, session }) => {
    // A client that connects is told again what stands, since it may have missed the first
    // telling.
    if (kind === 'connected') {
      talks.retell(session);
      attendanceOf(host).retell(session);
    }
    settleSoon(session.room);
  });

  channel.handle('office.decide', (session, { interactionId, accept }) => {
    talks.decide(session, interactionId, accept);
    settleSoon(session.room);
  });

  channel.handle('office.end', (session, { interactionId }) => {
    talks.end(session, interactionId);
    settleSoon(session.room);
  });

  host.events.on('publicOfficeChanged', (changed) => {
    const rooms = roomsOf(changed.organizationId);
    // A mute takes hold at once.
    if (rooms.size > 0) mediaRoomsOf(host).reviewAll();
    // Sight is reviewed at once, while desks and voices wait for the settle.
    for (const room of rooms) {
      room.reviewSight();
      settleSoon(room);
    }
    // Runs after the event's handler has returned, and also when no room is live, because a visit
    // can be active without a connection.
    host.clock.after(0, () => showOutOfClosedOffice(companyOf(host, changed)));
  });

  // A new layout can move desks and areas while the people in them stand still.
  host.events.on('worldPublished', ({ organizationId }) => {
    for (const room of roomsOf(organizationId)) settleSoon(room);
  });
}
