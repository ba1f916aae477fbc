/*
 * Runs the fitting in a real scene and records what a viewer would see from frame to frame. The
 * tests drive the frames themselves, so they can tell a look that is ready from one that is shown.
 * They cover overtaken choices, pieces that are already loaded, and failures.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import type { AvatarAppearance } from '#rules/avatar/appearance.ts';
import { CharacterAssembler } from '#world/avatar/assembler.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { loadWardrobeCatalog } from '#world/avatar/wardrobe.ts';
import { MaterialLibrary } from '#world/scene/materials.ts';
import { brokenModel } from '#world/scene/testing/test-models.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { Fitting } from './fitting.ts';

afterEach(() => vi.restoreAllMocks());

function openFitting() {
  const scene = createTestScene('webgl');
  const reports = { onLoading: vi.fn(), onError: vi.fn() };
  const fitting = new Fitting(new CharacterAssembler(scene, new MaterialLibrary(scene)), reports);
  const shownTops = () => {
    // isEnabled also asks the parents, so an avatar still hidden at its root does not count. Two
    // tops shown at once would be joined by a comma and fail the comparison.
    const shown = scene.meshes.filter((mesh) => mesh.isEnabled());
    return [...new Set(shown.flatMap(({ name }) => name.match(/top-\w+/) ?? []))].join();
  };
  /** What each frame showed, without repetitions. */
  const seen: string[] = [];
  const frame = () => {
    fitting.advance(0.016, 'idle');
    if (fitting.hasAvatar && seen.at(-1) !== shownTops()) seen.push(shownTops());
  };
  return {
    scene,
    reports,
    seen,
    frame,
    wear(top: string, more: Partial<AvatarAppearance> = {}) {
      fitting.wear(toCharacterRecipe({ presetId: 'iraqi', wardrobe: { top }, ...more }));
    },
    // Draws frames until the latest report says that loading is over, after success and failure
    // alike. Since wear reports true at once, the false of an earlier choice cannot end the wait.
    settle: () =>
      expect
        .poll(
          () => {
            frame();
            return reports.onLoading.mock.lastCall;
          },
          { timeout: 60_000 },
        )
        .toEqual([false]),
  };
}

test('the last choice wins, and until it is complete the look before it stays', async () => {
  const { scene, seen, frame, wear, settle } = openFitting();
  wear('top-tee');
  await settle();
  wear('top-shirt');
  await settle();

  // The hoodie still has to be fetched when the T-shirt, which is at hand, overtakes it.
  wear('top-hoodie');
  // Lets the hoodie's loading get under way before the next choices drop it.
  await new Promise((resolve) => setTimeout(resolve));
  frame();
  wear('top-thobe');
  wear('top-tee');
  await settle();
  // Waits for the overtaken loads as well, so that one arriving late has its chance to show up
  // wrongly in the last frame.
  await expect.poll(() => scene.getWaitingItemsCount()).toBe(0);
  frame();
  expect(seen).toEqual(['top-tee', 'top-shirt', 'top-tee']);
  // One root left means that the avatars dropped or replaced were disposed.
  expect(scene.rootNodes.filter(({ name }) => name.startsWith('creator-preview'))).toHaveLength(1);
});

test('a piece that is at hand shows in the very next frame', async () => {
  const { seen, frame, wear, settle } = openFitting();
  for (const top of ['top-tee', 'top-hoodie']) {
    wear(top);
    await settle();
  }
  wear('top-tee');
  // Gives the ready promise a turn to resolve. Exactly one frame follows, because settle would
  // draw more and hide a delay.
  await new Promise((resolve) => setTimeout(resolve));
  frame();
  expect(seen.at(-1)).toBe('top-tee');
});

test('what fails to load leaves the person dressed', async () => {
  vi.spyOn(logger, 'warn').mockImplementation(() => undefined);
  const { items } = await loadWardrobeCatalog();
  // The broken piece goes into the array that the loader returned, and is taken out again even if
  // the test fails.
  items.push({ id: 'top-torn', slot: 'top', file: brokenModel() });
  onTestFinished(() => void items.pop());
  const { scene, reports, seen, wear, settle } = openFitting();
  wear('top-tee');
  await settle();

  wear('top-shirt', { outfitId: 'withdrawn' });
  await settle();
  // An unavailable outfit fails the whole look: it is reported once and the T-shirt stays.
  expect(reports.onError.mock.calls).toEqual([['Error: Selected complete outfit is unavailable']]);
  expect(seen).toEqual(['top-tee']);

  wear('top-torn');
  await settle();
  // A single broken piece does not: the person is shown with the base top and trousers.
  const shown = scene.meshes.filter((mesh) => mesh.isEnabled()).map(({ name }) => name);
  expect(shown).toEqual(
    expect.arrayContaining([
      'creator-preview:VLK_BaseTop',
      'creator-preview:bottom-trousers:VLK_Trousers',
    ]),
  );
});
