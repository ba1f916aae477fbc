/*
 * Models free-standing room dividers: folding screens, slatted and glazed walls, lattice, curtain
 * and block screens. Most builders return a bare solid, and the half-height wall alone goes
 * through the surface helper, since its cap can hold things. Panels are generally made with their
 * back at the origin, so many are shifted by half their depth to centre them on the line of the
 * partition. One family call gives all rows the same kind.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { type Finish, felt, GLASS, upholstery } from '#content/furniture/kit/materials.ts';
import { arc, arch, band } from '#content/furniture/kit/outlines.ts';
import { CANE, CLAY, HUE, INK, OAK, SAGE, STONE, WALNUT } from '#content/furniture/kit/palette.ts';
import { panel, plate } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod } from '#content/furniture/kit/tubes.ts';
import { profile, turned } from '#content/furniture/kit/turned.ts';
import { curtain, starLattice } from '#content/furniture/parts/hangings.ts';
import { board, frame, grid, natural, reededFace } from '#content/furniture/parts/joinery.ts';
import { discFoot } from '#content/furniture/parts/legs.ts';
import { type Design, family, withSurface } from '#content/furniture/piece.ts';
import { radians } from '#content/shared/vector.ts';

/** The office gives partitions no contact shadow, so they stand on something solid. */
const feet = (finish: Finish, x: number): Solid =>
  group(box(finish, 0.05, 0.04, 0.42, 0.012), box(finish, 0.03, 0.14, 0.07))
    .at(x, 0)
    .bothSides();

/** Leaves that stand in a zigzag. */
const folded = (count: number, width: number, makeLeaf: (index: number) => Solid): Solid =>
  row(count, width * Math.cos(radians(24)), (index) => makeLeaf(index).yaw(index % 2 ? 24 : -24));

/**
 * The arch is 0.52 wide, and the folding screen row passes the same 0.52 as the leaf width. If the
 * two differ, the leaves no longer meet at the folds. The band lies inside the outline, so the
 * frame does not add to that width.
 */
const caneLeaf = (): Solid =>
  group(
    panel(WALNUT, band(arch(0.52, 1.75), 0, -0.035), 0.03),
    panel(CANE, arch(0.46, 1.6), 0.008).at(0, 0.12, -0.011),
    [0.1, 0.7].map((y) => box(WALNUT, 0.46, 0.035, 0.028).at(0, y, -0.015)),
  );

/**
 * Slats start on the lower rail at 0.04 and are 2.32 tall, which brings them exactly to the upper
 * rail at 2.36. Turned by 25 degrees, each takes up about 0.07 of the 0.127 spacing, so gaps
 * remain between them.
 */
const slatDivider = (): Solid =>
  group(
    [0, 2.36].map((y) => box(OAK, 1.8, 0.04, 0.14).up(y)),
    row(14, 0.127, (index) => box(natural(OAK, index), 0.028, 2.32, 0.1, 0.004).yaw(25)).up(0.04),
  );

/**
 * A single sheet of glass runs through the whole frame, and the bars are deeper than the sheet, so
 * they show on both sides and suggest separate panes. The sheet is 1.74 wide in a clear opening of
 * 1.73, which hides its edges in the frame.
 */
const glazedPartition = (): Solid =>
  group(
    box(INK, 1.8, 0.08, 0.1),
    frame(INK, 1.8, 2.3, 0.035, 0.045).at(0, 0.07, 0.0225),
    box(INK, 0.02, 2.26, 0.03, 0).row(2, 0.59).up(0.09),
    [0.75, 1.85].map((y) => box(INK, 1.76, 0.02, 0.028, 0).up(y)),
    box(GLASS, 1.74, 2.24, 0.008, 0).up(0.1),
  );

/**
 * The lattice has to fill the frame exactly: four cells of 0.3 make the clear width 1.3 - 0.1 =
 * 1.2, and five cells from 0.6 reach 2.1, the underside of the top rail. The lower panel is a
 * little wider than the opening and tucks into the frame.
 */
const mashrabiyaScreen = (): Solid =>
  group(
    feet(WALNUT, 0.5),
    frame(WALNUT, 1.3, 2.1, 0.05, 0.05).at(0, 0.05, 0.025),
    box(WALNUT, 1.22, 0.52, 0.025).up(0.09),
    starLattice(WALNUT, [4, 5], 0.3).at(0, 0.6, 0.008),
  );

