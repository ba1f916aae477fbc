/*
 * Decides which session a join gets: the one it asks to resume, or a new one that carries on from
 * what the same person had before. A new session takes over seat, place and status where the room
 * still allows it, and otherwise starts at a spawn point. The caller has to attach the connection.
 */
import { randomUUID } from 'node:crypto';
import type { ClientPayloads, JoinAppearance, Resume } from '#contracts/office/live.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import { isSameSecret } from '#service/frame/secrets.ts';
import type { Admission, Participant } from '#service/live/connection-tickets.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import { LiveSession } from '#service/live/live-session.ts';
import { findSpotNear, type Pose, poseAtSpawn } from './free-spots.ts';
import { isTaken, seatedPose } from './sitting-down.ts';

/** A seat that a publication moved farther than this leaves its sitter behind. */
const SAME_SEAT_M = 0.01;

/** The session that a join stands for, resumed or new. It has no connection yet. */
export function join(
  room: LiveRoom,
  admission: Admission,
  request: ClientPayloads['session.join'],
): LiveSession {
  const { organizationId, worldId, worldVersion, participant } = admission;
  if (request.organizationId !== organizationId || request.worldId !== worldId) {
    throw new LiveRefusal('WORLD_ACCESS_DENIED');
  }
  // Compared with the ticket, not with the room, so an office published since the ticket was
  // issued does not turn anybody away.
  if (request.worldVersion !== worldVersion) throw new LiveRefusal('WORLD_VERSION_CHANGED');
  if (request.resume) return resume(room, participant, request.resume);
  return enter(room, participant, request.appearance);
}

function resume(room: LiveRoom, participant: Participant, { sessionId, token }: Resume) {
  const session = room.find(sessionId);
  const isTheirs = session?.participant.actorId === participant.actorId;
  // A missing session, a foreign one and a wrong token give one answer, so the refusal does not
  // tell which ids exist.
  if (!session || !isTheirs || !isSameSecret(token, session.resumeToken)) {
    throw new LiveRefusal('RESUME_EXPIRED');
  }
  // The ticket is newer than the session, so its name and rights replace the old ones.
  session.participant = participant;
  return session;
}

function enter(room: LiveRoom, participant: Participant, appearance: JoinAppearance): LiveSession {
  const { actorId, actorType, name } = participant;
  const { worldId, settings, spawnPoints } = room.layout.document;
  const former = room.sessions.find((session) => session.participant.actorId === actorId);
  // Somebody who replaces their own session needs no extra place, so the limit is checked only for
  // the others. Removing it first also frees its seat for the new one.
  if (former) room.remove(former, new LiveRefusal('SESSION_REPLACED'));
  else if (room.sessions.length >= settings.maxPlayers) throw new LiveRefusal('WORLD_FULL');

  // An office may be published between the ticket and the join.
  const ownSpawn = spawnPoints.find(({ id }) => id === participant.reach?.spawnId);
  const spawnId = ownSpawn?.id ?? settings.defaultSpawnPoint;
  const before = former ?? room.takeLeft(actorId);
  const pose = (before && continuedPose(before)) ?? poseAtSpawn(room, spawnId);
  const session = new LiveSession(room, participant, {
    sessionId: randomUUID(),
    actorId,
    actorType,
    name,
    appearance,
    status: before?.state.status ?? 'online',
    worldId,
    ...pose,
    roomId: room.layout.roomIdAt(pose),
    sequence: 0,
    timestamp: room.clock.now(),
  });
  // The seat goes along only if the pose is still a sitting one. Otherwise a standing person would
  // block a chair.
  if (before && pose.animation === 'sit') session.seat = before.seat;
  room.add(session);
  return session;
}

/** A publication makes everybody enter again; that must not send a meeting to the entrance. */
function continuedPose({ room, state, seat }: LiveSession): Pose | undefined {
  const entity = room.layout.findEntity(seat?.entityId);
  // Without a seat, or when its entity is gone, this is undefined, and the comparison of floors
  // below fails before any distance is measured. A chair moved by 0.02 fails as well, one moved by
  // 0.005 passes.
  const seated = entity && seatedPose(entity);
  const isSameSeat =
    seated?.floorId === state.floorId &&
    planarDistance(seated.position, state.position) <= SAME_SEAT_M;
  const isFree = seat && !isTaken(room, seat.entityId);
  if (isSameSeat && isFree && room.layout.canStandAt(seat.standAt)) return seated;
  // Whoever loses the seat gets a spot near where they would have stood up. If none is found the
  // result is undefined, and enter falls back to the spawn point.
  const spot = findSpotNear(room, seat?.standAt ?? state);
  return spot && { ...spot, rotation: state.rotation, animation: 'idle' };
}
