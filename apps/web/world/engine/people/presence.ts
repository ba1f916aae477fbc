import type { JoinAppearance } from '#contracts/office/live.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { type LiveState, useLiveStore } from '#core/live/live-store.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { AgentGround, AiAgents } from './ai-agents.ts';
import type { LiveEntry, LiveOffice } from './live-entry.ts';
import { showAnswer } from './live-requests.ts';
import type { OwnPlace } from './own-place.ts';
import { agreeOnStatus } from './own-status.ts';
import type { RemotePeople } from './remote-people.ts';

interface Parts extends Systems<'doors'>, AgentGround {
  live: LiveConnection;
  onStoodUp(): void;
  ownPlace: Pick<OwnPlace, 'correct' | 'forget'>;
  people: Pick<RemotePeople, 'show'>;
  agents: Pick<AiAgents, 'enter' | 'leave' | 'followPlans'>;
}

export interface JoinedOffice extends LiveOffice {
  /** As last loaded, followed or published. Null for a guest, who never publishes. */
  readonly version: number | null;
}

/** Being in a live office: what its service says is shown in the scene. */
export class Presence {
  /** While a rejoin runs, corrections apply at once and publications wait. */
  isRejoining = false;
  readonly #parts: Parts;
  #joined: JoinedOffice | undefined;
  #isExpectedBack = false;
  #unsubscribe: (() => void) | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
    parts.live.onCorrection = (own) => {
      const isCovered = this.isRejoining || worldUiStore.getState().loading < 100;
      parts.ownPlace.correct(own, { isCovered });
    };
    parts.live.onInteraction = (action, entityId) => {
      if (action === 'player.stand') parts.onStoodUp();
      if (action === 'screen.activate' && entityId) {
        worldUiStore.getState().setModal('screen', entityId);
      }
    };
  }

  /** Stays after leaving: an office from the library can still be published there. */
  get lastJoined(): JoinedOffice | undefined {
    return this.#joined;
  }

  get attachedTo(): JoinedOffice | undefined {
    return this.#parts.live.attached ? this.#joined : undefined;
  }

  /** Where the end of build mode leads somebody who has published there from outside. */
  get expectedIn(): JoinedOffice | undefined {
    return this.#isExpectedBack ? this.#joined : undefined;
  }

  /** Names the version that a member's draft starts from. */
  get liveBase(): string | undefined {
    const office = this.attachedTo;
    return office?.version ? `${office.worldId}:${office.version}` : undefined;
  }

  attach({ org, worldId, guestToken, appearance }: LiveEntry, version: number): void {
    const { live, agents } = this.#parts;
    this.#joined = { org, worldId, guestToken, version: guestToken ? null : version };
    agents.enter(worldId, this.#parts);
    this.#unsubscribe?.();
    this.#unsubscribe = useLiveStore.subscribe((now, before) => this.#show(now, before));
    live.connect(org, worldId, version, joinAppearance(appearance), guestToken);
  }

  /** The scene shows this version now. */
  moveOnTo(version: number): void {
    if (this.#joined && !this.#joined.guestToken) this.#joined = { ...this.#joined, version };
    this.#parts.live.reenter(version);
  }

  /** Until another office is opened. */
  expectBack(): void {
    this.#isExpectedBack = !this.attachedTo;
  }

  leave(): void {
    this.#isExpectedBack = false;
    const { live, agents, doors, people, ownPlace } = this.#parts;
    // Disconnecting resets the live store, which may belong to another engine of the page.
    if (!this.#unsubscribe) return;
    this.#unsubscribe();
    this.#unsubscribe = undefined;
    agents.leave();
    live.disconnect();
    doors.sharedState = null;
    people.show({});
    ownPlace.forget();
  }

  dispose(): void {
    this.leave();
  }

  #show(now: LiveState, before: LiveState): void {
    const { live, agents, doors, people } = this.#parts;
    const { connection, ai, objects, players } = now;
    showAnswer(now);
    if (connection === 'connected' && before.connection !== 'connected') {
      agreeOnStatus(live, { isResumed: before.connection === 'reconnecting' });
    }
    if (ai !== before.ai) agents.followPlans();
    if (players !== before.players) people.show(players);
    if (objects !== before.objects) {
      doors.sharedState = new Map(
        Object.values(objects).map(({ entityId, state }) => [entityId, state === 'open']),
      );
    }
  }
}

function joinAppearance(appearance: LiveEntry['appearance']): JoinAppearance {
  const { presetId } = appearance;
  return { characterId: 'velkari-v1', appearanceVersion: 1, presetId, appearance };
}
