/*
 * Draws the settings window: tabs on top and, below them, either rows with choices or a guide to
 * the controls. On the first three tabs the rows are built anew from SETTING_ROWS at each draw; a
 * choice writes to the stores and then marks the panel dirty, so the next draw reads what was
 * chosen. The guide is a fixed list with headings among the controls. Both lists are laid out by
 * drawRows in the area left under the tabs.
 */
import { areaBelow, drawHeading, drawRows } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import {
  CONTROLLER_CONTROLS,
  type ControlItem,
  drawControlRow,
  HAND_CONTROLS,
} from '#xr/panels/widgets/control-row.ts';
import { drawTabs } from '#xr/panels/widgets/tabs.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';
import { SETTING_ROWS } from './setting-rows.ts';

const ROW_HEIGHT = 84;
const CONTROL_HEIGHT = 68;
const LABEL_WIDTH = 300;

/**
 * Headings and controls share one list, told apart by the key heading. drawRows takes one height
 * for the whole list, so a heading fills 68 too.
 */
const GUIDE: readonly (ControlItem | { heading: XrTextKey })[] = [
  { heading: 'controllersTitle' },
  ...CONTROLLER_CONTROLS,
  { heading: 'handsTitle' },
  ...HAND_CONTROLS,
];

/** Comfort, display and sound of the headset, and what its buttons do. */
export class XrSettingsPanel extends XrPanel {
  readonly id = 'settings';
  override height = 800;
  tab: 'comfort' | 'display' | 'sound' | 'controls' = 'comfort';

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, actions } = ctx;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    const top = painter.header(t('settings'), { onClose, flush: true });
    const tabs = [
      { value: 'comfort', label: t('tabComfort'), glyph: 'people' },
      { value: 'display', label: t('tabDisplay'), glyph: 'screen' },
      { value: 'sound', label: t('tabSound'), glyph: 'mic' },
      { value: 'controls', label: t('tabControls'), glyph: 'keyboard' },
    ] as const;
    const y = top + drawTabs(painter, 'tab', top, tabs, this.tab, (tab) => this.#show(tab));
    const area = areaBelow(painter, y);
    // With controls taken out here, the type of the tab in the other branch fits the keys of
    // SETTING_ROWS.
    if (this.tab === 'controls') this.#drawGuide(painter, ctx, area);
    else this.#drawSettings(painter, ctx, area, this.tab);
  }

  #drawSettings(
    painter: PanelPainter,
    ctx: PanelContext,
    area: Rect,
    tab: keyof typeof SETTING_ROWS,
  ): void {
    // Runs after the value has been stored. The redraw also swaps rows that depend on it, such as
    // the speed of turning for its step.
    const onChosen = () => {
      ctx.actions.haptic(0.3);
      this.dirty = true;
    };
    drawRows(painter, this, area, SETTING_ROWS[tab](ctx), ROW_HEIGHT, (setting, row) => {
      const middle = row.y + row.h / 2;
      // The label starts at 8 and may be 276 wide, so it ends 16 before the choice at 300.
      const style = { size: TYPE_SCALE.body, weight: 600, maxWidth: LABEL_WIDTH - 24 };
      painter.text(ctx.t(setting.label), row.x + 8, middle, style);
      const choice = { x: row.x + LABEL_WIDTH, y: middle - 32, w: row.w - LABEL_WIDTH, h: 64 };
      setting.drawChoice(painter, choice, onChosen);
    });
  }

  #drawGuide(painter: PanelPainter, ctx: PanelContext, area: Rect): void {
    drawRows(painter, this, area, GUIDE, CONTROL_HEIGHT, (item, row) => {
      if ('heading' in item) drawHeading(painter, ctx.t(item.heading), row.y + 12);
      else drawControlRow(painter, ctx, item, row.x + 8, row.y + row.h / 2, row.w - 8);
    });
  }

  #show(tab: XrSettingsPanel['tab']): void {
    this.tab = tab;
    // The tabs have lists of different lengths, so the new one starts at its top.
    this.scroll = 0;
    this.dirty = true;
  }
}
