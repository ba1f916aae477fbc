/*
 * Draws the buttons under a running call from the state in the communications store and sends
 * presses to the meeting media or to the caller's leave function. The store is read anew at each
 * drawing, so a press on the microphone changes nothing here until a later drawing sees the new
 * state.
 */
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';

const BUTTON = { w: 250, h: 72 };

/** The microphone, sound where the browser holds it back, and the way out. */
export function drawCallControls(
  painter: PanelPainter,
  { t }: PanelContext,
  { x, y, w }: Rect,
  leave: () => void,
): void {
  const { peers, needsAudio } = communicationsPanelStore.getState();
  // Only the wearer's own entry counts. If the list has no local peer yet, the button shows muted.
  const isLive = peers.some(({ local, microphone }) => local && microphone);
  const toggle = () => void meetingMedia.microphone(!isLive);
  painter.button('mic', { x, y, ...BUTTON }, t(isLive ? 'micLive' : 'micMuted'), toggle, {
    variant: isLive ? 'active' : 'danger',
    glyph: isLive ? 'mic' : 'micOff',
  });
  if (needsAudio) {
    const unlock = () => void tolerate('Allowing sound', meetingMedia.resumeAudio());
    // Runs from x + 266 to x + 666, while the leave button starts at x + w - 250. The two stay
    // apart only if w is more than 916.
    const middle = { x: x + BUTTON.w + 16, y, w: 400, h: BUTTON.h };
    painter.button('audio', middle, t('audioBlocked'), unlock);
  }
  const end = { x: x + w - BUTTON.w, y, ...BUTTON };
  painter.button('leave', end, t('leave'), leave, { variant: 'danger', glyph: 'exit' });
}
