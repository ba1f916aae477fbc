/*
 * Follows the streaming of furniture as the viewer moves about, one `pass` at a time. Each pass
 * calls `update` once and then advances a faked clock, so that the batch it started can get on
 * with its work. The tests compare which pieces were requested, which are held and which of those
 * are shown, also when pieces fail, are held back or vanish meanwhile.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import type { WorldEntity } from '#rules/office/world-document.ts';
import { officeWithSlowFurniture } from '#world/scene/play/testing/slow-furniture.ts';
import { registerTestAssets } from '#world/scene/testing/test-models.ts';
import { testEntity } from '#world/scene/testing/test-scene.ts';
import { ZoneStreamer } from './zone-streamer.ts';

// Gives every tree level 0 up close, level 1 from 12 m and level 2 from 30 m, before any margin.
registerTestAssets({
  tree: { lod: [12, 30].map((distance) => ({ distance, model: 'tree.glb' })) },
});

// Timers and `performance.now` move only when a test advances them. Promises still settle by
// themselves.
beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'performance'] }));

const piece = (id: string, x = 0, floorId = 'ground') =>
  testEntity(id, { x, floorId, assetId: 'tree' });

function stream(furniture: WorldEntity[]) {
  const office = officeWithSlowFurniture(furniture);
  // The live map of created pieces, not a copy, so it reflects every later pass.
  const held = office.entities.entities;
  const onLoaded = vi.fn();
  const streamer = new ZoneStreamer(office.world, office.entities, onLoaded);
  return {
    ...office,
    held,
    onLoaded,
    streamer,
    shown: () => [...held].filter(([, { root }]) => root.isEnabled()).map(([id]) => id),
    // Half a second for the streamer, then 100 ms on the faked clock for the batch. Work that
    // needs longer is still under way when this returns.
    async pass({ x = 0, floorId = 'ground', building = false, headset = false } = {}) {
      streamer.update(0.5, { x, z: 0 }, floorId, building, !headset);
      await vi.advanceTimersByTimeAsync(100);
    },
  };
}

test('a headset shows what is near, the desktop the whole floor; nothing is unloaded', async () => {
  const hidden = { ...piece('hidden'), visible: false };
  const office = stream([
    piece('far', 60),
    piece('mid', 30),
    piece('near', 5),
    piece('up', 0, 'upper'),
    hidden,
  ]);
  await office.pass({ headset: true });
  expect(office.requested).toEqual(['near']);
  await office.pass();
  // In the order in which they were created, nearest first, rather than the order of the list.
  expect(office.shown()).toEqual(['near', 'mid', 'far']);
  await office.pass({ headset: true });
  // At 30 m "mid" was too far for the headset to load, yet it stays in view now that it exists.
  // "far" at 60 m is only switched off.
  expect(office.shown()).toEqual(['near', 'mid']);
  await office.pass({ floorId: 'upper' });
  expect(office.shown()).toEqual(['up']);
  // Everything but the piece marked invisible, which was never created.
  expect(office.held.size).toBe(4);
});

test('a piece changes its level 2 m past a threshold, in either direction', async () => {
  const office = stream([piece('tree')]);
  const levels = [];
  // The tree stands at 0, so x is the distance. Going away, the level changes at 12 + 2 = 14 and
  // 30 + 2 = 32. Coming back, it changes below 30 - 2 = 28 and below 12 - 2 = 10, so 28 and 10
  // themselves keep the old level.
  for (const x of [0, 13.9, 14, 31.9, 32, 28, 27.9, 10, 9.9]) {
    await office.pass({ x });
    levels.push(office.held.get('tree')?.lod);
  }
  expect(levels).toEqual([0, 0, 1, 1, 2, 2, 1, 1, 0]);
});

test('a pass brings 24 pieces, and in build mode takes 4 back to full detail', async () => {
  const office = stream(Array.from({ length: 30 }, (_, index) => piece(`tree-${index}`, 40)));
  await office.pass();
  expect(office.held.size).toBe(24);
  await office.pass({ building: true });
  // The 6 pieces still missing arrive in full detail despite the 40 m, and 4 of the 24 held ones
  // are exchanged.
  expect([...office.held.values()].filter(({ lod }) => lod === 0)).toHaveLength(6 + 4);
});

test('where frames are slow, a pass does not spend one on every piece', async () => {
  const office = stream(Array.from({ length: 24 }, (_, index) => piece(`tree-${index}`)));
  // Taken before the spy is set, which would otherwise call itself.
  const setTimer = globalThis.setTimeout;
  // Every timer now takes 60 ms, whatever was asked for. A turn after each of 24 pieces would need
  // 1440 ms, but the pass allows 100.
  vi.spyOn(globalThis, 'setTimeout').mockImplementation((resume) => setTimer(resume, 60));
  await office.pass();
  expect(office.held.size).toBe(24);
});

test('while a batch waits, pieces are deleted and moved', async () => {
  const office = stream([piece('loading', 1), piece('waiting', 2), piece('moved', 3)]);
  const slow = office.holdBack('loading');
  await office.pass();
  // Replaces the list while "loading" is still held back: two pieces are gone and the third has
  // moved from 3 to 8.
  office.world.entities = [piece('moved', 8)];
  await office.pass();
  expect(office.requested).toEqual(['loading']);

  slow.open();
  await vi.runAllTimersAsync();
  // "loading" finishes after its deletion and is not kept, "waiting" is never created, and "moved"
  // appears at its new place.
  expect([...office.held].map(([id, { root }]) => [id, root.position.x])).toEqual([['moved', 8]]);
  expect([...office.collisions.colliders.keys()]).toEqual(['moved']);
  expect(office.onLoaded).toHaveBeenCalledOnce();
});

test('a failed piece rests for 30 s, and a failed batch does not end the streaming', async () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {});
  const office = stream([piece('broken')]);
  office.onLoaded.mockImplementationOnce(() => {
    throw new Error('No shadows today');
  });
  office.holdBack('broken').fail(new Error('No model'));
  await office.pass();
  await office.pass();
  // The second pass comes only 100 ms after the first, so the piece is still resting and is not
  // requested again.
  expect(office.requested).toHaveLength(1);
  expect(warn).toHaveBeenLastCalledWith('Zone asset could not stream', expect.any(Error));

  office.holdBack('broken').open();
  // The rest is measured on the faked clock, so advancing it is enough for the next pass to try
  // again.
  vi.advanceTimersByTime(30_000);
  await office.pass();
  expect(office.shown()).toEqual(['broken']);
});

test('disposing stops a batch before its next piece', async () => {
  const office = stream([piece('first', 1), piece('second', 2)]);
  const slow = office.holdBack('first');
  await office.pass();
  office.streamer.dispose();
  slow.open();
  await vi.runAllTimersAsync();
  expect(office.requested).toEqual(['first']);
  // The piece under way was let through, but after disposal its batch is no longer announced.
  expect(office.onLoaded).not.toHaveBeenCalled();
});
