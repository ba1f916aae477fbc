/*
 * Draws the build window from top to bottom: header, tools, status strip, category chips and a
 * scrolling grid of furniture. What it shows is read from the controller at each drawing, and
 * presses go straight back to it. The panel itself keeps just the chosen category and whether
 * building was by hand at the last tick. Changes to either mark it dirty, so that it is drawn
 * again.
 */
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { catalogCategoryLabel } from '#world/vocabulary/furniture-catalogue.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { scrollArea } from '#xr/panels/scroll-area.ts';
import { drawBuildStatus } from './build-status.ts';
import { placeableFurniture } from './furniture-choice.ts';
import { drawFurnitureGrid, gridHeight } from './furniture-grid.ts';
import type { XrBuildController } from './xr-build-controller.ts';

const MARGIN = 32;
const GAP = 12;
const BUTTON_HEIGHT = 64;
const MOST_CATEGORIES = 6;
/**
 * Serves as the text style for measuring as well as the chip's dimensions, so the width is worked
 * out with the size that is drawn.
 */
const CHIP = { size: 24, weight: 600, padding: 36, least: 90 };
const STRIP_HEIGHT = 76;

/** The window of build mode: its tools, the piece in hand and the furniture to choose from. */
export class BuildPanel extends XrPanel {
  readonly id = 'build';
  override height = 840;
  /** Set by the session. */
  controller: XrBuildController | null = null;
  /** Null for all. */
  category: string | null = null;
  #isByHand = false;

  /** Controllers are put down and taken up again at any time. */
  override tick(): void {
    const isByHand = this.controller?.isByHand() ?? false;
    // The hints in the status strip are worded differently for bare hands, so a switch needs a new
    // drawing.
    if (isByHand !== this.#isByHand) this.dirty = true;
    this.#isByHand = isByHand;
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    painter.background();
    const { controller } = this;
    // Until the session has set a controller, the window is just its background.
    if (!controller) return;
    const subtitle = ctx.t(controller.dirty() ? 'buildDraft' : 'buildClean');
    const onClose = () => void controller.exit();
    const headerHeight = painter.header(ctx.t('buildTitle'), { subtitle, onClose });
    // Each row starts a gap below the one before. With a header 100 high, the tools begin at 112,
    // the status strip at 188 and the furniture at 276.
    const tools = headerHeight + GAP;
    drawTools(painter, ctx, controller, tools);
    const strip = tools + BUTTON_HEIGHT + GAP;
    const area = { x: MARGIN, y: strip, w: this.width - 2 * MARGIN, h: STRIP_HEIGHT };
    drawBuildStatus(painter, ctx, controller, area);
    this.#drawFurniture(painter, ctx, controller, strip + STRIP_HEIGHT + GAP);
  }

  #drawFurniture(
    painter: PanelPainter,
    ctx: PanelContext,
    controller: XrBuildController,
    y: number,
  ) {
    const furniture = placeableFurniture();
    this.#drawCategories(painter, ctx, y, furniture);
    // With no category chosen, each asset is compared with its own category and so passes.
    const shown = furniture.filter(({ category }) => (this.category ?? category) === category);
    const top = y + BUTTON_HEIGHT + GAP;
    // The grid takes the height that is left, less 20 at the bottom. If `top` is 352, a window of
    // 840 leaves 468.
    const area = { x: MARGIN, y: top, w: this.width - 2 * MARGIN, h: this.height - top - 20 };
    scrollArea(painter, this, area, gridHeight(shown.length, area.w), (start) =>
      drawFurnitureGrid(painter, area, start, shown, {
        placingId: controller.placing()?.id,
        disabled: controller.busy(),
        choose: (assetId) => controller.startPlacing(assetId),
        // Thumbnails may arrive after the drawing that asked for them, and the window must then be
        // painted again.
        repaint: () => ctx.invalidate(),
      }),
    );
  }

  /** As many as fit beside the heading. */
  #drawCategories(painter: PanelPainter, ctx: PanelContext, y: number, all: CatalogAsset[]) {
    const heading = ctx.t('furniture');
    const style = { size: TYPE_SCALE.section, weight: 700 };
    painter.text(heading, MARGIN + 8, y + BUTTON_HEIGHT / 2, style);
    // A set keeps the order of first appearance. The furniture comes sorted by category, so the
    // chips follow that same order.
    const categories = [...new Set(all.map(({ category }) => category))].slice(0, MOST_CATEGORIES);
    let x = MARGIN + 8 + painter.measure(heading, style) + 24;
    // Null stands for the chip that shows everything. It comes first, so it is the last to be lost
    // when space is short.
    for (const category of [null, ...categories]) {
      const label = category ? catalogCategoryLabel(category, ctx.rtl) : ctx.t('allItems');
      const w = Math.max(CHIP.least, painter.measure(label, CHIP) + CHIP.padding);
      // Ends the row at the first chip that would cross the right margin, even if a later, shorter
      // one would fit.
      if (x + w > this.width - MARGIN) return;
      const variant = category === this.category ? 'active' : 'secondary';
      const rect = { x, y: y + 6, w, h: BUTTON_HEIGHT - 12 };
      const choose = () => this.#choose(category);
      painter.button(`cat:${category ?? 'all'}`, rect, label, choose, { variant, size: CHIP.size });
      x += w + GAP;
    }
  }

  #choose(category: string | null): void {
    this.category = category;
    // A position scrolled to in the old list could lie beyond the end of a shorter one.
    this.scroll = 0;
    this.dirty = true;
  }
}

function drawTools(painter: PanelPainter, ctx: PanelContext, build: XrBuildController, y: number) {
  const busy = build.busy();
  // Four buttons share the width with three gaps between them. At a width of 1000 each gets (1000
  // - 64 - 36) / 4 = 225, and the second starts at 32 + 237 = 269.
  const w = (painter.width - 2 * MARGIN - 3 * GAP) / 4;
  const place = (index: number) => ({ x: MARGIN + index * (w + GAP), y, w, h: BUTTON_HEIGHT });
  painter.button('tool:undo', place(0), ctx.t('undo'), () => build.undo(), {
    glyph: 'undo',
    disabled: busy || !build.canUndo(),
  });
  painter.button('tool:redo', place(1), ctx.t('redo'), () => build.redo(), {
    glyph: 'redo',
    disabled: busy || !build.canRedo(),
  });
  painter.button('tool:done', place(2), ctx.t('done'), () => void build.exit(), {
    glyph: 'check',
    disabled: busy,
  });
  // Publishing changes the label and locks this button on its own. The other tools depend on
  // `busy`.
  const publishing = build.publishing();
  const label = ctx.t(publishing ? 'publishing' : 'publish');
  painter.button('tool:publish', place(3), label, () => void build.publish(), {
    variant: 'primary',
    glyph: 'upload',
    disabled: busy || publishing,
  });
}
