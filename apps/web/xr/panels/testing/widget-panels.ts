/*
 * Sample panels that together show the widgets in their different states, filled with fixed data
 * and handlers that do nothing. Each panel draws itself from the painter and the context it is
 * given, so labels follow the context's language, while names, counts and states stay the same on
 * each run. The slot panels are put into their state by hand instead of loading anything, and the
 * window bar is the real one with a stubbed resizer.
 */
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import { GLYPHS, type GlyphName } from '#xr/panels/glyphs/glyph-strokes.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { scrollArea } from '#xr/panels/scroll-area.ts';
import { AsyncSlot } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawChip, presenceColour } from '#xr/panels/widgets/badges.ts';
import {
  CONTROLLER_CONTROLS,
  drawControlRow,
  HAND_CONTROLS,
} from '#xr/panels/widgets/control-row.ts';
import { drawSegmented } from '#xr/panels/widgets/segmented.ts';
import { drawTabs } from '#xr/panels/widgets/tabs.ts';
import { drawTile } from '#xr/panels/widgets/tile.ts';
import { WindowBar } from '#xr/panels/windows/window-bar.ts';

/**
 * A real function and not `undefined`, because `press` of a painted panel throws for a region that
 * has no handler.
 */
const nothing = () => undefined;

/** A list of people, as most apps look. */
class ListPanel extends XrPanel {
  readonly id = 'list';

  /**
   * Works downwards: the header gives the height at which the tabs start, and `drawTabs` gives the
   * height it used, so `y` ends where the list may begin.
   */
  draw(painter: PanelPainter, { t }: PanelContext): void {
    painter.background();
    const subtitle = `12 · ${t('online')}`;
    let y = painter.header(t('people'), { subtitle, onClose: nothing, flush: true });
    const tabs = [
      { value: 'people', label: t('people'), glyph: 'people', count: 12 },
      { value: 'meetings', label: t('meetings'), glyph: 'meeting' },
      { value: 'places', label: t('places'), glyph: 'places', count: 1500 },
    ] as const;
    y += drawTabs(painter, 'tab', y, tabs, 'people', nothing);
    // Starts 12 below the tabs and ends 28 above the panel's lower edge, since y + 12 + height - y
    // - 40 is height - 28.
    const area = { x: 32, y: y + 12, w: this.width - 64, h: this.height - y - 40 };
    // The content height is 100 for each person, so 600 for six. It must match the step between
    // rows below, which are 92 high and so leave a gap of 8.
    scrollArea(painter, this, area, PEOPLE.length * 100, (top) => {
      for (const [index, { name, status }] of PEOPLE.entries()) {
        // `top` comes from the scroll area, so rows are placed from it and not from `area.y`.
        const row = { x: area.x, y: top + index * 100, w: area.w - 20, h: 92 };
        painter.row(`person:${index}`, row, nothing, index === 1);
        const middle = row.y + row.h / 2;
        painter.avatar(name, row.x + 16, middle, 32);
        painter.dot(row.x + 72, middle + 22, 9, presenceColour(status));
        painter.text(name, row.x + 100, middle - 16, { size: 28, weight: 600, maxWidth: 480 });
        const { muted: color } = panelColours;
        painter.text(t('online'), row.x + 100, middle + 20, { size: 23, color });
        const button = { x: row.x + row.w - 240, y: middle - 32, w: 220, h: 64 };
        painter.button(`walk:${index}`, button, t('goTo'), nothing, { size: 24, glyph: 'forward' });
      }
    });
  }
}

/**
 * The statuses reach the different branches of `presenceColour`. One name is written from right to
 * left, and one is long enough to test the `maxWidth` of 480.
 */
const PEOPLE = [
  { name: 'Omar Haddad', status: 'online' },
  { name: 'سارة القحطاني', status: 'away' },
  { name: 'Anna Schwarzenberger-Hohenfels zu Donaudampfschifffahrt', status: 'meeting' },
  { name: 'Ines Carvalho', status: 'busy' },
  { name: 'Tom Becker', status: 'offline' },
  { name: 'Mara Lindqvist', status: 'online' },
];

/** Every widget that is not in the list. */
class WidgetsPanel extends XrPanel {
  readonly id = 'widgets';

