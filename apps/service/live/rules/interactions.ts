/*
 * Carries out what a page asks of the objects around somebody: seats, doors, screens and portals.
 * One table maps the action to its handler, which either does its work or throws a LiveRefusal, so
 * that an acceptance goes out only once the handler has returned. Seats, screens and portals must
 * be visible entities on the same floor that offer the wanted use, while doors are looked up in
 * the layout's walls.
 */
import type { ClientPayloads, InteractionAction, SharedObject } from '#contracts/office/live.ts';
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import type { Interaction, WorldEntity } from '#rules/office/world-document.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { place, poseAtSpawn, REACH_SLACK_M } from './free-spots.ts';
import { findEntryRefusal } from './room-access.ts';
import { sitDown, standUp } from './sitting-down.ts';

/**
 * With the slack that isWithin adds, an object 3.8 m away can still be used, and a door up to 3.3
 * m away.
 */
const OBJECT_REACH_M = 2.8;
const DOOR_REACH_M = 2.3;

const ACTIONS: Record<InteractionAction, (session: LiveSession, id: string) => void> = {
  'player.sit': (session, id) => sitDown(session, entityFor(session, id, 'sit')),
  'player.stand': standUp,
  'door.open': (session, entityId) => setDoor(session, { entityId, state: 'open' }),
  'door.close': (session, entityId) => setDoor(session, { entityId, state: 'closed' }),
  // The page opens the screen itself, once it hears that it may.
  'screen.activate': (session, id) => demandUse(session, entityFor(session, id, 'screen')),
  'portal.use': (session, id) => passPortal(session, entityFor(session, id, 'portal')),
};

export function interact(
  session: LiveSession,
  { action, entityId }: ClientPayloads['interaction.request'],
): void {
  // Whoever loses the right while seated must still be able to get up.
  if (action !== 'player.stand' && !session.may('world.interact')) {
    throw new LiveRefusal('WORLD_ACCESS_DENIED');
  }
  ACTIONS[action](session, entityId ?? '');
  // The state is read only now, because sitting, standing and portals move the player first.
  session.send('interaction.accepted', { player: session.state, action, entityId });
}

function entityFor({ room, state }: LiveSession, id: string, use: Interaction): WorldEntity {
  const entity = room.layout.findEntity(id);
  // An unknown id gives undefined, which equals no floor, so it is refused here and the entity is
  // certain to exist afterwards.
  if (entity?.floorId !== state.floorId || !entity.interactions.includes(use)) {
    throw new LiveRefusal('OUT_OF_REACH');
  }
  return entity;
}

function demandUse(session: LiveSession, entity: WorldEntity): void {
  if (!isWithin(session, entity.transform.position, OBJECT_REACH_M)) {
    throw new LiveRefusal('OUT_OF_REACH');
  }
  if (!session.satisfies(entity.permissions)) throw new LiveRefusal('WORLD_ACCESS_DENIED');
}

/** A door is only for the eye: who gets into the room behind it is decided when they step in. */
function setDoor(session: LiveSession, change: SharedObject): void {
  const door = session.room.layout.findDoor(change.entityId);
  if (door?.floorId !== session.state.floorId || !isWithin(session, door, DOOR_REACH_M)) {
    throw new LiveRefusal('OUT_OF_REACH');
  }
  session.room.share(change);
}

function passPortal(session: LiveSession, entity: WorldEntity): void {
  const { room } = session;
  demandUse(session, entity);
  const portal = room.layout.document.portals.find(({ entityId }) => entityId === entity.id);
  if (!portal) return;
  const arrival = poseAtSpawn(room, portal.targetSpawnId);
  // Asked before anything changes: whoever is refused keeps their seat and their place.
  const refusal = findEntryRefusal(session, arrival);
  if (refusal) throw refusal;
  // A seat left set would stay taken, and move would ignore every step after the arrival.
  session.seat = null;
  // This empties the walking allowance, so that late movements from the old place cannot lead back
  // there.
  session.travel.arrive(room.clock.now());
  place(session, arrival);
}

function isWithin({ state }: LiveSession, point: PlanPoint, reach: number): boolean {
  return planarDistance(state.position, point) <= reach + REACH_SLACK_M;
}
