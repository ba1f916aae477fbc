import type { WorldEntity } from '#rules/office/world-document.ts';

/** An object that can be used by walking up to it. The page, not the object, shows the focus. */
export class Interactable {
  readonly definition: WorldEntity;
  readonly #action: () => void;

  constructor(definition: WorldEntity, action: () => void) {
    this.definition = definition;
    this.#action = action;
  }

  hover(): void {}

  focus(): void {}

  leave(): void {}

  interact(): void {
    this.#action();
  }
}