  draw(painter: PanelPainter, { t }: PanelContext): void {
    painter.background();
    painter.header(t('settings'), { onBack: nothing, onClose: nothing });
    const variants = ['primary', 'secondary', 'active', 'danger', 'ghost'] as const;
    for (const [index, variant] of variants.entries()) {
      // A step of 204 with a width of 192 leaves 12 between buttons. The tiles further down use
      // the same columns.
      const rect = { x: 40 + index * 204, y: 124, w: 192, h: 72 };
      painter.button(variant, rect, t('retry'), nothing, { variant });
    }
    painter.button('off', { x: 40, y: 212, w: 192, h: 72 }, t('retry'), nothing, {
      variant: 'primary',
      disabled: true,
    });
    painter.iconButton('icon', { x: 244, y: 212, w: 72, h: 72 }, 'mic', nothing, {
      variant: 'secondary',
    });
    drawSegmented(
      painter,
      'seg',
      { x: 340, y: 212, w: 520, h: 72 },
      [
        { value: 1, label: t('people') },
        { value: 2, label: t('meetings') },
        { value: 3, label: t('places') },
      ],
      2,
      nothing,
    );
    drawChip(painter, 880, 248, t('online'), panelColours.success);
    // The index picks the state: the second tile is active and the fourth disabled. Badges count
    // 0, 40, 80, 120 and 160, and the 0 shows that no badge is drawn then.
    const tiles = ['people', 'meeting', 'chat', 'calendar', 'ailune'] as const;
    for (const [index, glyph] of tiles.entries()) {
      drawTile(
        painter,
        glyph,
        { x: 40 + index * 204, y: 304, w: 192, h: 172 },
        glyph,
        t('people'),
        nothing,
        {
          active: index === 1,
          disabled: index === 3,
          badge: index * 40,
        },
      );
    }
    // Takes the names from the glyph table itself, so a new glyph appears here unasked. Fifteen
    // fit in a row: index 16 lands in the second column of the second row, at x 140 and y 602.
    for (const [index, name] of (Object.keys(GLYPHS) as GlyphName[]).entries()) {
      const [x, y] = [72 + (index % 15) * 68, 530 + Math.floor(index / 15) * 72];
      drawGlyph(painter, name, x, y, 44, panelColours.text);
    }
  }
}

class ControlsPanel extends XrPanel {
  readonly id = 'controls';

  draw(painter: PanelPainter, context: PanelContext): void {
    painter.background();
    painter.header(context.t('settings'));
    // Thirteen rows, 49 apart. The 130 is the middle of the first one, not its top, so the last
    // has its middle at 718.
    for (const [index, item] of [...CONTROLLER_CONTROLS, ...HAND_CONTROLS].entries()) {
      drawControlRow(painter, context, item, 40, 130 + index * 49, this.width - 80);
    }
  }
}

class SlotPanel extends XrPanel {
  readonly id: string;
  override width = 700;
  override height = 560;
  readonly #slot = new AsyncSlot<string[]>(nothing);

  /**
   * The state is also the id, which keeps the three slot panels apart.
   */
  constructor(state: 'loading' | 'error' | 'ready') {
    super();
    this.id = state;
    // Written straight into the slot, so the state holds without a request. With no data, `ready`
    // makes `isEmpty` true and is there to show the empty text.
    Object.assign(this.#slot, { state, data: [], error: 'NETWORK', code: 'X' });
  }

  draw(painter: PanelPainter, context: PanelContext): void {
    painter.background();
    const top = painter.header(context.t('notifications'), { onClose: nothing });
    const rect = { x: 40, y: top + 20, w: this.width - 80, h: this.height - top - 40 };
    const isEmpty = (rows: string[]) => rows.length === 0;
    drawSlotState(painter, context, rect, this.#slot, isEmpty, context.t('empty'), nothing);
  }
}

/** A bar at its window's usual size. */
function aBar(): WindowBar {
  // Allows only smaller steps, so the bar shows one resize button enabled and the other disabled.
  const bar = new WindowBar('calendar', { resize() {}, canResize: (_, step) => step < 0 });
  return Object.assign(bar, { title: 'Calendar', focused: true });
}

/**
 * Made once when the module loads, so all who import the list share these panels and their state.
 * Their ids differ from one another.
 */
export const WIDGET_PANELS: readonly XrPanel[] = [
  new ListPanel(),
  new WidgetsPanel(),
  new ControlsPanel(),
  new SlotPanel('loading'),
  new SlotPanel('error'),
  new SlotPanel('ready'),
  aBar(),
];
