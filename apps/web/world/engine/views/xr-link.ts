import type { MovementState } from '#contracts/office/live.ts';
import type { Preferences } from '#core/preferences/preferences.ts';

/** What the engine needs of the headset mode. */
export interface XrExperience {
  readonly presenting: boolean;
  /** Whether the own avatar is drawn. */
  readonly showSelf: boolean;
  /** Every frame while presenting, in place of the player's and the camera's update. */
  update(dt: number, inputActive: boolean): void;
  networkMovement(): MovementState | null | undefined;
  dispose(): void;
}

export type QualityOverride = Partial<
  Pick<Preferences, 'quality' | 'renderScale' | 'shadows' | 'antialiasing'>
>;

/** The attached headset mode, which may come before the office does. */
export class XrLink {
  qualityOverride: QualityOverride | null = null;
  #experience: XrExperience | undefined;

  /** An attached experience counts only while it presents. */
  get presenting(): XrExperience | undefined {
    return this.#experience?.presenting ? this.#experience : undefined;
  }

  attach(experience: XrExperience): void {
    if (experience !== this.#experience) this.#experience?.dispose();
    this.#experience = experience;
  }

  /** False for an experience that is not the attached one. */
  detach(experience: XrExperience): boolean {
    if (experience !== this.#experience) return false;
    this.#experience = undefined;
    this.qualityOverride = null;
    return true;
  }

  dispose(): void {
    const experience = this.#experience;
    this.#experience = undefined;
    experience?.dispose();
  }
}
