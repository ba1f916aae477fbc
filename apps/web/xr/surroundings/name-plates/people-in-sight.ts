/*
 * Works out which plates should be visible now and what stands on them, without touching the
 * scene. Remote people are taken from the engine, cut to the nearest few and joined with their
 * live entry for name and animation. Agents come from their own list, without a limit on their
 * number. Both kinds end up in the same form, with a key that identifies the plate from one call
 * to the next.
 */
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { PlateContent } from './plate-painting.ts';

export type PeopleAccess = Pick<XrWorldAccess, 'player' | 'remotePeople' | 'aiPeople'>;

export interface PlateLabels {
  guest(): string;
  /** How to talk to an AI employee who is near enough. */
  talk(): string;
}

interface WantedPlate {
  key: string;
  content: PlateContent;
  /**
   * The point on the floor; the height of the plate is added by whoever places it.
   */
  feet: Vec3;
  isSeated: boolean;
}

const IN_SIGHT_M = 14;
const MOST_PEOPLE = 14;
/** So near, a press talks to an AI employee. */
export const TALKS_WITHIN_M = 3;
const PERSON_EDGE = 'rgba(255, 255, 255, 0.18)';
const AI_EDGE = 'rgba(130, 135, 255, 0.8)';

export function platesInSight(access: PeopleAccess, labels: PlateLabels): WantedPlate[] {
  const player = access.player();
  // Without a player there is no place to measure from, so nobody gets a plate.
  return player ? [...people(access, player, labels), ...agents(access, player, labels)] : [];
}

type Player = NonNullable<ReturnType<PeopleAccess['player']>>;

/** The nearest ones. */
function people(access: PeopleAccess, { position, floorId }: Player, labels: PlateLabels) {
  const { players } = useLiveStore.getState();
  const { speaking } = voiceStore.getState();
  const inMeeting = communicationsPanelStore.getState().peers.filter((peer) => peer.speaking);
  // Sorting has to come before the cut, or the fourteen kept would be arbitrary. Each person is
  // copied to carry the distance, so the engine's objects stay as they are.
  return access
    .remotePeople()
    .filter((person) => person.floorId === floorId)
    .map((person) => ({ ...person, distance: planarDistance(person.position, position) }))
    .filter(({ distance }) => distance < IN_SIGHT_M)
    .sort((a, b) => a.distance - b.distance)
    .slice(0, MOST_PEOPLE)
    .flatMap(({ sessionId, position: feet }): WantedPlate[] => {
      const live = players[sessionId];
      // Somebody the engine still shows but the live store no longer knows has no name to paint.
      if (!live) return [];
      const { name, actorId, actorType, animation } = live;
      // Being a key in the record is what counts, not its value. Speakers in a meeting are matched
      // by name, so two people of the same name light up together.
      const isSpeaking = actorId in speaking || inMeeting.some((peer) => peer.name === name);
      const label = actorType === 'guest' ? labels.guest() : '';
      const content = { name, label, isSpeaking, edge: PERSON_EDGE };
      return [{ key: sessionId, content, feet, isSeated: animation === 'sit' }];
    });
}

function agents(access: PeopleAccess, { position, floorId }: Player, labels: PlateLabels) {
  return access.aiPeople().flatMap((agent): WantedPlate[] => {
    const distance = planarDistance(agent.position, position);
    // An agent without a floor counts as being on the wearer's. Unlike for people, exactly 14 m is
    // still in sight.
    if ((agent.floorId ?? floorId) !== floorId || distance > IN_SIGHT_M) return [];
    const label = distance <= TALKS_WITHIN_M ? labels.talk() : '';
    const content = { name: agent.name, label, isSpeaking: false, edge: AI_EDGE };
    // The prefix keeps agents apart from session ids, which share the same map of plates.
    const key = `ai:${agent.agentId}`;
    return [{ key, content, feet: agent.position, isSeated: agent.seated }];
  });
}
