/*
 * Runs the real routing and the real keyboard against fake panels and windows, and reads the
 * outcome mostly from `shown()`, which lists open panels first and windows after them. Build mode
 * and notices are bare mocks, so a test sets `active` itself where the routing has to see it.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { expect, test, vi } from 'vitest';
import { fakePanels } from '#xr/session/testing/fake-panels.ts';
import { XrKeyboardPanel } from '#xr/session/typing/keyboard-panel.ts';
import { PanelRouting } from './panel-routing.ts';

function openRouting({ canBuild = false } = {}) {
  const { panels, windows, head, shown } = fakePanels();
  const build = { active: false, enter: vi.fn(), exit: vi.fn() };
  const notify = vi.fn();
  const routing = new PanelRouting({
    panels,
    windows,
    head,
    build,
    notify,
    keyboard: new XrKeyboardPanel(),
    canBuild: () => canBuild,
  });
  return { routing, shown, build, notify, panels };
}

test('back closes one thing at a time, what lies nearest first', async () => {
  const { routing, shown } = openRouting();
  routing.toggleMenu();
  for (const id of ['people', 'work', 'launcher']) routing.open(id);
  const typing = routing.type({ title: 'Task' });
  const after = [shown()];
  // The keyboard, the launcher, the focused window, the other window and the menu take one step
  // each. The fake calls its oldest window focused, so people goes before work.
  for (let step = 0; step < 5; step++) {
    routing.back();
    // `type()` closes the keyboard panel in its `finally`, after `finish()` has settled the
    // promise, so that continuation needs a turn before the test looks.
    await Promise.resolve();
    after.push(shown());
  }
  expect(await typing).toBeNull();
  expect(after).toEqual([
    ['menu', 'launcher', 'keyboard', 'people', 'work'],
    ['menu', 'launcher', 'people', 'work'],
    ['menu', 'people', 'work'],
    ['menu', 'work'],
    ['menu'],
    [],
  ]);
});

test('whoever presses another field goes on typing, there', async () => {
  const { routing, shown } = openRouting();
  // The second request starts while the first is pending: the first ends with null but must leave
  // the panel open, since it is no longer the current one.
  const [email, password] = ['Email', 'Password'].map((title) => routing.type({ title }));
  expect(await email).toBeNull();
  expect(shown()).toEqual(['keyboard']);
  routing.back();
  expect(await password).toBeNull();
  expect(shown()).toEqual([]);
});

test('only people who manage the office build, and closing the window ends it', () => {
  const visitor = openRouting();
  visitor.routing.open('build');
  expect(visitor.build.enter).not.toHaveBeenCalled();
  expect(visitor.notify).toHaveBeenCalledWith('buildNotAllowed');

  const { routing, build, shown } = openRouting({ canBuild: true });
  routing.open('build');
  expect(build.enter).toHaveBeenCalledOnce();
  build.active = true;
  // With the mode active, the same id opens the window instead of entering again.
  routing.open('build');
  expect(shown()).toEqual(['build']);
  routing.close('build');
  expect(build.exit).toHaveBeenCalledOnce();
});

test('the big screen clears the view', () => {
  const { routing, shown } = openRouting();
  for (const id of ['menu', 'people', 'screen']) routing.open(id);
  expect(shown()).toEqual(['screen']);
});

// The launcher stands 0.15 m before the window, at most 1.1 m away: 1.45 gives 1.3, cut to 1.1,
// and 0.9 gives 0.75.
test.each([
  { windowAt: 1.45, opensAt: 1.1 },
  { windowAt: 0.9, opensAt: 0.75 },
])('"More" opens before a window that stands $windowAt m ahead', ({ windowAt, opensAt }) => {
  const { routing, panels } = openRouting();
  routing.open('people');
  vi.spyOn(panels, 'positionOf').mockReturnValue(new Vector3(0, 1.5, windowAt));
  const open = vi.spyOn(panels, 'open');
  routing.open('launcher');
  expect(open.mock.lastCall?.[2]?.distance).toBeCloseTo(opensAt);
});
