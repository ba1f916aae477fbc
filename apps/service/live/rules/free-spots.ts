import type { PlayerState } from '#contracts/office/live.ts';
import { planarDistance, toRadians } from '#rules/office/geometry/plane.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { isInside, type Place } from './office-layout.ts';

/** Added to every reach: the service sees people a few steps behind where their page has them. */
export const REACH_SLACK_M = 1;

/** Nearer than this, two people look like one. */
const INSIDE_M = 0.3;

export type Pose = Place & Pick<PlayerState, 'rotation' | 'animation' | 'seatHeight'>;

/** Puts somebody somewhere without asking whether they may be there. */
export function place(session: LiveSession, pose: Pose): void {
  const { room, state: before } = session;
  for (const left of room.layout.roomsAt(before)) {
    if (!isInside(pose, left)) session.admittedTo.delete(left.id);
  }
  room.update(session, { ...pose, roomId: room.layout.roomIdAt(pose) });
}

/** A free spot at the spawn point; in a crowd that leaves none, the point itself. */
export function poseAtSpawn(room: LiveRoom, spawnId: string): Pose {
  const spawn = room.layout.document.spawnPoints.find(({ id }) => id === spawnId);
  if (!spawn) throw new Error(`A published office names the missing spawn point "${spawnId}".`);
  const { position, floorId } = findSpotNear(room, spawn) ?? spawn;
  return { position, floorId, rotation: toRadians(spawn.rotation), animation: 'idle' };
}

export function findSpotNear(room: LiveRoom, near: Place): Place | undefined {
  const people = room.sessions.map(({ state }) => state);
  return room.layout.findFreeSpot(near, people);
}

/** Many come to rest at one point: beside a colleague, where a room is entered, before a chair. */
export function outsideOthers(session: LiveSession, wanted: Place): Place {
  const { room } = session;
  const isInSomebody = room
    .othersThan(session)
    .some(
      ({ state }) =>
        !isMoving(state) &&
        state.floorId === wanted.floorId &&
        planarDistance(state.position, wanted.position) < INSIDE_M,
    );
  return (isInSomebody && findSpotNear(room, wanted)) || wanted;
}

export const isMoving = ({ animation }: PlayerState) => animation === 'walk' || animation === 'run';
