/*
 * Runs a render loop that updates and draws the scene until `ready()` turns true, then takes
 * itself off the engine; `start` does nothing if that is already so.
 */
import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';

type Access = Pick<XrWorldAccess, 'engine' | 'ready' | 'scene'>;

const LONGEST_STEP_S = 0.05;

/** Draws the headset's frames until the office draws its own. */
export class LobbyLoop {
  readonly #access: Access;
  readonly #update: (dt: number) => void;

  constructor(access: Access, update: (dt: number) => void) {
    this.#access = access;
    this.#update = update;
  }

  start(): void {
    if (!this.#access.ready()) this.#access.engine.runRenderLoop(this.#render);
  }

  dispose(): void {
    this.#access.engine.stopRenderLoop(this.#render);
  }

  /**
   * Starting and stopping must pass this same function, since the engine removes a loop by
   * reference.
   */
  readonly #render = (): void => {
    const { engine, ready, scene } = this.#access;
    if (ready()) {
      this.dispose();
      return;
    }
    this.#update(Math.min(LONGEST_STEP_S, engine.getDeltaTime() / 1000));
    scene().render();
  };
}
