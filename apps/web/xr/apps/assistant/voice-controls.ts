/*
 * Draws the voice part of the assistant panel on a canvas: an orb, a line of status text, an
 * optional count of approvals, the call buttons and a possible error. drawVoice reads the call
 * from voiceSessionStore on each draw and works downwards with one running y, so every optional
 * line pushes down what follows it. The caller gets the height used and can place its own content
 * below. Nothing is kept here between draws; the buttons act on the session through the voice
 * functions, and a later draw shows the outcome.
 */
import { assistantText } from '#assistant/assistant-texts.ts';
import { endVoiceSession, startVoiceSession } from '#assistant/voice-session.ts';
import { voicePhaseText } from '#assistant/voice-status.ts';
import {
  isAssistantCallActive,
  setVoiceMuted,
  type VoicePhase,
  voiceSessionStore,
} from '#assistant/voice-store.ts';
import type { AssistantStatus } from '#contracts/assistant/assistant.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { type PanelColour, panelColours } from '#xr/panels/theme.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

/**
 * A phase left out here has no status of its own; drawVoice then falls back to the 'ailune' text.
 */
const VOICE_PHASE_TEXTS: Readonly<Partial<Record<VoicePhase, XrTextKey>>> = {
  connecting: 'ailuneConnecting',
  listening: 'ailuneListening',
  hearing: 'ailuneHearing',
  thinking: 'ailuneThinking',
  speaking: 'ailuneSpeaking',
};
/**
 * Phases without an entry get the plain 'edge' colour in drawOrb.
 */
const RING_COLOURS: Readonly<Partial<Record<VoicePhase, PanelColour>>> = {
  speaking: 'accent',
  hearing: 'success',
  thinking: 'warning',
};
const ORB_RADIUS = 52;
const BUTTON = { w: 320, h: 68 };
const LINE = 36;

/** The orb and the call below it; gives the height used. */
export function drawVoice(
  painter: PanelPainter,
  ctx: PanelContext,
  area: Rect,
  { voice, pendingApprovals }: AssistantStatus,
  agentId: string | null,
): number {
  // With voice available, no call, no approvals and no error, the height comes to 56 + 84 + 28 +
  // 116 = 284; an approvals line or an error adds 36 each.
  const { t, language } = ctx;
  const { warning, danger } = panelColours;
  const call = voiceSessionStore.getState();
  const x = area.x + area.w / 2;
  const line = { size: TYPE_SCALE.caption, align: 'center', maxWidth: area.w } as const;
  let y = area.y + ORB_RADIUS + 4;
  drawOrb(painter, x, y, call.phase);
  y += ORB_RADIUS + 32;
  const key = isAssistantCallActive(call) ? VOICE_PHASE_TEXTS[call.phase] : undefined;
  painter.text(t(key ?? 'ailune'), x, y, { ...line, size: TYPE_SCALE.item, weight: 600 });
  if (pendingApprovals > 0) {
    y += LINE;
    const text = `${formatNumber(pendingApprovals)} ${t('ailuneApprovals')}`;
    painter.text(text, x, y, { ...line, color: warning });
  }
  y += 28;
  // Both helpers return the height they took, which keeps the error line clear of whichever one
  // was drawn.
  y += voice ? drawCallButtons(painter, ctx, x, y, agentId) : drawNoVoice(painter, ctx, x, y);
  if (call.error) {
    // The phase is overridden for the text alone, so the error is worded as one whatever phase the
    // store holds.
    const text = voicePhaseText({ ...call, phase: 'error' }, assistantText(language));
    painter.text(text, x, y + LINE / 2, { ...line, color: danger });
    y += LINE;
  }
  return y - area.y;
}

function drawOrb(painter: PanelPainter, x: number, y: number, phase: VoicePhase): void {
  const { surfaceRaised, accentText } = panelColours;
  const ring = panelColours[RING_COLOURS[phase] ?? 'edge'];
  // Two boxes with radii 52 and 49 around the same centre put one ring inside the other, which
  // makes the outline look thicker.
  for (const r of [ORB_RADIUS, ORB_RADIUS - 3]) {
    const size = 2 * r;
    painter.box({ x: x - r, y: y - r, w: size, h: size }, surfaceRaised, r, ring);
  }
  drawGlyph(painter, 'ailune', x, y, 56, accentText);
}

function drawCallButtons(
  painter: PanelPainter,
  { t, org, language }: PanelContext,
  x: number,
  y: number,
  agentId: string | null,
): number {
  const call = voiceSessionStore.getState();
  if (isAssistantCallActive(call)) {
    // Mute ends 8 left of the centre and the end button starts 8 right of it, so the pair stays
    // centred with a gap of 16.
    const mute = { x: x - BUTTON.w - 8, y, ...BUTTON };
    // Captured at draw time: the press sets the opposite of what the label showed, so the panel
    // has to be drawn again after a change for the next press to toggle back.
    const { muted } = call;
    painter.button('mute', mute, t(muted ? 'unmute' : 'mute'), () => setVoiceMuted(!muted), {
      variant: muted ? 'secondary' : 'active',
      glyph: muted ? 'micOff' : 'mic',
    });
    const end = { ...mute, x: x + 8 };
    painter.button('end', end, t('ailuneEnd'), () => endVoiceSession('user'), {
      variant: 'danger',
    });
    return BUTTON.h + 16;
  }
  const start = () => {
    // Spreading a null agentId adds nothing, so the key is absent from the request rather than
    // present with null.
    const request = { locale: language, ...(agentId && { agentId }) };
    // Without an org the press does nothing.
    if (org) void startVoiceSession(org, request);
  };
  const talk = { x: x - BUTTON.w / 2, y, ...BUTTON };
  painter.button('talk', talk, t('ailuneTalk'), start, { variant: 'primary', glyph: 'record' });
  drawNote(painter, t('ailuneMicConsent'), x, y + BUTTON.h + 26);
  return BUTTON.h + 48;
}

function drawNoVoice(painter: PanelPainter, { t }: PanelContext, x: number, y: number): number {
  drawNote(painter, t('ailuneNoVoice'), x, y + LINE / 2);
  return LINE + 12;
}

function drawNote(painter: PanelPainter, text: string, x: number, y: number): void {
  const { muted: color } = panelColours;
  // Measured from the whole panel, not from the caller's area, leaving 40 on each side when x is
  // the panel's centre.
  const maxWidth = painter.width - 80;
  painter.text(text, x, y, { size: TYPE_SCALE.min, align: 'center', color, maxWidth });
}
