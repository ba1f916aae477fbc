/*
 * Seats somebody on an entity and gets them up again. Sitting down checks reach, permission,
 * occupancy and room access before it changes anything, then records the seat together with the
 * spot to return to. Standing up uses that record and clears it.
 */
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import {
  distanceToFootprint,
  SEAT_REACH_M,
  seatAnchor,
  seatHeight,
} from '#rules/office/space/seat-anchors.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { LiveRefusal } from '#service/live/live-refusal.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { outsideOthers, type Pose, place, REACH_SLACK_M } from './free-spots.ts';
import { findEntryRefusal } from './room-access.ts';

export function seatedPose(seat: WorldEntity): Pose {
  const asset = assetRegistry.get(seat.assetId);
  const { position, yaw } = seatAnchor(seat, asset);
  return {
    position,
    floorId: seat.floorId,
    rotation: toRadians(yaw),
    animation: 'sit',
    seatHeight: seatHeight(seat, asset),
  };
}

/**
 * The asker's own seat counts as well, so sitDown compares ids before it asks. People and AI
 * agents share the same seats.
 */
export function isTaken(room: LiveRoom, seatId: string): boolean {
  const hasSitter = room.sessions.some(({ seat }) => seat?.entityId === seatId);
  return hasSitter || room.walkPlans.holdsSeat(seatId);
}

export function sitDown(session: LiveSession, seat: WorldEntity): void {
  const { room, state } = session;
  const pose = seatedPose(seat);
  const distance = distanceToFootprint(state.position, seat, assetRegistry.get(seat.assetId));
  // The clear way matters too: a chair can be near enough and still stand behind a wall.
  if (distance > SEAT_REACH_M + REACH_SLACK_M || !room.layout.isWayClear(state, pose.position)) {
    throw new LiveRefusal('OUT_OF_REACH');
  }
  const isForThem = session.satisfies(seat.permissions) && session.reaches('seatIds', seat.id);
  if (!isForThem) throw new LiveRefusal('DESK_ACCESS_DENIED');
  if (session.seat?.entityId !== seat.id && isTaken(room, seat.id))
    throw new LiveRefusal('DESK_OCCUPIED');
  // Comes last because it may knock at a private room, which a request that fails anyway should
  // not do.
  const refusal = findEntryRefusal(session, pose);
  if (refusal) throw refusal;

  // Going from one chair straight to another keeps the first standing spot, since the current
  // position is then the chair itself.
  const standAt = session.seat?.standAt ?? { position: state.position, floorId: state.floorId };
  session.seat = { entityId: seat.id, standAt };
  place(session, pose);
}

/**
 * Back to where they stood, or beside whoever stands there by now. Asked by somebody who stands
 * already, it changes nothing.
 */
export function standUp(session: LiveSession): void {
  if (!session.seat) return;
  const standAt = outsideOthers(session, session.seat.standAt);
  // Until this is null, the chair stays taken and move drops every movement.
  session.seat = null;
  place(session, { ...standAt, rotation: session.state.rotation, animation: 'idle' });
}
