import type { AvatarAppearance } from '#contracts/office/appearance.ts';

/** Gives a square picture of the portrait, `size` pixels wide, as a PNG data address. */
export type CapturePortrait = (size: number) => Promise<string>;

/** What a host outside the office hands to the creator. */
export interface CreatorSource {
  initial: AvatarAppearance;
  title: string;
  registerCapture?(capture: CapturePortrait): void;
  /** Rejects with an error whose message explains the failure. */
  save(appearance: AvatarAppearance): Promise<void>;
  close?(): void;
}
