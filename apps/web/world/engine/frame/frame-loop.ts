/*
 * Drives each frame of the office from the engine's render loop. A frame first moves the doors,
 * then the player, the other people, the agents and the scenery, and only then draws. Labels are
 * projected after the draw, and the quality control gets the step last. The slower look around for
 * location and interactions runs on its own timer, just before the draw.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import type { Interactions } from '#world/engine/movement/interactions.ts';
import type { AiAgents } from '#world/engine/people/ai-agents.ts';
import type { RemotePeople } from '#world/engine/people/remote-people.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { Quality } from '#world/engine/views/quality.ts';
import type { XrLink } from '#world/engine/views/xr-link.ts';
import type { DoorUser } from '#world/scene/office/sliding-doors.ts';
import { hasSheet, worldUiStore } from '#world/state/world-ui-store.ts';
import type { Scenery } from './scenery.ts';
import type { ScreenAnchors } from './screen-anchors.ts';
import type { Steering } from './steering.ts';
import type { Whereabouts } from './whereabouts.ts';

interface Parts extends Systems<'engine' | 'scene' | 'player' | 'doors'> {
  xr: Pick<XrLink, 'presenting'>;
  steering: Steering;
  scenery: Scenery;
  anchors: ScreenAnchors;
  people: Pick<RemotePeople, 'bySession' | 'update'>;
  agents: Pick<AiAgents, 'update'>;
  quality: Pick<Quality, 'update'>;
  whereabouts: Pick<Whereabouts, 'publish'>;
  interactions: Pick<Interactions, 'current'>;
}

/** After a stall nobody leaps through a wall. */
const LONGEST_STEP_S = 0.05;
const LOOK_AROUND_EVERY_S = 0.12;
/** While somebody works in another window, or in the sheet that lies over the office. */
const FRAMES_BESIDE_WORK = 20;

/** The order of things within a frame. */
export class FrameLoop {
  readonly #parts: Parts;
  readonly #doorUsers: DoorUser[] = [];
  #isRunning = false;
  #secondsSinceLookAround = 0;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get isRunning(): boolean {
    return this.#isRunning;
  }

  /** It runs until the stage is disposed. */
  start(): void {
    const { engine, xr } = this.#parts;
    this.#isRunning = true;
    engine.runRenderLoop(() => {
      // Undefined lifts the limit again. The limit is chosen anew each frame, so it ends as soon
      // as the focus returns or the sheet closes, and it does not apply while a headset is
      // presenting.
      engine.maxFPS = !xr.presenting && isBesideWork() ? FRAMES_BESIDE_WORK : undefined;
      // The engine counts in milliseconds: a frame of 16 ms gives a step of 0.016 s, and one of
      // 200 ms is cut to 0.05 s.
      this.#render(Math.min(LONGEST_STEP_S, engine.getDeltaTime() / 1000));
    });
  }

  #render(dt: number): void {
    const { scene, player, xr, steering, people, agents, scenery, anchors, quality } = this.#parts;
    const headset = xr.presenting;
    // Doors come before any movement of this frame, so they react to where people stood before it.
    this.#moveDoors(dt);
    steering.update(dt, headset);
    people.update(dt, player.position, player.floorId);
    agents.update(dt, player.floorId);
    scenery.update(dt, headset);
    this.#lookAround(dt);
    scene.render();
    if (!headset) anchors.project();
    quality.update(dt);
  }

  #moveDoors(dt: number): void {
    const { doors, player, people } = this.#parts;
    const users = this.#doorUsers;
    // The same array serves every frame. Without emptying it, people who have left would go on
    // counting as users of the doors.
    users.length = 0;
    users.push(player);
    for (const person of people.bySession.values()) users.push(person);
    doors.update(dt, users, usePreferences.getState().reducedMotion);
  }

  #lookAround(dt: number): void {
    const { whereabouts, steering, interactions } = this.#parts;
    this.#secondsSinceLookAround += dt;
    // With steps of 0.05 s the sum passes 0.12 on the third frame, at 0.15. The surplus is
    // dropped, not carried over.
    if (this.#secondsSinceLookAround <= LOOK_AROUND_EVERY_S) return;
    this.#secondsSinceLookAround = 0;
    whereabouts.publish();
    // The location is published even while steering is barred, but the interaction on offer then
    // stays as it was.
    if (steering.isAllowed) interactions.current.update();
  }
}

function isBesideWork(): boolean {
  return !document.hasFocus() || hasSheet(worldUiStore.getState());
}
