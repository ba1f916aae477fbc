/*
 * Checks the window manager together with a real panel manager, by opening windows in a test room
 * and reading back where they stand. `openWindows` makes the room, opens the named windows in
 * order and runs frames before a test goes on. Some tests call the manager directly, others point
 * at the bars as a wearer would.
 */
import { expect, test } from 'vitest';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { panelsInRoom, TEST_HEAD } from '#xr/panels/testing/in-room.ts';
import { testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { WindowManager } from './window-manager.ts';

class AppPanel extends XrPanel {
  readonly id: string;

  constructor(id: string) {
    super();
    this.id = id;
  }

  draw(painter: PanelPainter): void {
    painter.background();
    painter.header(this.id, { onClose: () => undefined });
  }
}

function openWindows(...ids: string[]) {
  // `windows` is declared further down, which works because the function runs only at a press.
  const actions = { closePanel: (id: string) => windows.close(id) };
  const views = ['people', 'work', 'mail', 'sign'].map((id) => new AppPanel(id));
  const room = panelsInRoom(views, testPanelContext({ actions }));
  const reading = { isRtl: false };
  const windows = new WindowManager(
    room.manager,
    () => reading.isRtl,
    (id) => `The ${id}`,
  );
  for (const id of ids) windows.open(id, TEST_HEAD);
  room.frames(40);
  const { manager } = room;
  // Gives -1 for left, 0 for ahead and 1 for right. Rounding to tenths of a metre makes an offset
  // of 0.04 count as ahead, and a window without a position gives NaN, which equals no side.
  const sideOf = (id: string) => Math.sign(Math.round((manager.positionOf(id)?.x ?? NaN) * 10));
  return { ...room, windows, reading, sideOf };
}

test('the fourth window replaces the one that was used longest ago', () => {
  const { manager, windows, sideOf } = openWindows('people', 'work', 'mail');
  expect(['people', 'work', 'mail'].map(sideOf)).toEqual([0, 1, -1]);
  // Uses so far were people 1, work 2 and mail 3. This makes people 4, so work is now the oldest
  // and gives up its place.
  windows.touch('people');
  windows.open('sign', TEST_HEAD);
  expect(windows.openIds).toEqual(['people', 'sign', 'mail']);
  expect([manager.isOpen('work'), manager.isOpen('bar:work'), windows.focused]).toEqual([
    false,
    false,
    'sign',
  ]);
});

test('a window is carried, resized and closed by its bar', () => {
  const { manager, windows, frames, point, pointAt, sideOf } = openWindows('people', 'work');
  const barTop = () => manager.positionOf('bar:people')?.y ?? 0;
  const before = barTop();
  const press = (button: string) => {
    pointAt('bar:people', button, 'down');
    pointAt('bar:people', button, 'up');
  };
  press('__bigger');
  frames(2);
  expect(manager.scaleOf('people')).toBeCloseTo(1.0897);
  expect(barTop()).toBeCloseTo(before);
  // One step reached the largest size. Work was opened last, so the focus on people comes from the
  // resizing.
  expect([windows.canResize('people', 1), windows.focused]).toEqual([false, 'people']);

  // A tenth along the bar, the point lies on the handle and clear of the buttons.
  const aim = manager.surfacePoint('bar:people', 0.1, 0.5);
  if (!aim) throw new Error('The window has no bar.');
  point(aim, 'down', 1);
  aim.x -= 2;
  point(aim, 'move', 1);
  frames(20);
  point(aim, 'up', 1);
  // The bar went along with its window, and the other window stayed.
  expect([sideOf('people'), sideOf('bar:people'), sideOf('work')]).toEqual([-1, -1, 1]);
  windows.regroup(TEST_HEAD);
  frames(40);
  expect(sideOf('people')).toBe(0);

  press('__close');
  expect([windows.openIds, windows.focused]).toEqual([['work'], undefined]);
  windows.open('people', TEST_HEAD);
  // Opening a closed window again resets the size it was given before.
  expect(manager.scaleOf('people')).toBe(1);
});

test('whoever has gone elsewhere finds all windows there with the next one', () => {
  const { manager, windows } = openWindows('people');
  const there = { ...TEST_HEAD, position: { x: 0, y: 1.6, z: 20 } };
  windows.open('work', there);
  // The wearer stands at z 20 and windows stand 1.45 ahead, so the older window has moved along
  // too.
  expect(manager.positionOf('people')?.z).toBeCloseTo(21.45);
  windows.closeAll();
  windows.open('mail', TEST_HEAD);
  expect(manager.positionOf('mail')?.z).toBeCloseTo(1.45);
});

test('after a change of language, the next window does not open on top of another', () => {
  const { windows, reading, frames, sideOf } = openWindows('people', 'work');
  reading.isRtl = true;
  // Moves work to the left, which frees the right side where the third window now opens.
  windows.retitle();
  windows.open('mail', TEST_HEAD);
  frames(40);
  expect(['people', 'work', 'mail'].map(sideOf)).toEqual([0, -1, 1]);
});
