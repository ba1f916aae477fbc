/*
 * Drives the build controller through a real test engine, with made-up hands and rays in place of
 * a headset. Each test calls `build`, which enters build mode, and then plays frames with `point`:
 * it sets one hand's trigger, stick and target and runs one controller update. Results are read
 * from three sides: the world document, the nodes in the scene, and the notices gathered in
 * `said`.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { findById } from '#rules/office/editing/entities.ts';
import { at } from '#rules/office/testing/fixtures.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { startTestEngine } from '#world/engine/testing/test-engine.ts';
import { xrText } from '#xr/rules/xr-texts.ts';
import { emptyHand, type Hand } from '#xr/session/input/hand-state.ts';
import { XrBuildController } from './xr-build-controller.ts';

/** Somebody in build mode in the test office, who stands at its entrance. */
async function build() {
  const { engine, inside, frames } = await startTestEngine();
  const hands = { left: emptyHand(), right: emptyHand() };
  const aims: Record<Hand, Vec3> = { left: at(0, -4), right: at(0, -4) };
  const eyes = { x: 1.5, y: 1.5, z: -1.5 };
  const said: string[] = [];
  const overPanel = vi.fn(() => false);
  const session = {
    overPanel,
    notify: (text: string) => said.push(text),
    changed() {},
    text: (key: Parameters<typeof xrText>[1]) => xrText('en', key),
    openWindow: vi.fn(),
    closeWindow: vi.fn(),
  };
  const controllers = {
    hands,
    rayOf(hand: Hand) {
      const { x, y, z } = aims[hand];
      // Both hands' rays start at the eyes, so a ray passes exactly through the target it was
      // given. The direction is scaled to length 1.
      const [dx, dy, dz] = [x - eyes.x, y - eyes.y, z - eyes.z];
      const length = Math.hypot(dx, dy, dz);
      return { origin: eyes, direction: { x: dx / length, y: dy / length, z: dz / length } };
    },
    pulse: vi.fn(),
  };
  const controller = new XrBuildController(inside.scene(), inside, () => controllers, session);
  // Registered before entering, so the controller is disposed even when `enter` or the check after
  // it fails.
  onTestFinished(() => controller.dispose());
  await controller.enter();
  expect(session.openWindow).toHaveBeenCalledOnce();

  /** One frame in which that hand points there, with the trigger held or not. */
  function point(hand: Hand, target: Vec3, isHeld: boolean, stickX = 0): boolean {
    // The state of the frame before decides what counts as a press: two calls with the trigger
    // held give `pressed` true and then false, and a new press needs a call with it released in
    // between.
    const { down } = hands[hand];
    hands[hand] = {
      ...emptyHand(),
      connected: true,
      stick: { x: stickX, y: 0 },
      down: { ...down, select: isHeld },
      pressed: { ...emptyHand().pressed, select: isHeld && !down.select },
    };
    aims[hand] = target;
    return controller.update();
  }

  const placed = async (id: string) => {
    // Edits reach the world document through the engine's sync, so reading without this wait could
    // give the old place.
    await engine.awaitSync();
    const entity = findById(engine.getWorld()?.entities ?? [], id);
    return entity && { ...entity.transform.position, turned: entity.transform.rotation.y };
  };
  return { engine, inside, frames, controller, session, said, point, placed, overPanel };
}

const PLANT = 'plant-2';
const ON_PLANT = at(5.2, -4.2, 0.3);

test('a piece is picked up, carried over the floor, turned once a push and put down', async () => {
  const { controller, point, placed } = await build();
  expect(controller.dirty()).toBe(false);
  expect(point('left', ON_PLANT, true)).toBe(true);
  expect([controller.carrying, controller.selected()?.id]).toEqual([true, PLANT]);
  // Where the hand pointed on the floor behind the plant, the offset holds on.
  const before = await placed(PLANT);
  // Two frames with the stick held over are a single push, so the piece ends at 90 degrees and not
  // at 180.
  point('left', at(0, -4), true, 0.9);
  point('left', at(0, -4), true, 0.9);
  // While a piece is carried the document keeps its old place; only letting go writes the new one.
  expect(await placed(PLANT)).toEqual(before);
  expect(point('left', at(0, -4), false)).toBe(true);
  const after = await placed(PLANT);
  expect([after, controller.dirty()]).toMatchObject([{ turned: 90, y: 0 }, true]);
  expect(after?.x).toBeLessThan(1);
  // The piece lands on a grid of 0.25. A missing piece falls back to 0.1, which leaves a remainder
  // and fails. `Math.abs` is needed because -4 % 0.25 is -0, which `toEqual` tells apart from 0.
  expect([(after?.x ?? 0.1) % 0.25, (after?.z ?? 0.1) % 0.25].map(Math.abs)).toEqual([0, 0]);

  // With nothing carried and no trigger held, the controller leaves the sticks to others.
  expect(point('left', at(0, -4), false)).toBe(false);
  controller.turn(-90);
  expect((await placed(PLANT))?.turned).toBe(0);
  controller.turn(-90);
  // Angles wrap round instead of going negative: 0 - 90 becomes 270.
  expect((await placed(PLANT))?.turned).toBe(270);
});

