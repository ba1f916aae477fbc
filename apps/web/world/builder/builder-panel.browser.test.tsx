/*
 * Runs the builder panel and the library dialog in a real browser against a test engine. Each test
 * starts with a new engine in build mode, renders the panel, works it by button and field names,
 * and then reads the result from the engine's world, the stores or the page. Edits may arrive a
 * little later, so most results are polled.
 */
import '#core/kit/styles/base.css';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { createTestOffice } from '#rules/office/test-office.ts';
import { startTestEngine } from '#world/engine/testing/test-engine.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { aMemberSession, HudStage } from '#world/page/testing/hud-stage.tsx';
import { testEntity } from '#world/scene/testing/test-scene.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { BuilderPanel } from './builder-panel.tsx';
import { WorldLibraryDialog } from './library/world-library-dialog.tsx';
import { builderToolStore } from './tool-settings.ts';

/**
 * `exact` keeps a name from also matching longer names that contain it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });

let engine: WorldEngine;

beforeEach(async () => {
  await page.viewport(1280, 800);
  ({ engine } = await startTestEngine());
  await engine.buildMode(true, 'desktop');
});

/**
 * Reads `engine` when called, so a test that brings its own engine must assign it first.
 */
function show(panel = <BuilderPanel />) {
  return render(
    <HudStage engine={engine} session={aMemberSession()}>
      {panel}
    </HudStage>,
  );
}

/**
 * Puts a copy of the ground floor 4 metres up and one named plant on it. The floor id and the name
 * are spread last, so that they replace those of the test entity.
 */
function twoStoreys() {
  const office = createTestOffice({ worldId: crypto.randomUUID() });
  const [ground] = office.floors;
  if (!ground) throw new Error('The test office has changed.');
  office.floors.push({ ...ground, id: 'first', level: 1, elevation: 4 });
  const upstairs = { floorId: 'first', name: 'Upstairs plant' };
  office.entities.push({ ...testEntity('up', { x: 3, z: 2 }), ...upstairs });
  return office;
}

/**
 * Looks the plant up anew on each call, so a poll sees the current world.
 */
const plant = () => engine.getWorld()?.entities.find(({ id }) => id === 'plant-2');

test('typed values outlast other edits and Escape, but never a newer value of their own', async () => {
  await show();
  engine.selectObject({ kind: 'entity', id: 'plant-2' });
  const x = field('X').first();
  await x.fill('4');
  await userEvent.keyboard('{Escape}');
  // Changes the world while the 4 is typed but not yet applied; the field must not fall back to
  // the old value.
  engine.updateLighting({ sun: 1 });
  await field('Name').fill('Fern');
  await button('Apply changes').click();
  await expect.poll(plant).toMatchObject({ name: 'Fern', transform: { position: { x: 4 } } });
  // A blank name is not accepted: on leaving the field the last good name returns.
  await field('Name').fill(' ');
  await userEvent.tab();
  await expect.element(field('Name')).toHaveValue('Fern');

  // What was typed counts as soon as the fields are left, and is one step of its own.
  await x.fill('3');
  // The click first leaves the field, which commits the 3 as its own step; Undo then takes back
  // that step alone, so X shows 4. The second Undo reaches the applied step, and the name is Plant
  // again.
  await button('Undo').click();
  await expect.element(x).toHaveValue('4');
  await button('Undo').click();
  await expect.element(field('Name')).toHaveValue('Plant');
});

test('each inspector keeps what was typed, by Enter or by going on to something else', async () => {
  await show();
  // Searches the three kinds of piece together, so the same check serves each inspector.
  const named = (name: string) => {
    const { entities = [], walls = [], rooms = [] } = engine.getWorld() ?? {};
    return [...entities, ...walls, ...rooms].some((piece) => piece.name === name);
  };
  const [wall] = engine.getWorld()?.walls ?? [];
  const pieces = [
    { kind: 'entity', id: 'plant-2' },
    { kind: 'wall', id: wall?.id ?? '' },
    { kind: 'room', id: 'meeting' },
  ] as const;
  for (const [index, piece] of pieces.entries()) {
    engine.selectObject(piece);
    await field('Name').fill(`First ${index}`);
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => named(`First ${index}`)).toBe(true);
    await field('Name').fill(`Second ${index}`);
    // Typing is not confirmed here: going to another button has to commit it.
    await button('Save draft').click();
    await expect.poll(() => named(`Second ${index}`)).toBe(true);
  }
  await field('Name').fill('Last');
  // Leaving build mode takes the panel away, and the name still being typed must be kept all the
  // same.
  await button('Work mode').click();
  await expect.poll(() => worldUiStore.getState().builder).toBe(false);
  expect(named('Last')).toBe(true);
});

