/*
 * Checks the generated avatar files and the code that makes them. Some tests read the files on
 * disk, so these have to be written again after a change to a model or the catalogue; others bake
 * parts or compute poses directly. The limits on size and triangles are tried against every choice
 * of pieces, using figures measured once per file or part. The last tests compare motion and
 * clothing with the numbers they must agree with.
 */
import { statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { validateBytes } from 'gltf-validator';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import { radians } from '#content/shared/vector.ts';
import { LOOK_IDS } from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { BASE_SEAT, MIDDLE_SCALE } from '#world/avatar/character-visual.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { type FigureName, figureOf } from '#world/avatar/figure.ts';
import { choosePieces, wantedItemIds } from '#world/avatar/outfit-choice.ts';
import { wardrobeThumbnail } from '#world/avatar/thumbnails.ts';
import { GAITS } from '#world/avatar/walking-pace.ts';
import { BASE_AVATAR_FILE, WARDROBE_INDEX_FILE } from '#world/avatar/wardrobe.ts';
import { BODY } from './body/base-body.ts';
import { FEMININE, MASCULINE } from './body/figures.ts';
import { BUILT_IN_HAIR } from './hair/styles.ts';
import { steps } from './kit/curves.ts';
import { CATALOGUE, MODELS } from './models.ts';
import { clipsFor } from './motion/clips.ts';
import { JOG_SECONDS, JOG_STANCE, jog } from './motion/jog.ts';
import { toJoints } from './motion/pose.ts';
import { bake } from './output/bake.ts';
import { toGlb } from './output/model-file.ts';
import { type Part, uncovered } from './part.ts';
import { ANKLE, BALL, HIP, KNEE } from './rig.ts';
import { PIECES, wardrobeFile } from './wardrobe.ts';

const MOST_TRIANGLES = 25_000;
const MOST_BYTES = 1_200_000;

const FIGURES: FigureName[] = ['masculine', 'feminine'];

const committed = (address: string) => readFile(publicPath(address));

/** All but the built-in hair. */
function drawnFor(ids: string[], figure: FigureName): Part[] {
  // The choice is matched to PIECES with includes, which compares objects by identity. The
  // catalogue's items therefore have to be the same objects as those in PIECES; equal copies would
  // leave the figure without clothes.
  const { pieces } = choosePieces(ids, CATALOGUE.items);
  const clothes = PIECES.filter(({ item }) => pieces.includes(item)).flatMap(({ parts }) => parts);
  return uncovered([...BODY, ...clothes], figure);
}

test.each([...MODELS.keys()])('%s is valid glTF', async (address) => {
  const { issues } = await validateBytes(new Uint8Array(await committed(address)));
  // Severity 0 is an error in the validator's report; warnings and hints do not fail the test.
  expect(issues.messages.filter(({ severity }) => severity === 0)).toEqual([]);
});

test.each([BASE_AVATAR_FILE, wardrobeFile('outerwear-blazer'), wardrobeFile('headwear-hijab')])(
  '%s is made anew with the same bytes',
  async (address) => {
    const model = MODELS.get(address)?.() ?? expect.unreachable();
    // Compares byte for byte, so building and exporting these models must give the same result on
    // every run.
    expect((await committed(address)).equals(await toGlb(model))).toBe(true);
  },
);

test('the index lists every piece, each with a place for its thumbnail', async () => {
  expect(JSON.parse(String(await committed(WARDROBE_INDEX_FILE)))).toEqual(CATALOGUE);
  // Both numbers are fixed by hand: a change to the bones, or to how many items have a thumbnail,
  // has to be made here too.
  expect(CATALOGUE.bones).toBe(53);
  expect(CATALOGUE.items.filter(({ slot, id }) => wardrobeThumbnail(slot, id))).toHaveLength(22);
});

test.each(LOOK_IDS)('the look %s has all its pieces, and they hide the underwear', (id) => {
  const recipe = toCharacterRecipe(lookPresetAppearance(id));
  const ids = wantedItemIds(recipe);
  // Checked separately, because a wanted id that the catalogue lacks should fail by itself and not
  // just show up as a missing garment.
  expect(CATALOGUE.items.map((item) => item.id)).toEqual(expect.arrayContaining(ids));
  const names = drawnFor(ids, figureOf(recipe)).map(({ name }) => name);
  expect(names.filter((name) => name.startsWith('VLK_Base'))).toEqual([]);
});

/** Every way of wearing one piece, or none, in each slot. */
function everyCombination(): string[][] {
  const items = PIECES.map(({ item }) => item);
  const combinations: string[][] = [[]];
  for (const slot of new Set(items.map((item) => item.slot))) {
    const choices = items.filter((item) => item.slot === slot);
    // The new combinations are all worked out before push adds them, so no outfit gets two pieces
    // of one slot. The earlier ones stay, which covers leaving the slot empty. Slots of two and
    // three items give 1, then 3, then 12 combinations.
    combinations.push(...choices.flatMap(({ id }) => combinations.map((ids) => [...ids, id])));
  }
  return combinations;
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

test('the heaviest combination of pieces stays within the bytes', () => {
  const sizes = new Map([...MODELS.keys()].map((file) => [file, statSync(publicPath(file)).size]));
  const totals = everyCombination().map((ids) => {
    const files = choosePieces(ids, CATALOGUE.items).pieces.map(({ file }) => file);
    // A file without a known size counts as NaN, which carries through the sum and the maximum and
    // fails the comparison. Zero would hide the gap.
    return sum([BASE_AVATAR_FILE, ...files].map((file) => sizes.get(file) ?? Number.NaN));
  });
  // The single sizes are included too, so a file that no combination uses still has to keep within
  // the limit.
  expect(Math.max(...totals, ...sizes.values())).toBeLessThan(MOST_BYTES);
});

test('the heaviest combination of pieces stays within the triangles', () => {
  const parts = [
    ...BODY,
    ...Object.values(BUILT_IN_HAIR),
    ...PIECES.flatMap((piece) => piece.parts),
  ];
  // Each part is baked once and looked up by identity afterwards, since the same parts recur in
  // many combinations. Three indices make one triangle.
  const counts = new Map(parts.map((part) => [part, bake(part).shape.indices.length / 3]));
  const triangles = (part: Part) => counts.get(part) ?? Number.NaN;
  const heaviestHair = Math.max(...Object.values(BUILT_IN_HAIR).map(triangles));
  const totals = everyCombination().flatMap((ids) => {
    // Only one hairstyle is worn at a time, so the heaviest stands for them all, and it counts for
    // nothing under a piece that hides the hair.
    const hair = choosePieces(ids, CATALOGUE.items).hidesHair ? 0 : heaviestHair;
    return FIGURES.map((figure) => hair + sum(drawnFor(ids, figure).map(triangles)));
  });
  expect(Math.max(...totals)).toBeLessThan(MOST_TRIANGLES);
});

test('a foot on the floor moves back evenly, as fast as the person moves on', () => {
  // Forward kinematics, so that a leg too short for its step shows as a sliding foot.
  const ballAt = (phase: number) => {
    // Adds up how far forward the ball of the foot is: the shift of the hips, then thigh, shin and
    // foot. Each angle is used as it stands, without adding the one above it, so the shin's is not
    // relative to the thigh. With all three at 0, only the hips' shift and the foot's own length
    // remain.
    const { hipsShift, legs } = jog(phase);
    const { thigh, shin, foot } = legs.L;
    const sine = (degrees: number) => Math.sin(radians(degrees));
    const leg = (HIP[1] - KNEE[1]) * sine(thigh) + (KNEE[1] - ANKLE[1]) * sine(shin);
    return (
      hipsShift[2] +
      leg +
      (BALL[2] - ANKLE[2]) * sine(90 - foot) +
      (ANKLE[1] - BALL[1]) * sine(foot)
    );
  };
  const moment = 0.02;
  // Thirteen phases, each compared with one slightly later. The range stops a moment short of
  // JOG_STANCE so that the later phase is still within it. The earlier place comes first in the
  // subtraction, so moving back counts as positive.
  const speeds = steps(12, 0.07, JOG_STANCE - moment).map(
    (phase) => (MIDDLE_SCALE * (ballAt(phase) - ballAt(phase + moment))) / (moment * JOG_SECONDS),
  );
  // The clip's own speed is multiplied by the walking pace before it is compared with the walking
  // speed; what remains is the slide.
  const slides = speeds.map((speed) => Math.abs(speed * GAITS.walk.pace - GAITS.walk.speed));
  expect(Math.max(...slides)).toBeLessThan(0.2);
});

test.each(
  ['top-abaya', 'top-thobe'].flatMap((robe) =>
    [MASCULINE, FEMININE].map((figure) => ({ robe, figure })),
  ),
)('$robe stays under a jacket on the $figure.name figure', ({ robe, figure }) => {
  const parts = drawnFor([robe, 'outerwear-jacket'], figure.name);
  const ofRobe = parts.filter(({ name }) => /Abaya|Thobe/.test(name) && !name.includes('Cuffs'));
  // Measures how far each vertex lies in front of the drape's front at its own height. Vertices at
  // the sides and back give lower values, which do not matter because only the largest is tested.
  const overFront = ofRobe
    .flatMap((part) => bake(part, figure).shape.vertices)
    .filter(({ position: [, y] }) => y > 0.72 && y < 0.95)
    .map(({ position: [, y, z] }) => z - figure.drape.section(y).front);
  expect(Math.max(...overFront)).toBeLessThan(0.013);
});

test.each([
  ['VLK_Idle', 'VLK_Idle'],
  ['VLK_Walk', 'VLK_Walk'],
  ['VLK_Seated', 'VLK_Seated'],
  ['VLK_SitDown', 'VLK_Seated'],
  ['VLK_StandUp', 'VLK_Idle'],
  ['VLK_Wave', 'VLK_Idle'],
])('%s ends where %s begins', (first, second) => {
  const clips = clipsFor(BASE_SEAT);
  // Flattens a pose into one list of numbers. The lists are compared place by place, so both poses
  // must name their joints in the same order.
  const numbers = (name: string, phase: number) => {
    const { rotations, shifts } = toJoints(
      clips.find((clip) => clip.name === name)?.pose(phase) ?? expect.unreachable(),
    );
    return [...Object.values(rotations), ...Object.values(shifts)].flat();
  };
  // Phase 1 is the end of a clip and phase 0 the start. A clip paired with itself must therefore
  // loop without a jump. Three digits allow a difference below 0.0005.
  expect(numbers(first, 1)).toEqual(numbers(second, 0).map((value) => expect.closeTo(value, 3)));
});
