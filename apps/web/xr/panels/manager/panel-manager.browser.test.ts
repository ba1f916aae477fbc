/*
 * Drives a PanelManager in a real scene, with panels that log what happens to them. The helpers
 * from panelsInRoom advance frames and aim a pointer at a named region or a point in space.
 * Regions come from painting, so a test first opens a panel, then lets frames pass, and only then
 * points at it. Twenty frames are enough for the fades here to end.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { afterEach, expect, test, vi } from 'vitest';
import { xrStore } from '#world/state/xr-store.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import { scrollArea } from '#xr/panels/scroll-area.ts';
import { panelsInRoom, TEST_HEAD } from '#xr/panels/testing/in-room.ts';

/** A button under a handle, in an area that may scroll. */
class TestPanel extends XrPanel {
  readonly id: string;
  readonly log: string[] = [];
  readonly contentHeight: number;

  constructor(id: string, contentHeight = 100) {
    super();
    this.id = id;
    this.contentHeight = contentHeight;
  }

  override onOpen(_: unknown, argument?: unknown): void {
    this.log.push(`opened ${argument ?? ''}`.trim());
  }

  override onClose(): void {
    this.log.push('closed');
  }

  /**
   * The button sits 200 below the top of the scrolled content, so it moves with the scrolling.
   * With the default content height of 100 there is nothing to scroll.
   */
  draw(painter: PanelPainter): void {
    painter.header('Panel');
    const area = { x: 0, y: 100, w: this.width, h: this.height - 100 };
    scrollArea(painter, this, area, this.contentHeight, (top) => {
      const button = { x: 400, y: top + 200, w: 300, h: 100 };
      painter.button('go', button, 'Go', () => this.log.push('pressed'));
    });
  }
}

// The store is shared by all tests, so a changed preference would reach the next one.
afterEach(() => xrStore.getState().setPreferences({ reduceMotion: false, theme: 'night' }));

test('a frame paints one panel: a new one, else what is pointed at, else what waited longest', () => {
  const views = ['a', 'b', 'c', 'new'].map((id) => new TestPanel(id));
  const { manager, frames, pointAt } = panelsInRoom(views);
  const waiting = () => views.filter(({ dirty }) => dirty).map(({ id }) => id);
  const open = (id: string, side: number) => manager.open(id, TEST_HEAD, { side });
  ['a', 'b', 'c'].forEach((id, index) => {
    open(id, 1.5 * (index - 1));
  });
  frames(1);
  // All three open panels are unpainted and equally urgent, so the first one met wins. The panel
  // named new is dirty too, but not open yet.
  expect(waiting()).toEqual(['b', 'c', 'new']);
  frames(20);
  pointAt('c', 'go', 'move');
  open('new', 3);
  manager.invalidateAll();
  const left = [1, 2, 3].map(() => {
    frames(1);
    return waiting();
  });
  // The never painted panel goes first, then c, which is pointed at, then a, which was painted
  // before b and so has waited longer.
  expect(left).toEqual([['a', 'b', 'c'], ['a', 'b'], ['b']]);
});

test('a button is pressed by letting go where it was pressed', () => {
  const view = new TestPanel('menu');
  const { manager, frames, point, pointAt } = panelsInRoom([view]);
  const felt: number[] = [];
  manager.onPress = (intensity) => felt.push(intensity);
  manager.open('menu', TEST_HEAD);
  frames(20);
  pointAt('menu', 'go', 'move');
  expect(manager.hovering(1)).toBe(true);
  pointAt('menu', 'go', 'down');
  // Nothing scrolls here, so a trembling hand still presses.
  pointAt('menu', 'go', 'move', { below: 40 });
  pointAt('menu', 'go', 'up', { below: 40 });
  expect([view.log, felt]).toEqual([
    ['opened', 'pressed'],
    [0.1, 0.35],
  ]);

  pointAt('menu', 'go', 'down');
  // The ray leaves the panel while the button is held. Coming back to let go over the button must
  // not count as a press.
  point(new Vector3(0, 5, 1), 'move', 1);
  expect(manager.hovering(1)).toBe(false);
  pointAt('menu', 'go', 'up');
  expect(view.log).toEqual(['opened', 'pressed']);
});

