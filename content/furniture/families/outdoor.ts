/*
 * Makes garden furniture and fixtures, from seats and tables to a parasol, pergola and fountain,
 * and groups them by entity type. Much of the timber work comes from one board layer, which lies
 * flat at the origin and is pitched up to form backs and fence panels. Pieces to sit on report a
 * seat height and depth, tables a surface height, and the tall parasol and pergola colliders for
 * just what touches the ground. These numbers are written by hand beside the solids, so they must
 * be kept in step with the geometry.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { times } from '#content/furniture/kit/lists.ts';
import { type Finish, felt, GLOW, metal, upholstery } from '#content/furniture/kit/materials.ts';
import { circle, eightPointedStar } from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  HUE,
  INK,
  PINE,
  SAND,
  SKY,
  SLATE,
  STONE,
  TEAK,
} from '#content/furniture/kit/palette.ts';
import { inlay, plate } from '#content/furniture/kit/plates.ts';
import { type SheetForm, sheet } from '#content/furniture/kit/sheets.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder, profile, turned } from '#content/furniture/kit/turned.ts';
import { bowl, vase } from '#content/furniture/parts/accessories.ts';
import {
  backCushion,
  pillow,
  roundCushion,
  seatCushion,
} from '#content/furniture/parts/cushions.ts';
import { frame, natural, TABLE_HEIGHT } from '#content/furniture/parts/joinery.ts';
import { hoopLegs, squareLegs, trumpetFoot } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, patch, withSurface } from '#content/furniture/piece.ts';
import { lerp } from '#content/shared/vector.ts';

/** Boards along x with gaps between them, lying on the origin. */
const decking = (finish: Finish, width: number, depth: number, boards: number): Solid =>
  row(boards, depth / boards, (index) =>
    box(natural(finish, index), depth / boards - 0.012, 0.022, width, 0.004),
  ).yaw(90);

/** A slatted seat that faces the front. */
function gardenSeat(width: number, rails: Finish): Solid {
  // The front post is 0.64 tall and the armrest rests on it. The rear post is taller and leans
  // back by 5 degrees to carry the backrest.
  const side = group(
    box(rails, 0.04, 0.64, 0.045).at(0, 0, -0.24),
    box(rails, 0.04, 0.86, 0.045).pitch(5).at(0, 0, 0.2),
    box(rails, 0.03, 0.05, 0.46).up(0.38),
    box(TEAK, 0.06, 0.022, 0.54).at(0, 0.64, -0.01),
  );
  // Seat boards lie at 0.43 and are 0.022 thick, which gives the 0.452 seat height used in the
  // catalogue rows. The back is pitched by 85 degrees instead of 90, so it leans 5 degrees along
  // with the rear posts.
  return group(
    side.at(width / 2, 0).bothSides(),
    decking(TEAK, width, 0.48, 5).at(0, 0.43, -0.02),
    decking(TEAK, width, 0.33, 3).pitch(-85).at(0, 0.7, 0.245),
  );
}

/**
 * Seat cushions are 0.64 wide at a spacing of 0.645, so three of them take up 1.93 of the 1.96
 * base with thin gaps between. They start at 0.295, sunk 0.005 into the base whose top is at 0.3.
 */
const terraceSofa = (cloth: Finish): Design => ({
  solid: group(
    frame(TEAK, 0.82, 0.62, 0.05, 0.06).yaw(90).at(1.03, 0).bothSides(),
    box(TEAK, 1.96, 0.06, 0.8).up(0.24),
    decking(TEAK, 1.96, 0.36, 3).pitch(-90).at(0, 0.5, 0.41),
    seatCushion(cloth, 0.64, 0.14, 0.72).row(3, 0.645).at(0, 0.295, -0.04),
    backCushion(cloth, 0.63, 0.38).pitch(10).row(3, 0.645).at(0, 0.42, 0.24),
    pillow(felt(HUE.clay), 0.4, 0.38).pitch(20).yaw(-15).at(-0.72, 0.44, 0.04),
  ),
  seat: { height: 0.45, z: -0.13 },
});

/**
 * The backrest is first moved by half its depth so that its lower edge lies on the origin, then
 * pitched, then carried to z 0.3, where the flat cushion ends. Pitching before the first move
 * would turn it about its middle. At z 0.7 the raised board is at about 0.31 + 0.4 × tan 35° =
 * 0.59, which is where the struts at 0.58 meet it. The seat height of 0.4 is the frame top at 0.32
 * plus the 0.08 cushion.
 */
