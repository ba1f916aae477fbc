/*
 * Paints one campaign as a two-line row: name and progress bar above, status chip, counts and any
 * error below. The text lines are placed 22 above and below the row's middle, and the bar is lined
 * up with the name. Nothing is kept between calls, so the row follows whatever campaign and
 * rectangle it is given.
 */
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawChip } from '#xr/panels/widgets/badges.ts';

export const CAMPAIGN_HEIGHT = 104;
const BAR = { w: 260, h: 10 };

export function drawCampaign(
  painter: PanelPainter,
  { t }: PanelContext,
  { name, status, lastError, progress }: Campaign,
  row: Rect,
): void {
  const { accentText, danger, muted } = panelColours;
  const middle = row.y + row.h / 2;
  const x = row.x + 8;
  const style = { size: TYPE_SCALE.item, weight: 600, maxWidth: row.w - BAR.w - 60 };
  painter.text(name, x, middle - 22, style);
  // An error outranks the status: a campaign that is still sending but has a last error gets the
  // danger colour.
  const colour = lastError ? danger : status === 'sending' ? accentText : muted;
  const chip = drawChip(painter, x, middle + 22, t(`campaign_${status}`), colour);
  const end = row.x + row.w - 12;
  // A total of zero would make the share a division by zero, so such a campaign shows neither
  // counts nor bar.
  if (progress && progress.total > 0) {
    const { sent, total, failed } = progress;
    const lost = failed > 0 ? ` · ${formatNumber(failed)} ✕` : '';
    const text = `${formatNumber(sent)} / ${formatNumber(total)}${lost}`;
    const small = { size: TYPE_SCALE.caption, color: muted };
    painter.text(text, x + chip + 16, middle + 22, small);
    drawProgress(painter, end - BAR.w, middle - 22, sent / total);
  }
  if (!lastError) return;
  painter.text(lastError, end, middle + 22, {
    size: TYPE_SCALE.caption,
    align: 'end',
    color: danger,
    maxWidth: row.w / 2,
  });
}

/** The filled part is never shorter than its round end. */
function drawProgress(painter: PanelPainter, x: number, middle: number, share: number): void {
  const bar = { x, y: middle - BAR.h / 2, ...BAR };
  painter.box(bar, panelColours.skeleton, BAR.h / 2);
  // With 1 of 1000 sent the share gives 0.26, which is raised to 10, the bar's height. A share
  // above 1 is cut to 1, so the fill stops at 260.
  const w = Math.max(BAR.h, BAR.w * Math.min(1, share));
  painter.box({ ...bar, w }, panelColours.accent, BAR.h / 2);
}
