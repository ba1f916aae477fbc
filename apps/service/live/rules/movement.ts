import type { ClientPayloads } from '#contracts/office/live.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { findSpotNear, isMoving, outsideOthers, place } from './free-spots.ts';
import type { Place } from './office-layout.ts';
import { findEntryRefusal } from './room-access.ts';

/** Going to a person puts one this far beside them on both axes, from anywhere in the office. */
const BESIDE_M = 0.6;
/** The page aims at where it last saw that person. */
const AIM_TOLERANCE_M = { still: 0.3, moving: 1.5 };

/** Takes a possible movement over; for any other the page is told where the person really is. */
export function move(session: LiveSession, movement: ClientPayloads['player.movement']): void {
  const { room, state: before } = session;
  const { sequence, rotation, animation } = movement;
  // From somebody seated this can only be a movement that was already under way.
  if (sequence <= before.sequence || session.seat) return;
  session.state = { ...before, sequence };

  const wanted = room.layout.grounded(movement);
  const allowed = canWalkTo(session, wanted) ? wanted : findSpotBesideSomebody(session, wanted);
  const hasStopped =
    animation === 'idle' && (before.animation !== 'idle' || isAway(before, wanted));
  const reached = allowed && hasStopped ? outsideOthers(session, allowed) : allowed;
  const refusal = reached && findEntryRefusal(session, reached);
  if (!reached || refusal) {
    room.update(session, { animation: 'idle' });
    session.send('player.corrected', session.state);
    if (refusal) throw refusal;
    return;
  }

  place(session, { ...reached, rotation, animation });
  if (reached !== wanted) session.send('player.corrected', session.state);
  else if (session.state.roomId !== before.roomId) session.send('presence.updated', session.state);
}

function canWalkTo({ room, state, travel }: LiveSession, { position, floorId }: Place): boolean {
  return (
    floorId === state.floorId &&
    travel.spend(planarDistance(state.position, position), room.clock.now()) &&
    room.layout.isWayClear(state, position)
  );
}

/** The page does not look where it lands: in a desk or behind a wall, a better spot is found. */
function findSpotBesideSomebody(session: LiveSession, wanted: Place): Place | undefined {
  const { room, travel } = session;
  if (travel.hasJustArrived(room.clock.now())) return undefined;

  const aim = { x: wanted.position.x - BESIDE_M, z: wanted.position.z - BESIDE_M };
  const inSight = room.othersThan(session).filter((other) => room.shows(session, other));
  const person = inSight.find(({ state }) => {
    const tolerance = isMoving(state) ? AIM_TOLERANCE_M.moving : AIM_TOLERANCE_M.still;
    return state.floorId === wanted.floorId && planarDistance(state.position, aim) <= tolerance;
  });
  if (!person) return undefined;
  const fits =
    room.layout.canStandAt(wanted) && room.layout.isWayClear(person.state, wanted.position);
  return fits ? wanted : findSpotNear(room, person.state);
}

const isAway = (from: Place, to: Place) => planarDistance(from.position, to.position) > 0;