const lounger = (cloth: Finish): Design => ({
  solid: group(
    squareLegs(TEAK, 0.3, 0.8, 0.28, 0.05),
    box(TEAK, 0.68, 0.05, 1.95).up(0.27),
    softBox(cloth, 0.62, 0.08, 1.25, { radius: 0.035 }).at(0, 0.32, -0.33),
    group(
      box(TEAK, 0.62, 0.02, 0.72),
      softBox(cloth, 0.62, 0.08, 0.72, { radius: 0.035 }).up(0.02),
      roundCushion(felt(HUE.moss), 0.06, 0.46).roll(90).at(0.23, 0.15, 0.22),
    )
      .at(0, 0, 0.36)
      .pitch(-35)
      .at(0, 0.31, 0.3),
    rod(TEAK, [0.25, 0.31, 0.85], [0.25, 0.58, 0.7], 0.012).bothSides(),
  ),
  seat: { height: 0.4, z: -0.7 },
});

/**
 * The top is lowered by one board thickness so that its upper face, not its base, lands on the
 * shared table height. The long crossbar ends at 0.43, exactly where the bench boards begin.
 */
const picnicTable = (): Design =>
  withSurface(
    TABLE_HEIGHT,
    decking(TEAK, 1.8, 0.76, 5).up(TABLE_HEIGHT - 0.022),
    decking(TEAK, 1.8, 0.3, 2).at(0, 0.43, 0.64).frontAndBack(),
    group(
      box(SLATE, 0.04, 0.82, 0.07).pitch(-26).at(0, -0.015, 0.58).frontAndBack(),
      box(SLATE, 0.036, 0.06, 1.54).up(0.37),
      box(SLATE, 0.036, 0.05, 0.72).up(0.68),
    )
      .at(0.68, 0)
      .bothSides(),
  );

function parasol(cloth: Finish): Design {
  // Shape of one of eight equal cloth segments: `across` runs from seam to seam and `along` from
  // the hub to the rim.
  const gore: SheetForm = (across, along) => {
    const reach = lerp(0.03, 1.25, along);
    // Zero at both seams and largest midway, growing towards the rim. Because it vanishes at the
    // seams, neighbouring segments still meet there.
    const sag = Math.sin(Math.PI * across) * along;
    // Half of a 45 degree segment is 22.5 degrees, so the half width is the reach times the
    // tangent of π/8. At the rim a seam lies at x 0.518, y 2.08, z 1.25, while the middle of the
    // edge sags to y 2.055 and z 1.21.
    return [
      (across * 2 - 1) * reach * Math.tan(Math.PI / 8),
      2.5 - 0.42 * along ** 1.15 - 0.025 * sag,
      reach - 0.04 * sag,
    ];
  };
  // The struts are turned by 22.5 degrees before being repeated, which puts them under the seams
  // and not under the middle of the cloth.
  const solid = group(
    cylinder(STONE, 0.27, 0.08, 24),
    rod(TEAK, [0, 0, 0], [0, 2.52, 0], 0.022),
    ball(TEAK, 0.045).up(2.52),
    sheet(cloth, gore, [4, 4], 0.006).around(8),
    rod(TEAK, [0, 1.95, 0], [0, 2.24, 0.72], 0.008).yaw(22.5).around(8),
  );
  // Twice the base radius of 0.27; the canopy is overhead and blocks nothing.
  return { solid, colliders: [patch(0.54, 0.54)] };
}

/**
 * Posts, shoes and colliders repeat the same corners at x ±1.5 and z ±1.3, and the collider size
 * equals the 0.16 shoe, so they move together. The eight lamps form two rows of four, at x -1.26,
 * -0.42, 0.42 and 1.26. Their cords end at 2.2 + 0.22 = 2.42, the underside of the rafters.
 */
const pergola = (): Design => ({
  solid: group(
    squareLegs(TEAK, 1.5, 1.3, 2.4, 0.11),
    squareLegs(SLATE, 1.5, 1.3, 0.1, 0.16),
    box(TEAK, 3.4, 0.15, 0.06).at(0, 2.3, 1.3).frontAndBack(),
    row(12, 0.28, (index) => box(natural(TEAK, index), 0.04, 0.11, 3)).up(2.42),
    times(8, (index) =>
      group(rod(INK, [0, 0.05, 0], [0, 0.22, 0], 0.003), ball(GLOW, 0.04, 8).up(0.03)).at(
        (index % 4) * 0.84 - 1.26,
        2.2,
        index < 4 ? -0.6 : 0.6,
      ),
    ),
  ),
  colliders: [-1.5, 1.5].flatMap((x) => [-1.3, 1.3].map((z) => patch(0.16, 0.16, x, z))),
});

/**
 * Pitched upright, the boards would lie behind one another's base line from z -0.022 to 0, so the
 * shift of 0.011 centres them on the posts. They are 1.84 wide between posts whose inner faces are
 * 1.82 apart, which sinks each end 0.01 into the wood.
 */
const fence = (): Solid =>
  group(
    group(box(SLATE, 0.06, 1.2, 0.06), box(SLATE, 0.12, 0.02, 0.24))
      .at(0.94, 0)
      .bothSides(),
    decking(TEAK, 1.84, 1.05, 9).pitch(-90).at(0, 0.635, 0.011),
  );