test('what the office refuses goes back, and so does what is carried on leaving', async () => {
  const { controller, point, placed, said, inside, session } = await build();
  // Reads where the piece is drawn, which differs from the document while it is carried.
  const rootOf = () => inside.scene().getTransformNodeByName(PLANT)?.position.x;
  const before = await placed(PLANT);
  point('right', ON_PLANT, true);
  point('right', at(-9, 0), true);
  expect(rootOf()).not.toBe(before?.x);
  point('right', at(-9, 0), false);
  // After the refusal, the document and the drawn piece must both be at the old place.
  expect([said, await placed(PLANT), rootOf()]).toEqual([
    ['Keep the object inside the floor'],
    before,
    before?.x,
  ]);

  point('right', ON_PLANT, true);
  point('right', at(0, -4), true);
  // Leaves with the trigger still held, so the piece is in the hand when the mode ends.
  await controller.exit();
  expect([controller.active, controller.carrying, rootOf()]).toEqual([false, false, before?.x]);
  expect(session.closeWindow).toHaveBeenCalledOnce();
  expect(point('right', ON_PLANT, true)).toBe(false);
});

test('a new piece is placed facing the wearer, as often as they like, and never through a panel', async () => {
  const { controller, engine, point, said, overPanel } = await build();
  const count = () => engine.getWorld()?.entities.length ?? 0;
  const before = count();
  controller.startPlacing('VK-PL-001');
  // The press begins over a panel and is let go beside it. Neither half may place a piece.
  overPanel.mockReturnValue(true);
  point('right', at(1.5, -3.5), true);
  overPanel.mockReturnValue(false);
  point('right', at(1.5, -3.5), false);
  expect(count()).toBe(before);

  for (const x of [1.5, 3]) {
    point('right', at(x, -3.5), true);
    // `splice(0)` empties the list as it reads, so the second round cannot pass on the first
    // round's notice.
    await expect.poll(() => said.splice(0)).toEqual(['Placed']);
    point('right', at(x, -3.5), false);
  }
  // The first of the two new pieces is next to last. It stands at the wearer's own x of 1.5,
  // straight ahead along z, so facing them means a rotation of 0.
  expect(engine.getWorld()?.entities.at(-2)?.transform).toMatchObject({
    position: { x: 1.5, z: -3.5 },
    rotation: { y: 0 },
  });
  // The other hand can rearrange meanwhile.
  expect(point('left', ON_PLANT, true)).toBe(true);
  point('left', ON_PLANT, false);
  controller.cancelPlacing();
  // Two undos remove the two new pieces, so picking up the plant and putting it down on the same
  // spot must not have added a step of its own.
  controller.undo();
  controller.undo();
  await engine.awaitSync();
  expect(count()).toBe(before);
});

test('a copy becomes the selection, and a builder at work elsewhere is waited for', async () => {
  const { controller, point, said, frames } = await build();
  point('right', ON_PLANT, true);
  point('right', ON_PLANT, false);
  controller.duplicate();
  await expect
    .poll(async () => {
      // The selection is looked up through meshes in the scene, so frames have to run until the
      // copy has some.
      await frames(1);
      return controller.selected()?.assetId;
    })
    .toBe('VK-PL-001');
  // The copy shares its asset with the original, so only the id tells them apart.
  expect(controller.selected()?.id).not.toBe(PLANT);

  builderToolStore.setState({ busy: true });
  await controller.exit();
  expect([controller.active, said]).toEqual([
    true,
    ['Building is still getting ready. Try again in a moment'],
  ]);
  // The store is shared by the whole module and would stay busy after this test.
  builderToolStore.setState({ busy: false });
});
