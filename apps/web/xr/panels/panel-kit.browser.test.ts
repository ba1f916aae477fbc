/*
 * Draws small panels on a canvas and checks what can be seen and pressed afterwards. A test hands
 * its drawing to a panel as a callback, or takes the ready-made widget panels, and compares the
 * problems, hit regions or pixels that onCanvas returns. Scroll and window mode stay on the panel,
 * so it can be changed and drawn again.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { hitAt } from './painter/hit-region.ts';
import type { PanelPainter } from './painter/panel-painter.ts';
import { XrPanel } from './panel.ts';
import { loadXrFonts } from './panel-fonts.ts';
import { scrollArea } from './scroll-area.ts';
import { onCanvas } from './testing/on-canvas.ts';
import { WIDGET_PANELS } from './testing/widget-panels.ts';

/**
 * Expected coordinates rest on its 400 by 300 pixels, above all the mirrored ones.
 */
class TestPanel extends XrPanel {
  readonly id = 'test';
  override width = 400;
  override height = 300;
  override draw: (painter: PanelPainter) => void;

  constructor(draw: (painter: PanelPainter) => void) {
    super();
    this.draw = draw;
  }
}

const nothing = () => undefined;
const speak = (language: 'en' | 'ar') => usePreferences.setState({ language });

beforeAll(loadXrFonts);
// The language sits in a store that the tests share, so one that ends in Arabic would pass it on.
beforeEach(() => speak('en'));

test.each(['en', 'ar'] as const)('in "%s" no widget cuts or crosses a text', (language) => {
  speak(language);
  const problems = WIDGET_PANELS.flatMap((panel) => onCanvas(panel).problems);
  expect(problems).toEqual([]);
});

test('small buttons are easy to hit, from the side where the language puts them', () => {
  const panel = new TestPanel((painter) => {
    painter.button('small', { x: 100, y: 100, w: 20, h: 20 }, '', nothing);
  });
  // The button's middle is at 110 and the region reaches 32 to each side, hence 78 and 64.
  expect(onCanvas(panel).hits[0]?.rect).toEqual({ x: 78, y: 78, w: 64, h: 64 });
  speak('ar');
  // Mirrored in the panel's width: 400 - 78 - 64 = 258.
  expect(onCanvas(panel).hits[0]?.rect).toEqual({ x: 258, y: 78, w: 64, h: 64 });
});

test('what lies on top is pressed, and shields the rest while it is disabled', () => {
  const panel = new TestPanel((painter) => {
    painter.header('Title', { onClose: nothing });
    painter.button('off', { x: 0, y: 200, w: 100, h: 64 }, 'Off', nothing, { disabled: true });
  });
  const { hits } = onCanvas(panel);
  const idAt = (x: number, y: number) => hitAt(hits, x, y)?.id;
  // Edges count as hit: the button ends at x 100 and y 264, and one pixel further right there is
  // nothing.
  expect([idAt(10, 50), idAt(380, 84), idAt(100, 264), idAt(101, 264)]).toEqual([
    '__drag',
    '__close',
    'off',
    undefined,
  ]);
  expect(hitAt(hits, 50, 230)).toMatchObject({ disabled: true });
  panel.windowed = true;
  expect(onCanvas(panel).hits.map(({ id }) => id)).toEqual(['__drag', 'off']);
});

test('rows are pressed only where the scroll area shows them', () => {
  const area = { x: 0, y: 100, w: 400, h: 200 };
  const panel = new TestPanel((painter) => {
    scrollArea(painter, panel, area, 500, (top) => {
      for (let row = 0; row < 5; row++) {
        painter.row(`${row}`, { x: 0, y: top + row * 100, w: 380, h: 100 }, nothing);
      }
    });
  });
  // This drawing sets maxScroll to 500 - 200 = 300; before it, scrollBy would clamp to 0.
  onCanvas(panel);
  panel.scrollBy(150);
  const rows = onCanvas(panel).hits.map(({ id, rect }) => [id, rect.y, rect.h]);
  // Content starts at 100 - 150 = -50, so row 1 spans 50 to 150 and keeps its lower half, and row
  // 3 is cut at 300. Rows 0 and 4 lie outside.
  expect(rows).toEqual([
    ['1', 100, 50],
    ['2', 150, 100],
    ['3', 250, 50],
  ]);
  panel.scrollBy(1000);
  expect(panel.scroll).toBe(300);
});

test('a drawing that fails leaves the canvas unclipped', () => {
  const panel = new TestPanel((painter) => {
    const failing = () => {
      throw new Error('no data');
    };
    // If the clip outlived the error, the box at 200 would fall outside its 10 pixels and stay
    // unpainted.
    expect(() => painter.clipped({ x: 0, y: 0, w: 10, h: 10 }, failing)).toThrow('no data');
    painter.box({ x: 200, y: 200, w: 50, h: 50 }, '#ff0000', 0);
  });
  const pixel = onCanvas(panel).canvas.getContext('2d')?.getImageData(225, 225, 1, 1).data;
  expect([...(pixel ?? [])]).toEqual([255, 0, 0, 255]);
});
