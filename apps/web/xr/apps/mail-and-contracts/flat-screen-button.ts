import { companyHomePath } from '#core/session/paths.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';

const HEIGHT = 68;
/** What a list above it leaves free. */
export const FLAT_BUTTON_ROOM = HEIGHT + 12;

/** The path begins below the company's home. Leaves VR. */
export function openOnFlatScreen({ org, actions }: PanelContext, path: string): void {
  if (org) actions.exitVr(companyHomePath(org) + path);
}

/** At the bottom of a panel whose work is done elsewhere. */
export function drawFlatScreenButton(painter: PanelPainter, ctx: PanelContext, path: string): void {
  const button = { x: 32, y: painter.height - 24 - HEIGHT, w: 420, h: HEIGHT };
  const leave = () => openOnFlatScreen(ctx, path);
  painter.button('flat', button, ctx.t('openOnScreen'), leave, { glyph: 'screen', size: 24 });
}