const WATER = metal('#7fa9ab');

/**
 * The lower water has radius 0.61 against an inner wall of 0.6, so its edge is buried in the stone
 * and shows no gap. It lies at 0.34, above the wall's lower end at 0.3. The eight jets start over
 * the upper bowl and finish at 0.34 as well, so raising the water means changing both.
 */
const fountain = (): Solid =>
  group(
    plate(SAND, eightPointedStar(1.9), 0.08),
    turned(
      STONE,
      profile([0.7, 0.7, 0.73, 0.73, 0.6, 0.6], [0.08, 0.34, 0.35, 0.41, 0.41, 0.3]),
      32,
    ),
    inlay(WATER, circle(1.22, 32)).up(0.34),
    trumpetFoot(STONE, 0.24, 0.45).up(0.3),
    bowl(STONE, 0.32).up(0.72),
    inlay(WATER, circle(0.56)).up(0.875),
    vase(BRASS, 'bottle', 0.22).up(0.86),
    tube(SKY, sidePath(0, [0.3, 0.38, 0.43], [0.895, 0.85, 0.34]), 0.007, {
      bend: 0.1,
      sides: 4,
    }).around(8),
  );

const bikeRack = (): Solid =>
  group(
    hoopLegs(PINE, 0.3, 0.36, 0.8, 0.024).row(2, 1.2),
    box(SLATE, 2, 0.025, 0.08).at(0, 0, 0.36).frontAndBack(),
  );

/**
 * The glowing core runs from 0.62 to 0.79 and the cap starts at 0.78, overlapping it slightly. The
 * three rings are wider than the core, so they stand out as louvres in front of the light.
 */
const bollardLight = (): Solid =>
  group(
    cylinder(SLATE, 0.1, 0.02),
    cylinder(SLATE, 0.07, 0.62),
    cylinder(GLOW, 0.058, 0.17).up(0.62),
    times(3, (level) => cylinder(SLATE, 0.078, 0.008).up(0.655 + level * 0.04)),
    cylinder(SLATE, 0.085, 0.035).up(0.78),
  );

/**
 * Rooms and styles are shared by all outdoor rows; the families below override only the
 * subcategory, the entity type or both.
 */
const GARDEN: Kind = {
  category: 'outdoor',
  subcategory: 'garden',
  entityType: 'decoration',
  rooms: ['social'],
  styles: ['cafe', 'gulf'],
};

/**
 * The chair and the bench come from the same builder and differ in width, rail finish and a half
 * turn. Their seat point lies at z 0, so turning the solid does not displace it.
 */
export const OUTDOOR = [
  ...family({ ...GARDEN, subcategory: 'outdoor seat', entityType: 'seat' }, [
    [
      'EX-001',
      'Teak terrace chair',
      'كرسي شرفة من الساج',
      { solid: gardenSeat(0.54, TEAK).yaw(180), seat: { height: 0.452, z: 0 } },
    ],
  ]),
  ...family({ ...GARDEN, subcategory: 'outdoor seat', entityType: 'sofa' }, [
    [
      'EX-002',
      'Garden bench',
      'مقعد حديقة',
      { solid: gardenSeat(1.6, PINE), seat: { height: 0.452, z: 0 } },
    ],
    ['EX-003', 'Terrace sofa', 'أريكة شرفة', terraceSofa(upholstery(HUE.boucle))],
    ['EX-004', 'Sun lounger', 'كرسي تشمّس', lounger(upholstery(HUE.boucle))],
  ]),
  ...family({ ...GARDEN, subcategory: 'outdoor table', entityType: 'table' }, [
    [
      'EX-005',
      'Teak terrace table',
      'طاولة شرفة من الساج',
      withSurface(
        TABLE_HEIGHT,
        decking(TEAK, 0.95, 0.95, 8).up(TABLE_HEIGHT - 0.022),
        box(TEAK, 0.86, 0.06, 0.86).up(0.668),
        squareLegs(TEAK, 0.41, 0.41, 0.72, 0.055),
      ),
    ],
    ['EX-006', 'Picnic table', 'طاولة نزهة', picnicTable()],
  ]),
  ...family(GARDEN, [
    ['EX-007', 'Parasol', 'مظلة شمسية', parasol(upholstery(HUE.boucle))],
    ['EX-008', 'Pergola', 'عريشة خشبية', pergola()],
    ['EX-009', 'Slatted fence', 'سياج بشرائح خشبية', fence()],
    ['EX-010', 'Courtyard fountain', 'نافورة فناء', fountain()],
    ['EX-011', 'Bicycle rack', 'موقف دراجات', bikeRack()],
  ]),
  ...family({ ...GARDEN, entityType: 'lamp' }, [
    ['EX-012', 'Bollard light', 'عمود إنارة قصير', bollardLight()],
  ]),
];
