/*
 * Measures, once per drawn frame, where labels belong on the page and publishes them to the anchor
 * store. One `PageProjection` serves the player, the nearby figure, the name tags, the agents and
 * the focused door or object. While the office is being built, covered by a dialog or faded, the
 * empty set is published instead. Publishing compares the result with what is already shown, so
 * that a still picture causes no store update. The agent greeted last is the only state kept
 * between frames.
 */
import { shallow } from 'zustand/shallow';
import { useLiveStore } from '#core/live/live-store.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { AiAgentAvatar } from '#world/engine/people/ai-agent-avatar.ts';
import type { AiAgents } from '#world/engine/people/ai-agents.ts';
import type { RemotePeople } from '#world/engine/people/remote-people.ts';
import { selectNearbyPlayers } from '#world/engine/people/whose-name-shows.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { type EngineAnchors, NO_ANCHORS, worldAnchorStore } from '#world/state/anchor-store.ts';
import { nameTagWidth, stackNameTags } from '#world/state/name-tags.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { focusAnchor } from './focus-anchor.ts';
import { PageProjection } from './page-projection.ts';
import type { Whereabouts } from './whereabouts.ts';

interface Parts extends Systems<'world' | 'canvas' | 'scene' | 'player' | 'camera' | 'doors'> {
  people: Pick<RemotePeople, 'bySession'>;
  agents: Pick<AiAgents, 'byId'>;
  whereabouts: Pick<Whereabouts, 'nearbyPerson'>;
}

/**
 * Metres above the position of whoever is labelled, except `overOwnEyes`, which is added to the
 * player's eye height.
 */
const LIFT_M = { overOwnEyes: 0.35, figure: 1.85, person: 2.05, agent: 1.95, seatedAgent: 1.55 };
/** About as wide as what a chair or door offers in a few words. */
const PROMPT_WIDTH_PX = 160;
const AGENT_SHOWN_WITHIN_M = 18;
const AGENT_NEAR_WITHIN_M = 3;

/** Tells the page where to draw its name tags and hints over the canvas. */
export class ScreenAnchors {
  readonly #parts: Parts;
  /**
   * Remembered so that an agent is greeted once on approach and not in every frame.
   */
  #greetedAgent: AiAgentAvatar | undefined;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** After the draw, when the scene's matrices are those of the picture. */
  project(): void {
    const { builder, modal, fading } = worldUiStore.getState();
    // Without measuring, the greeted agent stays as it was: whoever closes a dialog beside the
    // same agent is not greeted a second time.
    publish(builder || modal || fading ? NO_ANCHORS : this.#measure());
  }

  #measure(): EngineAnchors {
    const { scene, canvas, camera, player } = this.#parts;
    const view = new PageProjection(
      scene.getTransformMatrix(),
      canvas.getBoundingClientRect(),
      document.dir === 'rtl',
    );
    const ownLiftM = player.eyeHeight + LIFT_M.overOwnEyes;
    // Measured before the name tags, which have to make room for it.
    const focus = focusAnchor(view, this.#parts);
    return {
      player: camera.mode === 'first-person' ? null : view.above(player.position, ownLiftM),
      person: this.#figure(view),
      players: this.#nameTags(view, focus),
      focus,
      ...this.#agentTags(view),
    };
  }

  #figure(view: PageProjection): EngineAnchors['person'] {
    const figure = this.#parts.whereabouts.nearbyPerson;
    if (!figure) return null;
    const { position, scale } = figure.transform;
    // Which figure is near may be some frames old, but its point is projected afresh each time.
    const point = view.abovePerson(position, LIFT_M.figure * scale.y);
    return point && { ...point, entityId: figure.id };
  }

