/*
 * Connects the live service to the scene and keeps track of which office the person is in.
 * Attaching records the stay, subscribes to the live store and connects; from then on, changes in
 * the store are passed to doors, people, agents and the status. Corrections and interactions
 * arrive through callbacks set in the constructor. The stay is also published to the interface
 * store, except for an own layout passed through during a rejoin.
 */
import type { JoinAppearance } from '#contracts/office/live.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { type LiveState, useLiveStore } from '#core/live/live-store.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { CompanyOffice, OfficeStay } from '#world/state/office-stay.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import type { AgentGround, AiAgents } from './ai-agents.ts';
import type { LiveEntry } from './live-entry.ts';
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

/** Being in a live office: what its service says is shown in the scene. */
export class Presence {
  readonly #parts: Parts;
  #isRejoining = false;
  #stay: OfficeStay | null = null;
  #unsubscribe: (() => void) | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
    parts.live.onCorrection = (own) => {
      // Below 100 the loading screen still hides the office, so a jump needs no fade.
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

  /** While a rejoin runs, corrections apply at once and publications wait. */
  get isRejoining(): boolean {
    return this.#isRejoining;
  }

  /**
   * Publishes the stay at both ends of a rejoin, which makes up for one that `#enter` held back if
   * it still holds.
   */
  set isRejoining(isOn) {
    this.#isRejoining = isOn;
    worldUiStore.setState({ stay: this.#stay });
  }

  /** Null where no company's office is involved, as in the trial. */
  get stay(): OfficeStay | null {
    return this.#stay;
  }

  /**
   * Empty in an own layout and after the session has ended, even though the stay may still name an
   * office.
   */
  get joinedOffice(): CompanyOffice | undefined {
    return this.#stay?.in === 'company' ? this.#stay.office : undefined;
  }

  /** Also what a draft was started from. */
  get shownOffice(): CompanyOffice | undefined {
    const stay = this.#stay;
    return stay?.in === 'own-layout' && !stay.isPublished ? undefined : stay?.office;
  }

  attach({ org, worldId, guestToken, appearance }: LiveEntry, version: number, name: string): void {
    const { live, agents } = this.#parts;
    // A guest's office carries null instead of a version, although the connection below gets the
    // real number.
    const office = { org, worldId, guestToken, name, version: guestToken ? null : version };
    this.#enter({ in: 'company', office, returns: false });
    agents.enter(worldId, this.#parts);
    // Ends an earlier subscription first, so changes are not handled twice. The new one stands
    // before connecting, so that the first change of connection is seen.
    this.#unsubscribe?.();
    this.#unsubscribe = useLiveStore.subscribe((now, before) => this.#show(now, before));
    live.connect(org, worldId, version, joinAppearance(appearance), guestToken);
  }

  /** The company's office has this version now, and so has the scene. */
  moveOnTo(version: number, name: string): void {
    const office = this.#stay?.office;
    // The `&&` keeps a guest's null: null stays null, while 4 becomes the new version.
    if (office) this.#move({ office: { ...office, name, version: office.version && version } });
    this.#parts.live.reenter(version);
  }

  /** Until another office is opened. */
  expectBack({ isPublished = false } = {}): void {
    // A return is expected only if the person is not in the joined office at this moment.
    this.#move({ returns: !this.joinedOffice, isPublished });
  }

  /**
   * The stay changes before the connection ends. Disconnecting then drops the subscription first,
   * so the end is not taken for a session ended by the service.
   */
  leave(): void {
    this.#move({ in: 'own-layout', returns: false, isPublished: false });
    this.#disconnect();
  }

  dispose(): void {
    this.#disconnect();
  }

  /**
   * The stay is remembered in any case; only its publication may wait.
   */
  #enter(stay: OfficeStay): void {
    this.#stay = stay;
    // Between two sessions nobody needs to hear that they are alone.
    const isOnTheWay = this.#isRejoining && stay.in === 'own-layout';
    if (!isOnTheWay) worldUiStore.setState({ stay });
  }

  /**
   * Does nothing before a first stay, so the changes always complete an existing one.
   */
  #move(changes: Partial<OfficeStay>): void {
    if (this.#stay) this.#enter({ ...this.#stay, ...changes });
  }

  #disconnect(): void {
    const { live, agents, doors, people, ownPlace } = this.#parts;
    // Disconnecting resets the live store, which may belong to another engine of the page.
    if (!this.#unsubscribe) return;
    // Comes before `live.disconnect`, so the reset of the store does not run through `#show`. That
    // is why doors and people are cleared by hand below.
    this.#unsubscribe();
    this.#unsubscribe = undefined;
    agents.leave();
    live.disconnect();
    doors.sharedState = null;
    people.show({});
    ownPlace.forget();
  }

  /**
   * Compares by identity, so a part of the scene is updated only when its piece of the store was
   * replaced.
   */
  #show(now: LiveState, before: LiveState): void {
    const { live, agents, doors, people } = this.#parts;
    const { connection, ai, objects, players } = now;
    showAnswer(now);
    // Runs once per connection, not with each change. Coming from 'reconnecting' means that the
    // page's own choice holds, even if it is 'available'.
    if (connection === 'connected' && before.connection !== 'connected') {
      agreeOnStatus(live, { isResumed: before.connection === 'reconnecting' });
    }
    if (connection !== before.connection) this.#followSession();
    if (ai !== before.ai) agents.followPlans();
    if (players !== before.players) people.show(players);
    if (objects !== before.objects) {
      // Rebuilt as a whole from the objects; any state other than 'open' counts as closed.
      doors.sharedState = new Map(
        Object.values(objects).map(({ entityId, state }) => [entityId, state === 'open']),
      );
    }
  }

  /** Once the service has ended the session, only the person's own wish begins another. */
  #followSession(): void {
    // Asks whether the connection is still attached, not whether it is up, so an attached one that
    // is reconnecting keeps the stay at 'company'. An unpublished own layout is left alone.
    const isOn = this.#parts.live.attached;
    if (this.shownOffice) this.#move({ in: isOn ? 'company' : 'ended', returns: false });
  }
}

function joinAppearance(appearance: LiveEntry['appearance']): JoinAppearance {
  const { presetId } = appearance;
  return { characterId: 'velkari-v1', appearanceVersion: 1, presetId, appearance };
}
