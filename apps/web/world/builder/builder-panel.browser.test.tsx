import '#core/kit/styles/base.css';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { startTestEngine } from '#world/engine/testing/test-engine.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { aMemberSession, HudStage } from '#world/page/testing/hud-stage.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { BuilderPanel } from './builder-panel.tsx';
import { WorldLibraryDialog } from './library/world-library-dialog.tsx';
import { builderToolStore } from './tool-stores.ts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });

let engine: WorldEngine;

beforeEach(async () => {
  await page.viewport(1280, 800);
  ({ engine } = await startTestEngine());
  await engine.buildMode(true, 'desktop');
});

function show(panel = <BuilderPanel />) {
  return render(
    <HudStage engine={engine} session={aMemberSession()}>
      {panel}
    </HudStage>,
  );
}

const plant = () => engine.getWorld()?.entities.find(({ id }) => id === 'plant-2');

test('typed values outlast other edits and Escape, but never a newer value of their own', async () => {
  await show();
  engine.selectObject({ kind: 'entity', id: 'plant-2' });
  const x = field('X').first();
  await x.fill('4');
  await userEvent.keyboard('{Escape}');
  engine.updateLighting({ sun: 1 });
  await field('Name').fill('Fern');
  await button('Apply changes').click();
  await expect.poll(plant).toMatchObject({ name: 'Fern', transform: { position: { x: 4 } } });
  await field('Name').fill(' ');
  await userEvent.tab();
  await expect.element(field('Name')).toHaveValue('Fern');

  await x.fill('3');
  await button('Undo').click();
  await expect.element(x).toHaveValue('5.2');
});

test('the inspector turns its own piece, also while another is in hand', async () => {
  await show();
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
  await expect
    .poll(() => engine.getWorld()?.rooms[1])
    .toMatchObject({ name: 'Cedar', bounds: { depth: 4.95 }, entry: { z: expect.closeTo(0.875) } });
});

test('a slider commits once when the hand rests, and still reaches the brighter start', async () => {
  await show();
  const commit = vi.spyOn(engine, 'updateLighting');
  await page.getByRole('tab', { name: 'Office' }).click();
  const slider = page.getByRole('slider', { name: 'Ambient light' });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  slider.element().focus();
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{ArrowLeft}');
  vi.advanceTimersByTime(280);
  vi.useRealTimers();
  await engine.awaitSync();
  expect(commit.mock.calls).toEqual([[{ ambient: 2.85 }]]);
  await expect.element(slider).toHaveAttribute('max', '3');
});

test('in a narrow window a picked piece lowers the drawer, and is placed without aiming', async () => {
  await page.viewport(500, 800);
  await show();
  await button('Raise the panel').click();
  await button('Task chair').click();
  await button('Place near me').click();
  await expect.poll(() => engine.getWorld()?.entities.length).toBe(11);
  expect(page.getByRole('searchbox').query()).toBeNull();
  await button('Inspector').click();
  await expect.element(field('Name')).toHaveValue('Task chair');
  await userEvent.keyboard('{Escape}');
  await button('Preview').click();
  expect(builderToolStore.getState()).toMatchObject({ gridVisible: false, selection: null });
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Grid')).toHaveAttribute('aria-pressed', 'true');
});

test('a busy library takes no second action and cannot be closed', async () => {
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
  expect([save.mock.calls.length, worldUiStore.getState().modal]).toEqual([1, 'worlds']);
  finish();
  await expect.element(button('Save world')).toBeEnabled();
});
