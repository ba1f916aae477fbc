import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import type { CharacterAssembler } from '#world/avatar/assembler.ts';
import type { AvatarAction, CharacterVisual } from '#world/avatar/character-visual.ts';
import { failureText } from '#world/vocabulary/failure-text.ts';

export interface FittingReports {
  onLoading(isLoading: boolean): void;
  onError(text: string): void;
}

/** Shows one avatar and dresses the next out of sight, so that there is never half a look. */
export class Fitting {
  readonly #assembler: CharacterAssembler;
  readonly #reports: FittingReports;
  #shown: CharacterVisual | null = null;
  #next: { avatar: CharacterVisual; isLoaded: boolean } | null = null;

  constructor(assembler: CharacterAssembler, reports: FittingReports) {
    this.#assembler = assembler;
    this.#reports = reports;
  }

  get hasAvatar(): boolean {
    return this.#shown !== null;
  }

  /** Whatever was still being prepared is dropped unseen. */
  wear(recipe: CharacterRecipe): void {
    this.#dropNext();
    this.#reports.onLoading(true);
    try {
      this.#prepare(this.#assembler.assemble('creator-preview', recipe));
    } catch (failure) {
      this.#fail(failure);
    }
  }

  /** Before every frame. */
  advance(dt: number, action: AvatarAction): void {
    const next = this.#next;
    if (next?.isLoaded && canBeDrawn(next.avatar)) this.#show(next.avatar, action);
    this.#shown?.update(dt, action);
    this.#next?.avatar.update(dt, action);
  }

  dispose(): void {
    this.#dropNext();
    this.#shown?.dispose();
    this.#shown = null;
  }

  #prepare(avatar: CharacterVisual): void {
    const next = { avatar, isLoaded: false };
    this.#next = next;
    avatar.root.setEnabled(false);
    avatar.ready.then(
      () => {
        next.isLoaded = true;
      },
      (failure: unknown) => {
        if (this.#next === next) this.#fail(failure);
      },
    );
  }

  #show(avatar: CharacterVisual, action: AvatarAction): void {
    // Somebody who tries things on while seated does not get up for each of them.
    if (action === 'sit') avatar.update(0, action, true);
    avatar.root.setEnabled(true);
    this.#shown?.dispose();
    this.#shown = avatar;
    this.#next = null;
    this.#reports.onLoading(false);
  }

  #fail(failure: unknown): void {
    this.#dropNext();
    this.#reports.onLoading(false);
    this.#reports.onError(`Error: ${failureText(failure)}`);
  }

  #dropNext(): void {
    this.#next?.avatar.dispose();
    this.#next = null;
  }
}

/** Asking starts a shader's compilation, so every mesh is asked, not only up to the first no. */
function canBeDrawn({ meshes }: CharacterVisual): boolean {
  return meshes.filter((mesh) => mesh.isEnabled(false) && !mesh.isReady(true)).length === 0;
}
