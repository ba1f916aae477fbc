/*
 * Translates what the service sends into partial states for the live store. The functions here
 * leave the state they are given untouched and return new values, which the caller has to apply.
 * Collections are copied on change, because subscribers compare them by identity, and an empty
 * object means that the frame changes nothing in the store.
 */
import type { LiveSnapshot, PlayerChange, ServerFrame } from '#contracts/office/live.ts';
import { type WorldTextKey, worldText } from '#world/vocabulary/world-texts.ts';
import type { LiveState } from './live-store.ts';

const MAX_REQUESTS = 20;

const LIVE_ERROR_KEYS: Readonly<Record<string, WorldTextKey>> = {
  DESK_OCCUPIED: 'seatTaken',
  DESK_ACCESS_DENIED: 'seatReserved',
  ROOM_FULL: 'roomFull',
  ROOM_ACCESS_DENIED: 'roomAccessRequired',
  WORLD_FULL: 'worldFull',
  SERVER_BUSY: 'worldBusy',
  WORLD_ACCESS_DENIED: 'worldRestricted',
  WORLD_VERSION_CHANGED: 'worldVersionChanged',
  RESUME_EXPIRED: 'sessionResumeExpired',
  TICKET_EXPIRED: 'sessionResumeExpired',
  SESSION_REPLACED: 'sessionReplaced',
  ACCESS_REVOKED: 'accessRevoked',
  OUT_OF_REACH: 'outOfReach',
  KNOCK_ENDED: 'knockEnded',
  AGENT_UNAVAILABLE: 'agentNotInOffice',
  INVALID_MESSAGE: 'liveActionFailed',
  INTERNAL_ERROR: 'liveActionFailed',
};

export function snapshotState({ self, players, objects }: LiveSnapshot): Partial<LiveState> {
  return {
    session: self,
    players: Object.fromEntries(players.map((player) => [player.sessionId, player])),
    objects: Object.fromEntries(objects.map((object) => [object.entityId, object])),
  };
}

/** What a frame changes in the store. Snapshots are left to the connection. */
export function storeChange(state: LiveState, { type, payload }: ServerFrame): Partial<LiveState> {
  switch (type) {
    case 'player.spawned':
    case 'presence.joined':
      // Keyed by session id, so a repeated spawn replaces the earlier state instead of adding a
      // second player.
      return { players: { ...state.players, [payload.sessionId]: payload } };
    case 'player.movement':
      return { players: merged(state.players, [payload]) };
    case 'player.movements':
      return { players: merged(state.players, payload.players) };
    case 'player.despawned':
    case 'presence.left': {
      // Copies everybody but the one who left; an id that is not there does no harm.
      const { [payload.sessionId]: _gone, ...players } = state.players;
      return { players };
    }
    case 'player.corrected':
    case 'presence.updated':
      return { session: payload };
    case 'interaction.accepted':
      return { session: payload.player };
    case 'player.action':
      return { objects: { ...state.objects, [payload.entityId]: payload } };
    case 'ai.presence': {
      // Stamped on arrival with the page's monotonic clock, so time measured from it is not upset
      // when the system clock is set.
      const plan = { ...payload, receivedAt: performance.now() };
      return { ai: { ...state.ai, [payload.agentId]: plan } };
    }
    case 'ai.checkin':
      return { checkinVisit: { ...payload, receivedAt: performance.now() } };
    case 'pong':
      // Wall-clock time here, unlike the stamps above, to match `sentAt`. If the clock is set back
      // meanwhile, the difference turns negative, hence the floor: sent at 5000, an answer read at
      // 5040 gives 40, and one read at 4990 gives 0.
      return { rtt: Math.max(0, Date.now() - payload.sentAt) };
    case 'room.knock':
      return { knocks: withNewest(state.knocks, payload, 'knockId') };
    case 'room.decision':
      // An approval is shown through `error` as well, so a text there does not always mean a
      // failure.
      return { error: worldText(payload.accepted ? 'roomApproved' : 'roomDeclined') };
    case 'guest.visit_requested':
      return { guestRequests: withNewest(state.guestRequests, payload, 'visitId') };
    case 'guest.visit_decided':
      return {
        guestRequests: state.guestRequests.filter(({ visitId }) => visitId !== payload.visitId),
      };
    case 'server.error':
    case 'server.warning': {
      // A code without an entry falls back to the service's own message.
      const key = LIVE_ERROR_KEYS[payload.code];
      return { error: key ? worldText(key) : payload.message };
    }
    default:
      return {};
  }
}

/** Changes of sessions that were never spawned are dropped. */
function merged(players: LiveState['players'], changes: readonly PlayerChange[]) {
  const next = { ...players };
  let hasChanged = false;
  for (const change of changes) {
    // Read from `next`, not `players`, so that two changes for one session in the same batch add
    // up. Fields that a change leaves out keep their known values.
    const known = next[change.sessionId];
    if (!known) continue;
    next[change.sessionId] = { ...known, ...change };
    hasChanged = true;
  }
  // Returning the same object when nothing matched keeps its identity, so subscribers to the
  // players see no change.
  return hasChanged ? next : players;
}

function withNewest<Entry>(entries: readonly Entry[], newest: Entry, id: keyof Entry): Entry[] {
  // An earlier entry with the same id goes first, so a repeated knock moves to the end instead of
  // showing twice. With 20 others already listed, the new one makes 21 and the oldest is cut.
  return [...entries.filter((entry) => entry[id] !== newest[id]), newest].slice(-MAX_REQUESTS);
}
