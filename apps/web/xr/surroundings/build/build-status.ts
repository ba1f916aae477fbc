/*
 * Draws the strip that tells what building is doing and offers the actions that fit. `statusOf`
 * picks one of three states: placing a piece, a selected piece, or a hint on how to begin. The
 * buttons are laid out first, from the right edge inwards, and the text gets the width that
 * remains.
 */
import { localName } from '#rules/texts/local-name.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import type { XrBuildController } from './xr-build-controller.ts';

interface Status {
  /**
   * With a caption the strip has two lines, 18 above and 14 below the middle. Without one the text
   * sits on the middle.
   */
  caption?: string;
  text: string;
  actions: readonly Action[];
}

interface Action {
  id: string;
  label: string;
  run(): void;
  isDangerous?: boolean;
}

const PADDING = 20;
const GAP = 10;
const BUTTON = { height: 56, size: 24, weight: 600, padding: 36, least: 100 };

/** What is being placed, or selected, or how to begin. */
export function drawBuildStatus(
  painter: PanelPainter,
  ctx: PanelContext,
  build: XrBuildController,
  strip: Rect,
): void {
  const { caption, text, actions } = statusOf(build, ctx);
  painter.box(strip, panelColours.surfaceRaised);
  const middle = strip.y + strip.h / 2;
  let end = strip.x + strip.w - GAP;
  // Walked backwards because `end` moves left, so the buttons appear in the order of the list. In
  // a strip at x 32 that is 936 wide, `end` starts at 958. A button of 100 then begins at 858, and
  // the next one ends at 848.
  for (const { id, label, run, isDangerous } of actions.toReversed()) {
    const w = Math.max(BUTTON.least, painter.measure(label, BUTTON) + BUTTON.padding);
    const rect = { x: end - w, y: middle - BUTTON.height / 2, w, h: BUTTON.height };
    const variant = isDangerous ? 'danger' : 'secondary';
    painter.button(id, rect, label, run, { variant, size: BUTTON.size, disabled: build.busy() });
    end -= w + GAP;
  }
  const x = strip.x + PADDING;
  const maxWidth = end - x;
  if (caption)
    painter.text(caption, x, middle - 18, { size: 22, color: panelColours.muted, maxWidth });
  // A status without actions is merely a hint, so it is drawn more quietly.
  const color = actions.length > 0 ? panelColours.text : panelColours.muted;
  painter.text(text, x, caption ? middle + 14 : middle, { size: 24, color, maxWidth });
}

function statusOf(build: XrBuildController, ctx: PanelContext): Status {
  const placing = build.placing();
  // Asked before the selection, which can still be there: while a piece is being placed, its hint
  // and cancel button take the strip.
  if (placing) {
    const cancel = {
      id: 'placing:cancel',
      label: ctx.t('cancel'),
      run: () => build.cancelPlacing(),
    };
    const key = build.isByHand() ? 'placingHintByHand' : 'placingHint';
    return {
      text: ctx.t(key, { name: localName(ctx.rtl ? 'ar' : 'en', placing) }),
      actions: [cancel],
    };
  }
  const selected = build.selected();
  if (!selected) {
    return { text: ctx.t(build.isByHand() ? 'selectHintByHand' : 'selectHint'), actions: [] };
  }
  // Built anew on each call, so reversing the array in place below does not carry over to the next
  // drawing. Hung pieces are offered no turns.
  const turns = [
    { id: 'piece:left', label: ctx.t('turnLeft'), run: () => build.turn(-90) },
    { id: 'piece:right', label: ctx.t('turnRight'), run: () => build.turn(90) },
  ];
  const actions = [
    // What turns left stays on the left.
    ...(selected.isHung ? [] : ctx.rtl ? turns.reverse() : turns),
    { id: 'piece:copy', label: ctx.t('duplicate'), run: () => build.duplicate() },
    { id: 'piece:delete', label: ctx.t('remove'), run: () => build.remove(), isDangerous: true },
  ];
  return { caption: ctx.t('selected'), text: selected.name, actions };
}