test('a second press does not let in whom the first has brought under the ray', () => {
  const view = new TestPanel('menu');
  const waiting = ['amina', 'stranger'];
  vi.spyOn(view, 'draw').mockImplementation((painter) => {
    const [next = 'nobody'] = waiting;
    painter.button(next, { x: 400, y: 300, w: 300, h: 100 }, next, () => {
      view.log.push(next);
      // Puts the next person into the same rectangle, as a waiting list does when its first entry
      // is dealt with.
      waiting.shift();
      view.dirty = true;
    });
  });
  const { manager, frames, pointAt } = panelsInRoom([view]);
  manager.open('menu', TEST_HEAD);
  frames(20);
  const press = (name: string) => {
    pointAt('menu', name, 'down');
    pointAt('menu', name, 'up');
    frames(1);
  };
  // Time is held by hand: a press 300 ms after the first is ignored, one 1000 ms after it counts.
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000);
  press('amina');
  now.mockReturnValue(1300);
  press('stranger');
  expect(view.log).toEqual(['opened', 'amina']);
  now.mockReturnValue(2000);
  press('stranger');
  now.mockRestore();
  expect(view.log).toEqual(['opened', 'amina', 'stranger']);
});

test('a panel that fails shows that it did, and can be tried again; the frames go on', () => {
  // Catches the reports, so that the errors thrown on purpose are counted and do not fail the run.
  const reported = vi.spyOn(globalThis, 'reportError').mockImplementation(() => {});
  const view = new TestPanel('menu');
  // Only the first drawing throws; later calls reach the real draw.
  const failing = vi.spyOn(view, 'draw').mockImplementationOnce(() => {
    throw new Error('Nothing to draw');
  });
  const { manager, frames, pointAt } = panelsInRoom([view]);
  manager.open('menu', TEST_HEAD);
  frames(20);
  pointAt('menu', '__state-action', 'down');
  pointAt('menu', '__state-action', 'up');
  frames(1);
  // Two calls in all: the twenty frames before did not retry the failed drawing by themselves,
  // only the button did.
  expect(failing).toHaveBeenCalledTimes(2);

  // Now the action of the button throws, which makes the second report.
  vi.spyOn(view.log, 'push').mockImplementationOnce(() => {
    throw new Error('Nothing to press');
  });
  pointAt('menu', 'go', 'down');
  pointAt('menu', 'go', 'up');
  expect(reported).toHaveBeenCalledTimes(2);
  reported.mockRestore();
});

test('a press that travels on a long list scrolls it', () => {
  const view = new TestPanel('list', 2000);
  const { manager, frames, pointAt } = panelsInRoom([view]);
  manager.open('list', TEST_HEAD);
  frames(20);
  pointAt('list', 'go', 'down');
  pointAt('list', 'go', 'move', { below: -30 });
  pointAt('list', 'go', 'move', { below: -40 });
  pointAt('list', 'go', 'up', { below: -40 });
  // The whole way of 40 from the press counts, not just the last step.
  expect(view.scroll).toBeCloseTo(40);
  expect(view.log).not.toContain('pressed');
  // The first call runs far past the end, the second is still taken there, and pointer 2 rests on
  // no panel.
  expect([manager.scroll(1, 5000), manager.scroll(1, 10), manager.scroll(2, 10)]).toEqual([
    true,
    true,
    false,
  ]);
});

test('a panel is carried by its handle until the hand lets go, also beside it', () => {
  const { manager, frames, point, pointAt } = panelsInRoom([new TestPanel('window')]);
  const dragged: string[] = [];
  manager.onDragEnd = (id) => dragged.push(id);
  manager.open('window', TEST_HEAD);
  frames(20);
  pointAt('window', '__drag', 'down');
  point(new Vector3(3, 1.6, 0), 'move', 1);
  // Each frame closes half of the remaining gap, so after twenty the panel has practically
  // arrived.
  frames(20);
  // The fallbacks would fail both checks below, so a missing panel cannot pass unnoticed.
  const { x = 0, z = 1 } = manager.positionOf('window') ?? {};
  expect(x).toBeGreaterThan(1);
  expect(Math.abs(z)).toBeLessThan(0.3);
  // Lets go while aiming away from the panel: the drag ends by pointer id, not by what is under
  // the ray.
  point(new Vector3(0, 1.6, 3), 'up', 1);
  expect([manager.dragging, dragged]).toEqual([false, ['window']]);

  point(new Vector3(x, 1.6, z), 'move', 1);
  expect(manager.beginDrag(1)).toBe(true);
  manager.close('window');
  // Closing drops the drag without calling onDragEnd, so the list still holds one entry.
  expect([manager.dragging, dragged]).toEqual([false, ['window']]);
});