test('the scene list leads upstairs to its piece, and building begins with all in view', async () => {
  const { engine: tall, onPage, frames } = await startTestEngine(twoStoreys());
  engine = tall;
  // Starts well off the middle, so that the view has to move for the check below to hold.
  engine.goTo({ x: -6, y: 0, z: -5 }, 'ground');
  await engine.buildMode(true, 'desktop');
  await frames(2);
  const middle = onPage({ x: 0, y: 0, z: 0 });
  // The office's origin has to appear less than 12 pixels across and 30 down from the point 240,
  // 160.
  expect([Math.abs(middle.x - 240) < 12, Math.abs(middle.y - 160) < 30]).toEqual([true, true]);

  await show();
  await page.getByRole('tab', { name: 'Scene' }).click();
  await button('Upstairs plant').click();
  await expect.poll(() => worldUiStore.getState().location.floorId).toBe('first');
  await frames(2);
  // The height is the 4 metres of the upper floor, so this fails if the view stays at ground
  // level.
  const plantAt = onPage({ x: 3, y: 4, z: 2 });
  expect([Math.abs(plantAt.x - 240) < 12, Math.abs(plantAt.y - 160) < 30]).toEqual([true, true]);
});

test('the inspector turns its own piece, also while another is in hand', async () => {
  await show();
  // Takes a chair in hand, which the direction button must leave alone in favour of the selected
  // plant.
  await button('Task chair').click();
  engine.selectObject({ kind: 'entity', id: 'plant-2' });
  await button('Direction 180°').click();
  await expect.poll(() => plant()?.transform.rotation.y).toBe(180);
});

test('a room is renamed and resized in one step, and its entry moves along', async () => {
  await show();
  await page.getByRole('combobox', { name: 'Rooms' }).selectOptions('Meeting Room');
  await field('Name').fill('Cedar');
  await field('Depth').fill('4.95');
  await button('Apply changes').click();
  // Name and depth are typed; the entry is not, and its z must follow the new depth to about
  // 0.875.
  await expect
    .poll(() => engine.getWorld()?.rooms[1])
    .toMatchObject({ name: 'Cedar', bounds: { depth: 4.95 }, entry: { z: expect.closeTo(0.875) } });
});

test('a slider commits once when the hand rests, and still reaches the brighter start', async () => {
  await show();
  const commit = vi.spyOn(engine, 'updateLighting');
  await page.getByRole('tab', { name: 'Office' }).click();
  const slider = page.getByRole('slider', { name: 'Ambient light' });
  // Set before the keys are pressed, so that the slider's delay is started on the fake clock. Just
  // the two timeout functions are replaced.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Brings the real clock back even if a step before the normal switch fails.
  onTestFinished(() => void vi.useRealTimers());
  // Focused directly, since a click would move the slider to where it landed.
  slider.element().focus();
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{ArrowLeft}');
  vi.advanceTimersByTime(280);
  vi.useRealTimers();
  await engine.awaitSync();
  // Three presses must end in a single call with the last value. The upper limit then still stands
  // at 3, so the way back up is open.
  expect(commit.mock.calls).toEqual([[{ ambient: 2.85 }]]);
  await expect.element(slider).toHaveAttribute('max', '3');
});

test('in a narrow window a picked piece lowers the drawer, and is placed without aiming', async () => {
  await page.viewport(500, 800);
  await show();
  await button('Raise the panel').click();
  await button('Task chair').click();
  await button('Place near me').click();
  // The count of 11 includes the new chair.
  await expect.poll(() => engine.getWorld()?.entities.length).toBe(11);
  // With the drawer lowered, the search box is gone from the page.
  expect(page.getByRole('searchbox').query()).toBeNull();
  await button('Inspector').click();
  await expect.element(field('Name')).toHaveValue('Task chair');
  await userEvent.keyboard('{Escape}');
  await button('Preview').click();
  // Preview hides the grid and drops the selection; the Escape after it has to bring the grid
  // back.
  expect(builderToolStore.getState()).toMatchObject({ gridVisible: false, selection: null });
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Grid')).toHaveAttribute('aria-pressed', 'true');
});

test('a busy library takes no second action and cannot be closed', async () => {
  // Replaced by the promise's own resolver as soon as the mock is set up, so the save stays open
  // until the test calls it.
  let finish = () => {};
  const save = vi.spyOn(engine, 'save').mockReturnValue(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  worldUiStore.setState({ modal: 'worlds' });
  await show(<WorldLibraryDialog />);
  await button('Save world').dblClick();
  await userEvent.keyboard('{Escape}');
  await button('Close').click();
  // The double click saved once, and neither Escape nor Close shut the dialog while the save was
  // open.
  expect([save.mock.calls.length, worldUiStore.getState().modal]).toEqual([1, 'worlds']);
  finish();
  await expect.element(button('Save world')).toBeEnabled();
});
