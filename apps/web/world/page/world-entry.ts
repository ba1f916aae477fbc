import type { ReactNode } from 'react';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { StudioHost } from '#world/engine/building/drafts.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';

export interface LiveWorldEntry {
  kind: 'live';
  organizationId: string;
  worldId: string;
  appearance: AvatarAppearance;
  /** Only for guests. */
  guestToken?: string;
}

/** What the office page loads, and how. It is read once: another office needs a new page. */
export type WorldEntry =
  | LiveWorldEntry
  | { kind: 'demo'; snapshot: WorldDocument; appearance: AvatarAppearance }
  | {
      kind: 'studio';
      snapshot: WorldDocument;
      host: StudioHost;
      onReady(engine: WorldEngine): void;
    }
  | { kind: 'preview'; snapshot: WorldDocument };

/** The way out that the page's caller offers. */
export interface WorldExit {
  label: string;
  badge?: string;
  onExit(): void;
  /** A further way out, for when the office does not open or the screen is too small. */
  afterFailure?: ReactNode;
}
