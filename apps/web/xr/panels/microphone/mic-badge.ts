/*
 * Turns the current microphone status into something a panel can paint. micBadge() asks
 * micStatus() for the status, picks its row in LOOKS, then has the text keys translated by the
 * caller's t and the colour names resolved through panelColours. Nothing is kept here, so a badge
 * shows one moment and has to be built again to follow a change.
 */
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { type PanelColour, panelColours } from '#xr/panels/theme.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import { type MicStatusName, micStatus } from './mic-status.ts';

export interface MicBadge {
  status: MicStatusName;
  glyph: GlyphName;
  label: string;
  /** For a small button. */
  short: string;
  color: string;
  fill: string;
  speaking: boolean;
}

interface BadgeLook {
  glyph: GlyphName;
  label: XrTextKey;
  short: XrTextKey;
  color: PanelColour;
  fill: PanelColour;
}

/**
 * Spread first in the rows that use it, so a row can override a field: denied ends up with the
 * short text micAllow, while busy keeps micCheck.
 */
const PROBLEM = {
  glyph: 'micOff',
  color: 'warning',
  fill: 'warningSoft',
  short: 'micCheck',
} as const;
const LIVE = { glyph: 'mic', color: 'success', fill: 'accentSoft', short: 'micLive' } as const;
const MUTED: BadgeLook = {
  glyph: 'micOff',
  label: 'micMuted',
  short: 'micMuted',
  color: 'danger',
  fill: 'dangerSoft',
};

/**
 * Keyed by every status name, so a status added in mic-status.ts does not compile until it has a
 * look here.
 */
const LOOKS: Readonly<Record<MicStatusName, BadgeLook>> = {
  on: { ...LIVE, label: 'micLive' },
  alone: { ...LIVE, label: 'micAlone' },
  connecting: {
    glyph: 'mic',
    label: 'micConnecting',
    short: 'micConnecting',
    color: 'muted',
    fill: 'surfaceRaised',
  },
  off: MUTED,
  // The wearer may press again, as if it were muted.
  unanswered: MUTED,
  denied: { ...PROBLEM, label: 'micDenied', short: 'micAllow' },
  missing: { ...PROBLEM, label: 'micMissing' },
  busy: { ...PROBLEM, label: 'micBusy' },
  insecure: { ...PROBLEM, label: 'micInsecure' },
  paused: { ...PROBLEM, label: 'voicePaused' },
  unavailable: { ...PROBLEM, label: 'voiceUnavailable' },
  private: { ...PROBLEM, label: 'micPrivate' },
};

/** The microphone as panels show it. */
export function micBadge({ t }: Pick<PanelContext, 't'>): MicBadge {
  const { status, speaking } = micStatus();
  const { glyph, label, short, color, fill } = LOOKS[status];
  return {
    status,
    glyph,
    label: t(label),
    short: t(short),
    color: panelColours[color],
    fill: panelColours[fill],
    speaking,
  };
}
