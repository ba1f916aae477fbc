/*
 * Shows all apps as a grid of tiles, those of the dock included, with two quick actions below.
 * Building joins the list only while the surroundings allow it, which is asked again on each draw.
 * Opening an app or recentring also closes the launcher, whereas changing the view keeps it open
 * and redraws it.
 */
import { xrStore } from '#world/state/xr-store.ts';
import { BUILD_APP, XR_APPS } from '#xr/apps/app-list.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { drawTile } from '#xr/panels/widgets/tile.ts';

export interface LauncherSurroundings {
  openWindows(): readonly string[];
  canBuild(): boolean;
}

const MARGIN = 32;
const COLUMNS = 4;
const GAP = 12;
const TILE_HEIGHT = 112;
const BUTTON_HEIGHT = 72;
/**
 * Distance of the buttons' top from the panel's lower edge at the least: 104 − 72 leaves the
 * margin of 32 beneath them.
 */
const LOWEST_BUTTONS = 104;

/** Every app, beside the five of the dock. */
export class LauncherPanel extends XrPanel {
  readonly id = 'launcher';
  override width = 760;
  override height = 610;
  override viewDistance = 1.1;
  readonly #surroundings: LauncherSurroundings;

  constructor(surroundings: LauncherSurroundings) {
    super();
    this.#surroundings = surroundings;
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    painter.background();
    const top = painter.header(ctx.t('allApps'), { onClose: () => this.#close(ctx) }) + 16;
    const { canBuild, openWindows } = this.#surroundings;
    const apps = canBuild() ? [...XR_APPS, BUILD_APP] : XR_APPS;
    // (760 − 64 − 36) / 4 = 165 for each tile. The tile at index 5 thus stands in the second
    // column and second row, at x = 32 + 177 = 209 and y = top + 124.
    const w = (this.width - 2 * MARGIN - (COLUMNS - 1) * GAP) / COLUMNS;
    for (const [index, { id, glyph, dockLabel }] of apps.entries()) {
      const x = MARGIN + (index % COLUMNS) * (w + GAP);
      const y = top + Math.floor(index / COLUMNS) * (TILE_HEIGHT + GAP);
      const open = () => {
        ctx.actions.openPanel(id);
        this.#close(ctx);
      };
      const active = openWindows().includes(id);
      const rect = { x, y, w, h: TILE_HEIGHT };
      drawTile(painter, `open:${id}`, rect, glyph, ctx.t(dockLabel), open, {
        compact: true,
        active,
      });
    }
    const rows = Math.ceil(apps.length / COLUMNS);
    const below = top + rows * (TILE_HEIGHT + GAP) + 8;
    // Eleven or twelve apps both fill three rows, which puts the buttons at top + 380 but never
    // below 506. A fourth row could reach under them, so the panel's height has to grow with it.
    this.#drawActions(painter, ctx, Math.min(below, this.height - LOWEST_BUTTONS));
  }

  #drawActions(painter: PanelPainter, ctx: PanelContext, y: number): void {
    const w = (this.width - 2 * MARGIN - GAP) / 2;
    const recenter = () => {
      ctx.actions.recenter();
      this.#close(ctx);
    };
    const bring = { x: MARGIN, y, w, h: BUTTON_HEIGHT };
    const style = { size: 24 };
    painter.button('quick:recenter', bring, ctx.t('bringWindows'), recenter, {
      ...style,
      glyph: 'recenter',
    });

    const { preferences, setComfort } = xrStore.getState();
    // The button offers the view not in use, and its label names that one and not the current one.
    const other = preferences.comfort.view === 'first' ? 'third' : 'first';
    const change = () => {
      setComfort({ view: other });
      // The label was worked out during this draw, so without another the button would go on
      // offering the view just chosen.
      ctx.invalidate();
    };
    const label = ctx.t(other === 'third' ? 'thirdPerson' : 'firstPerson');
    painter.button('quick:view', { ...bring, x: MARGIN + w + GAP }, label, change, {
      ...style,
      glyph: 'eye',
    });
  }

  #close({ actions }: PanelContext): void {
    actions.closePanel(this.id);
  }
}
