import type { XrWorldAccess } from '#world/engine/views/xr-access.ts';
import type { XrTextName } from '#xr/rules/xr-texts.ts';
import type { Hand, HandState } from '#xr/session/input/hand-state.ts';
import type { PointerRay } from './floor-aim.ts';

export type BuildAccess = Pick<XrWorldAccess, 'world' | 'player' | 'build'>;

/** What building asks of the controllers. */
export interface BuildControllers {
  hands: Readonly<Record<Hand, HandState>>;
  rayOf(hand: Hand): PointerRay | null | undefined;
  pulse(hand: Hand, intensity: number, durationMs: number): void;
}

/** What building asks of the rest of the session. */
export interface BuildSession {
  overPanel(hand: Hand): boolean;
  notify(text: string): void;
  /** The build window shows something that has changed. */
  changed(): void;
  text(key: XrTextName): string;
  openWindow(): void;
  closeWindow(): void;
}
