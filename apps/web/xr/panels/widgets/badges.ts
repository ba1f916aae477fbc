/*
 * Draws small pills for labels and counts, and picks the colour that stands for a person's
 * presence. Both pills measure their text first and size the box from it, with `y` as the middle
 * and `x` as the left edge. `drawChip` gives its width back so that a caller can place something
 * after it.
 */
import { knownPresence, PRESENCE, type Presence } from '#rules/office/presence.ts';
import { shownCount } from '#rules/texts/formats.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { panelColours } from '#xr/panels/theme.ts';

/**
 * Used for measuring and for drawing alike, or the text would not match its pill.
 */
const CHIP_TEXT = { size: 22, weight: 600 };
const COUNT_TEXT = { size: 20, weight: 700 };

/** A label in a pill whose middle is at `y`; gives its width. */
export function drawChip(
  painter: PanelPainter,
  x: number,
  y: number,
  text: string,
  color: string = panelColours.muted,
): number {
  const w = painter.measure(text, CHIP_TEXT) + 28;
  painter.box({ x, y: y - 19, w, h: 38 }, panelColours.surfaceRaised, 19, panelColours.edge);
  painter.text(text, x + 14, y, { ...CHIP_TEXT, color });
  return w;
}

export function drawCountBadge(painter: PanelPainter, x: number, y: number, count?: number): void {
  // Zero draws nothing, just like a missing count.
  if (!count) return;
  const label = shownCount(count);
  // At least as wide as it is high, so a single digit sits in a circle: a label 10 wide would give
  // 28 and gets 36, one 40 wide gets 58.
  const w = Math.max(36, painter.measure(label, COUNT_TEXT) + 18);
  painter.box({ x, y: y - 18, w, h: 36 }, panelColours.badge, 18);
  const { badgeInk: color } = panelColours;
  painter.text(label, x + w / 2, y, { ...COUNT_TEXT, align: 'center', color });
}

const COLOURS: Record<Presence['choice'], string> = {
  available: panelColours.success,
  away: panelColours.warning,
  busy: panelColours.danger,
};

export function presenceColour(status: string | null | undefined): string {
  // A private status looks the same as being offline or having no status.
  if (!status || status === 'offline' || status === 'private') return panelColours.faint;
  if (status === 'in_meeting' || status === 'meeting') return panelColours.meeting;
  return COLOURS[PRESENCE[knownPresence(status)].choice];
}
