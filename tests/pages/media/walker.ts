// Somebody in the small office, without its 3D, wired to voice as the office page does it.
import { spatialVoice } from '#communications/media/spatial-voice.ts';
import type { VoiceGrant } from '#contracts/communications/media.ts';
import type { LiveTicket } from '#contracts/office/live.ts';
import { LiveConnection } from '#core/live/live-connection.ts';
import { pagePlatform } from '#core/live/live-platform.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { communicationsRequest } from '#core/service/communications-requests.ts';
import { type PlanPoint, planarDistance } from '#rules/office/geometry/plane.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/**
 * With `visit`, the ticket and the grant it brings take the place of those that would be requested
 * for a member.
 */
export interface Entry {
  organizationId: string;
  worldId: string;
  visit?: { ticket: LiveTicket; grant: VoiceGrant };
}

const LOOK = { characterId: 'velkari-v1', appearanceVersion: 1, presetId: 'casual' } as const;
/** The page drops movements that follow each other more closely. */
const MIN_STEP_MS = 80;
const RUN_M_PER_S = 8;
let standsAt: PlanPoint | undefined;
let connection: LiveConnection | undefined;

// Registered once at loading and not in `enter`, so that entering again does not add a second
// listener.
window.addEventListener('velkari:live-joined', () => spatialVoice.announce());
window.addEventListener('velkari:voice-hearing', ({ detail }) =>
  spatialVoice.applyHearing(detail.people, detail.media),
);
useLiveStore.subscribe((now, before) => {
  // Acts at the one change that leaves "connected". What was heard last would otherwise stay in
  // force after the connection has gone.
  if (before.connection !== 'connected' || now.connection === 'connected') return;
  spatialVoice.applyHearing([], false);
});

export function enter({ organizationId, worldId, visit }: Entry): void {
  // For a member this is undefined, and spreading undefined adds nothing, so the platform's own
  // way to a ticket remains.
  const asGuest = visit && { guestTicket: async () => visit.ticket };
  connection = new LiveConnection({ ...pagePlatform(), ...asGuest });
  connection.connect(organizationId, worldId, 1, LOOK, visit && 'a guest token');
  // Voice gets a function and not a grant: a member's call asks the service each time, a visitor's
  // gives the same grant again.
  spatialVoice.configure(
    async () => visit?.grant ?? communicationsRequest(organizationId, 'voice/token', { worldId }),
  );
}

/** Takes as long as running there would. Gives the id of the session that has moved. */
export async function walkTo(spot: PlanPoint): Promise<string> {
  // At 8 metres a second, 5 metres take 625 ms; 0.4 metres would take 50 and are held to 80. The
  // first walk after entering has no starting point, counts as no distance and also takes 80.
  const runMs = (planarDistance(standsAt ?? spot, spot) / RUN_M_PER_S) * 1000;
  await new Promise((resolve) => setTimeout(resolve, Math.max(MIN_STEP_MS, runMs)));
  standsAt = spot;
  const position = { ...spot, y: 0 };
  connection?.movement({ position, rotation: 0, floorId: 'ground', animation: 'idle' });
  // No engine runs here to report the position, so it is written into the interface's state by
  // hand.
  worldUiStore.setState(({ location }) => ({ location: { ...location, position } }));
  return useLiveStore.getState().session?.sessionId ?? '';
}

export function leave(): void {
  spatialVoice.configure(null);
  connection?.disconnect();
  // Forgotten, so that the first walk after the next `enter` is not timed from a spot in the
  // office just left.
  standsAt = undefined;
}