  #nameTags(view: PageProjection, focus: EngineAnchors['focus']): EngineAnchors['players'] {
    const { position, floorId } = this.#parts.player;
    const { bySession } = this.#parts.people;
    const { openSessionId } = worldAnchorStore.getState();
    const tagged = selectNearbyPlayers(bySession.values(), position, floorId, openSessionId);
    const tags = tagged.flatMap((sessionId) => {
      const drawn = bySession.get(sessionId);
      const state = useLiveStore.getState().players[sessionId];
      const point = drawn && view.abovePerson(drawn.position, LIFT_M.person);
      // A tag needs both a drawn body and a live state. Whoever lacks one of them, or stands where
      // no label fits, is left out by the empty array.
      if (!point || !state) return [];
      return { ...point, sessionId, width: nameTagWidth(state.name, state.actorType === 'guest') };
    });
    // A name would lie over the button that sits somebody down beside its owner.
    const prompts = focus ? [{ ...focus, sessionId: '', width: PROMPT_WIDTH_PX }] : [];
    // The prompt takes part in the stacking as the first entry and is then cut off again. This
    // relies on `stackNameTags` returning the entries in the order given.
    return stackNameTags([...prompts, ...tags])
      .slice(prompts.length)
      .map(({ sessionId, x, y }) => ({ sessionId, x, y }));
  }

  #agentTags(view: PageProjection): Pick<EngineAnchors, 'ai' | 'aiNear'> {
    const { agents, player } = this.#parts;
    const ai: EngineAnchors['ai'][number][] = [];
    let near: AiAgentAvatar | undefined;
    let reach = AGENT_NEAR_WITHIN_M;
    for (const [agentId, avatar] of agents.byId) {
      const { floorId } = avatar.agent;
      const distance = planarDistance(avatar.position, player.position);
      // An agent without a floor counts as being on the player's floor, whichever that is.
      if ((floorId && floorId !== player.floorId) || distance > AGENT_SHOWN_WITHIN_M) continue;
      const liftM = avatar.seated ? LIFT_M.seatedAgent : LIFT_M.agent;
      const point = view.abovePerson(avatar.position, liftM);
      if (point) ai.push({ ...point, agentId });
      // Being near does not depend on having a visible label. At distances of 2.5, 1 and 2 m, the
      // first agent is taken, the second replaces it and the third is passed over. Exactly 3 m
      // still counts.
      if (distance > reach) continue;
      near = avatar;
      reach = distance;
    }
    // Walking away sets the remembered agent to undefined, so coming back brings a new greeting.
    if (near !== this.#greetedAgent) near?.greet();
    this.#greetedAgent = near;
    // Null also when the near agent's label does not fit, since it then has no entry in `ai`.
    return { ai, aiNear: ai.find(({ agentId }) => agentId === near?.agent.id) ?? null };
  }
}

/** What has not moved keeps its identity, so that its label is not rendered again. */
function publish(next: EngineAnchors): void {
  const shown = worldAnchorStore.getState();
  // Starting from what is shown carries over the store's other fields, such as `openSessionId`.
  const anchors = {
    ...shown,
    player: keptIfEqual(shown.player, next.player),
    person: keptIfEqual(shown.person, next.person),
    players: keptIfAllEqual(shown.players, next.players),
    focus: keptIfEqual(shown.focus, next.focus),
    ai: keptIfAllEqual(shown.ai, next.ai),
    aiNear: keptIfEqual(shown.aiNear, next.aiNear),
  };
  // Compares field by field by identity, which works only because the helpers below hand back the
  // old objects where nothing changed.
  if (!shallow(shown, anchors)) worldAnchorStore.setState(anchors);
}

function keptIfEqual<Anchor>(shown: Anchor, next: Anchor): Anchor {
  // Every frame builds new objects, so identity alone would always differ. Two points with the
  // same x, y and id count as equal, and so do two nulls.
  return shallow(shown, next) ? shown : next;
}

function keptIfAllEqual<Anchor>(shown: readonly Anchor[], next: readonly Anchor[]) {
  // Entries are compared one by one, because `shallow` on the whole arrays would only see that the
  // objects in them are new. A single difference replaces the whole list.
  const isSame =
    shown.length === next.length && shown.every((anchor, index) => shallow(anchor, next[index]));
  return isSame ? shown : next;
}
