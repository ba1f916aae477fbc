/*
 * Draws the strip at the top of the dock from the live connection and the voice store. A good
 * connection gets just a coloured dot, while any other state is also put into words. Both stores
 * are read at draw time, so the caller must redraw when they change.
 */
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';

const START = 40;
const STYLE = { size: 18, weight: 600 };

/** How the headset is connected to the office, and whether the wearer can hear it. */
export function drawDockStatus(painter: PanelPainter, { t }: PanelContext, height: number): void {
  const { success, warning, warningSoft, danger, muted } = panelColours;
  const { connection } = useLiveStore.getState();
  const middle = height / 2 + 2;
  const colours: Partial<Record<typeof connection, string>> = {
    connected: success,
    failed: danger,
  };
  // States other than connected and failed share the warning colour and the reconnecting text.
  painter.dot(START, middle, 6, colours[connection] ?? warning);
  if (connection !== 'connected') {
    const text = t(connection === 'failed' ? 'offlineStatus' : 'reconnecting');
    painter.text(text, START + 16, middle, { ...STYLE, color: muted });
  }

  if (!voiceStore.getState().needsAudioGesture) return;
  const text = t('audioBlocked');
  // The pill follows the translated text, with 16 to spare at each end.
  const w = painter.measure(text, STYLE) + 32;
  const x = (painter.width - w) / 2;
  painter.box({ x, y: middle - 15, w, h: 30 }, warningSoft, 15);
  painter.text(text, painter.width / 2, middle, { ...STYLE, align: 'center', color: warning });
}