test('of two panels the nearer covers the other, light and all, whichever was made first', () => {
  const { scene, manager, frames, pointAt } = panelsInRoom([
    new TestPanel('a'),
    new TestPanel('b'),
  ]);
  // A missing mesh gives NaN, which makes every comparison in covers false.
  const drawnAt = (id: string) =>
    ['panel', 'hover', 'hover-ring'].map(
      (part) => scene.getMeshByName(`xr:${part}:${id}`)?.alphaIndex ?? Number.NaN,
    );
  const covers = (front: string, back: string) =>
    Math.min(...drawnAt(front)) > Math.max(...drawnAt(back));
  manager.open('a', TEST_HEAD, { distance: 1.1 });
  manager.open('b', TEST_HEAD, { distance: 1.4 });
  frames(20);
  pointAt('b', 'go', 'move');
  // The ray is aimed at b but meets a, which stands nearer.
  expect([covers('a', 'b'), manager.mesh('a')?.hoverIds.has(1)]).toEqual([true, true]);
  manager.open('b', TEST_HEAD, { distance: 0.8 });
  frames(1);
  expect(covers('b', 'a')).toBe(true);
});

test('panels fade in once painted, and a closing one comes back from where it was', () => {
  const view = new TestPanel('menu');
  const { manager, frames } = panelsInRoom([view]);
  const visibility = () => manager.mesh('menu')?.plane.visibility ?? 0;
  manager.open('menu', TEST_HEAD, {}, 'first');
  frames(1);
  // A frame advances the fades before it paints, so the panel painted in this one is still
  // invisible.
  expect(visibility()).toBe(0);
  frames(20);
  expect(visibility()).toBe(1);
  manager.close('menu');
  frames(3);
  const faded = visibility();
  expect(faded).toBeLessThan(1);
  manager.open('menu', TEST_HEAD);
  frames(1);
  // Reopening goes on from the faded value instead of starting at 0.
  expect(visibility()).toBeGreaterThan(faded);
  manager.close('menu');
  frames(20);
  expect(manager.rootOf('menu')?.isEnabled()).toBe(false);
  expect(view.log).toEqual(['opened first', 'closed', 'opened', 'closed']);
});

test('with reduced motion all happens at once', () => {
  xrStore.getState().setPreferences({ reduceMotion: true });
  const { manager, frames } = panelsInRoom([new TestPanel('menu')]);
  manager.open('menu', TEST_HEAD);
  frames(2);
  expect(manager.mesh('menu')?.plane.visibility).toBe(1);
  const { position } = TEST_HEAD;
  manager.openAt('menu', { x: 1, y: 1, z: 1 }, position, undefined, { glide: true });
  // No frame has passed since openAt: without motion the glide is ignored and the panel stands
  // there at once.
  expect(manager.rootOf('menu')?.position.asArray()).toEqual([1, 1, 1]);
  manager.close('menu');
  expect(manager.rootOf('menu')?.isEnabled()).toBe(false);
});

test('a panel grows upwards, and what hangs below it stays there', () => {
  const { manager, frames } = panelsInRoom([new TestPanel('window'), new TestPanel('bar')]);
  const heightOf = (id: string) => manager.positionOf(id)?.y ?? 0;
  manager.openAt('window', { x: 0, y: 1.5, z: 1 }, { x: 0, y: 1.5, z: 0 });
  manager.openAt('bar', { x: 0, y: 0, z: 0 }, { x: 0, y: 0, z: 1 });
  manager.attach('bar', 'window');
  frames(1);
  const below = heightOf('bar');
  // Both panels are 0.78 high, so the centres are two halves of 0.39 apart, plus the gap of 0.024.
  expect(below).toBeCloseTo(1.5 - 0.78 - 0.024);
  manager.setScale('window', 1.2);
  frames(1);
  // The lower edge stays at 1.11, so the centre rises by a fifth of 0.39, which is 0.078.
  expect(heightOf('window')).toBeCloseTo(1.578);
  expect(heightOf('bar')).toBeCloseTo(below);
});

test('a change of the theme repaints every panel, and nothing stays in the scene', () => {
  const view = new TestPanel('menu');
  const { manager, scene, frames } = panelsInRoom([view]);
  manager.open('menu', TEST_HEAD);
  frames(2);
  expect(view.dirty).toBe(false);
  xrStore.getState().setPreferences({ theme: 'day' });
  expect(view.dirty).toBe(true);
  // Babylon only marks a removed observer at first and takes it off the list later, so marked ones
  // are left out.
  const listeners = () =>
    scene.onPointerObservable.observers.filter((observer) => !observer._willBeUnregistered);
  const before = listeners().length;
  manager.dispose();
  const left = [...scene.meshes, ...scene.materials, ...scene.textures, ...scene.transformNodes];
  expect(left.filter(({ name }) => name.startsWith('xr:'))).toEqual([]);
  // The camera listens as well.
  expect(listeners()).toHaveLength(before - 1);
});
