/*
 * Checks `auditPanelLayout` with hand-made marks, laid out so that a few pixels decide whether
 * something is reported. A case without `finds` expects no problems.
 */
import { expect, test } from 'vitest';
import { auditPanelLayout, type LayoutMark } from './layout-audit.ts';

const text = (text: string, x: number, more: Partial<LayoutMark> = {}): LayoutMark =>
  ({
    kind: 'text',
    rect: { x, y: 10, w: 100, h: 26 },
    text,
    truncated: false,
    strict: false,
    clipped: false,
    ...more,
  }) as LayoutMark;
const box = (x: number, w: number, clipped = false): LayoutMark => ({
  kind: 'box',
  rect: { x, y: 0, w, h: 46 },
  clipped,
});

// Texts are 100 wide and shrink by 2 on each side before they are compared. At 0 and 98 they
// become 2 to 98 and 100 to 196, which is no overlap; at 90 the second starts at 92 and collides.
// "Save" crosses two boxes but is reported once.
test.each([
  { what: 'a label in its button', marks: [box(0, 120), text('Save', 10)] },
  {
    what: 'a label that was cut',
    marks: [text('Sa…', 10, { truncated: true, strict: true })],
    finds: ['cut: "Sa…"'],
  },
  { what: 'a name that may be cut', marks: [text('Ann…', 10, { truncated: true })] },
  { what: 'texts that barely touch', marks: [text('One', 0), text('Two', 98)] },
  {
    what: 'texts on each other',
    marks: [text('One', 0), text('Two', 90)],
    finds: ['overlap: "One" / "Two"'],
  },
  {
    what: 'a text over the edge of two shapes',
    marks: [box(50, 200), text('Save', 10), box(60, 200)],
    finds: ['edge: "Save" crosses a shape'],
  },
  {
    what: 'a mark inside a text',
    marks: [text('Save', 10), { ...box(0, 0), rect: { x: 40, y: 15, w: 20, h: 10 } }],
  },
  {
    what: 'what scrolls',
    marks: [text('One', 0, { clipped: true }), text('Two', 0), box(50, 200, true)],
  },
])('the audit of $what', ({ marks, finds = [] }) => {
  expect(auditPanelLayout(marks)).toEqual(finds);
});
