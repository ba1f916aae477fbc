import { AVATAR_ACTIONS, type AvatarAction } from '#world/avatar/character-visual.ts';

/** What an avatar is doing. How that is played is the avatar's own business. */
export class AvatarStateMachine {
  #state: AvatarAction = 'idle';

  get state(): AvatarAction {
    return this.#state;
  }

  transition(state: string): void {
    const action = AVATAR_ACTIONS.find((known) => known === state);
    if (!action) throw new Error('Animation unavailable');
    this.#state = action;
  }

  fromMotion(moving: boolean, running: boolean, seated: boolean): AvatarAction {
    if (seated) this.#state = 'sit';
    else if (moving) this.#state = running ? 'run' : 'walk';
    else this.#state = 'idle';
    return this.#state;
  }
}
