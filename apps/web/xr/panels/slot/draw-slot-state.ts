/*
 * Stands between a slot and the code that draws its data: it paints a failure, a placeholder or an
 * empty notice itself and returns false, or paints nothing and returns true. The result also
 * narrows the type, so the caller may read the data without a null check.
 */
import type { GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import type { AsyncSlot } from './async-slot.ts';

/** True when there is something to draw; until then it shows why there is nothing. */
export function drawSlotState<Data>(
  painter: PanelPainter,
  { t }: Pick<PanelContext, 't'>,
  rect: Rect,
  slot: AsyncSlot<Data>,
  isEmpty: (data: Data) => boolean,
  emptyText: string,
  retry: () => void,
  emptyGlyph: GlyphName = 'inbox',
): slot is AsyncSlot<Data> & { data: Data } {
  if (slot.state === 'error' && slot.code === 'FORBIDDEN') {
    // Trying again would not help.
    painter.state(rect, slot.error ?? t('error'), undefined, undefined, 'alert');
    return false;
  }
  if (slot.state === 'error') {
    // A missing part leaves no stray separator: without a code, the text stands alone.
    const detail = [slot.error, slot.code].filter(Boolean).join(' · ');
    painter.state(rect, t('error'), detail, { label: t('retry'), run: retry }, 'alert');
    return false;
  }
  // Covers idle too, so a slot that was never loaded looks like a loading one.
  if (slot.state !== 'ready') {
    painter.skeleton(rect);
    return false;
  }
  // The cast holds because load sets the data together with the ready state.
  if (!isEmpty(slot.data as Data)) return true;
  painter.state(rect, emptyText, undefined, undefined, emptyGlyph);
  return false;
}
