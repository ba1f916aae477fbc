import type { Language } from '#contracts/language.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import type { XrTextName, xrText } from '#xr/rules/xr-texts.ts';
import type { XrTimeMode } from './formats.ts';

/** What every panel gets: the wearer's language, whose office it is, and what can be done. */
export interface PanelContext {
  readonly language: Language;
  readonly rtl: boolean;
  readonly org: string | null;
  readonly worldId: string | null;
  readonly me: PanelUser | null;
  readonly actions: PanelActions;
  t(key: XrTextName, values?: Parameters<typeof xrText>[2]): string;
  time(value: string, mode?: XrTimeMode): string;
  /** Has every panel drawn again. */
  invalidate(): void;
}

export interface PanelUser {
  userId: string;
  name: string;
}

export interface PanelActions {
  openPanel(id: string, argument?: unknown): void;
  closePanel(id: string): void;
  /** The typed text, or null when the wearer thought better of it. */
  keyboard(request: KeyboardRequest): Promise<string | null>;
  /** Back to the flat screen, there to the given path. */
  exitVr(path?: string): void;
  recenter(): void;
  safeSpot(): void;
  /** False when no way leads there. */
  walkTo(point: Vec3, floorId: string): boolean;
  toggleMicrophone(): void;
  decideKnock(knockId: string, accept: boolean): void;
  /** From 0 to 1. */
  haptic(intensity?: number): void;
}

export interface KeyboardRequest {
  title: string;
  initial?: string;
  /** In characters as people count them. */
  maxLength?: number;
  kind?: 'text' | 'email' | 'password';
  /** Under this name, what was not finished is there again the next time. */
  keptAs?: string;
}