const curvedScreen = (): Solid => {
  // A quarter of a circle seen from above. Base and cloth widen the same line by 0.05 and 0.03 to
  // each side, so the cloth stays centred on its base along the whole curve.
  const line = arc(1.2, 45, 135, 14);
  return group(
    plate(OAK, band(line, 0.05, -0.05), 0.05),
    plate(upholstery(HUE.clay), band(line, 0.03, -0.03), 1.45, { bevel: 0.02 }).up(0.05),
  );
};

/**
 * The layers add up to the declared surface height: 0.06 plinth, 1.01 wall and 0.03 cap make 1.1.
 * Changing one of them without the first argument would leave objects floating above the cap or
 * sunk into it.
 */
const halfWall = (): Design =>
  withSurface(
    1.1,
    box(INK, 1.94, 0.06, 0.14, 0),
    box(SAGE, 2, 1.01, 0.18).up(0.06),
    reededFace(SAGE, 1.96, 0.99, 0.07).at(0, 0.07, -0.09).frontAndBack(),
    box(OAK, 2.06, 0.03, 0.28).up(1.07),
  );

/**
 * The cloth hangs 0.06 clear of the floor and ends at 2.26, just below the rod at 2.28. The rod
 * reaches 0.02 past each stand.
 */
const curtainDivider = (): Solid =>
  group(
    discFoot(INK, 0.16, 2.3, 0.014).at(1.05, 0).bothSides(),
    rod(INK, [-1.07, 2.28, 0], [1.07, 2.28, 0], 0.012),
    curtain(upholstery(HUE.seaGreen), 1.9, 2.2).up(0.06),
  );

const breezeBlocks = (): Solid => {
  // The ring's profile returns to its first point, which closes it into a tube with real wall
  // thickness. Pitching turns its axis to face the room, and the -0.045 shift centres its 0.09
  // length. Its outer radius of 0.13 just touches the inside of the 0.3 frame, whose border is
  // 0.02.
  const block = group(
    frame(CLAY, 0.3, 0.3, 0.02, 0.1).at(0, 0, 0.05),
    turned(CLAY, profile([0.13, 0.13, 0.11, 0.11, 0.13], [0, 0.09, 0.09, 0, 0]), 14)
      .pitch(90)
      .at(0, 0.15, -0.045),
  );
  // Five courses of 0.3 on a base of 0.1 end at 1.6, where the cap begins, so another course means
  // raising the cap. The same block solid is handed out for every cell.
  return group(
    box(STONE, 1.26, 0.1, 0.2),
    grid([4, 5], [0.3, 0.3], () => block).up(0.1),
    box(STONE, 1.24, 0.04, 0.13).up(1.6),
  );
};

/**
 * In the folding screens a leaf turned by 24 degrees covers only its width times the cosine along
 * the row: 0.6 becomes 0.548 and 0.52 becomes 0.475. Spacing the leaves by that amount makes their
 * edges meet.
 */
export const PARTITIONS = family(
  {
    category: 'walls',
    subcategory: 'partition',
    entityType: 'decoration',
    rooms: ['workspace', 'lobby', 'social'],
    styles: ['creative', 'gulf'],
  },
  [
    [
      'WL-001',
      'Felt folding screen',
      'حاجز لباد قابل للطي',
      folded(3, 0.6, (index) =>
        board(felt(index === 1 ? HUE.sand : HUE.sage), 0.6, 1.6, 0.045, 0.09),
      ),
    ],
    [
      'WL-002',
      'Acoustic floor screen',
      'حاجز أرضي عازل للصوت',
      group(feet(OAK, 0.42), board(upholstery(HUE.moss), 1.2, 1.45, 0.05, 0.12).up(0.07)),
    ],
    ['WL-003', 'Oak slat divider', 'فاصل بشرائح البلوط', slatDivider()],
    ['WL-004', 'Steel and glass partition', 'فاصل من الزجاج والمعدن', glazedPartition()],
    ['WL-005', 'Mashrabiya screen', 'حاجز مشربية', mashrabiyaScreen()],
    ['WL-006', 'Cane folding screen', 'حاجز خيزران قابل للطي', folded(4, 0.52, caneLeaf)],
    ['WL-007', 'Curved felt screen', 'حاجز لباد منحنٍ', curvedScreen()],
    ['WL-008', 'Half-height wall', 'جدار نصفي', halfWall()],
    ['WL-009', 'Curtain divider', 'ستارة فاصلة', curtainDivider()],
    ['WL-010', 'Terracotta block screen', 'فاصل من الطوب المفرّغ', breezeBlocks()],
  ],
);
