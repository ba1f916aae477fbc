/*
 * Builds the lamps of the furniture catalogue out of shared primitives and lists them as family
 * rows. The shade helpers return a solid with its lower rim at height zero, so the same shade can
 * be lifted onto a stand or handed to the ceiling helper, which lowers it by its drop. Floor and
 * table lamps measure up from zero, while hanging ones treat zero as the ceiling and go negative.
 * Parts that give light use the glow finish, set inside or beside the opaque ones. Every solid is
 * made once, when the module loads and the exported list is evaluated.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { cyclic, times } from '#content/furniture/kit/lists.ts';
import { type Finish, GLOW } from '#content/furniture/kit/materials.ts';
import {
  arc,
  band,
  circle,
  eightPointedStar,
  pointedArch,
  roundedRectangle,
} from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  CANE,
  CLAY,
  INK,
  OAK,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  STONE,
} from '#content/furniture/kit/palette.ts';
import { decal, panel } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath, hoop, rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder, profile, ribbed, turned } from '#content/furniture/kit/turned.ts';
import { vase } from '#content/furniture/parts/accessories.ts';
import { frame } from '#content/furniture/parts/joinery.ts';
import { discFoot, radialLegs, trumpetFoot } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, onWall, patch } from '#content/furniture/piece.ts';
import type { Vec2, Vec3 } from '#content/shared/vector.ts';

/** Shades stand on their lower rim. */
function dome(finish: Finish, radius: number, height: number): Solid {
  // The unit quarter circle runs from the rim at [1, 0] to the crown at [0, 1], so radius and
  // height scale separately and a shallow dome needs no other curve. The inner line is reversed to
  // run from crown to rim, which makes its last point the inner rim. Starting the outer skin there
  // closes the lip: for radius 0.18 it spans 0.1746 to 0.18.
  const outside = arc(1, 0, 90, 6).map(([r, y]): Vec2 => [r * radius, y * height]);
  const inside = outside.map(([r, y]): Vec2 => [r * 0.97, y * 0.95]).reverse();
  return group(
    turned(finish, [cyclic(inside, -1), ...outside], 24),
    turned(GLOW, inside, 24),
    ball(GLOW, radius * 0.24, 8).up(height * 0.15),
  );
}

/**
 * The glowing liner rises from the lower rim to a fifth of the height at the axis, so light shows
 * as a shallow cone in the mouth. It stops 0.004 short of the edge, where the outer skin's first
 * two radii form the lip.
 */
const cone = (finish: Finish, lower: number, upper: number, height: number): Solid =>
  group(
    turned(finish, profile([lower - 0.004, lower, upper, 0], [0, 0, height]), 20),
    turned(GLOW, profile([0, lower - 0.004], [height * 0.2, 0]), 20),
  );

/** Cloth or paper that the light shines through. */
const drum = (lower: number, upper: number, height: number): Solid =>
  group(
    turned(GLOW, profile([0, lower, upper, 0], [0.01, 0, height, height - 0.02]), 24),
    hoop(SAND, circle(2 * lower), 0.004),
    hoop(SAND, circle(2 * upper), 0.004).up(height),
  );

function paperLantern(radius: number, height: number): Solid {
  // Cutting the arc at 72 degrees leaves an open neck at both ends, about 0.31 of the radius. Its
  // heights run from -0.951 to 0.951 (the sine of 72 degrees), so adding 0.951 and dividing by
  // 1.902 maps them to 0 through `height`. The three numbers change together.
  const line = arc(1, -72, 72, 10).map(
    ([r, y]): Vec2 => [r * radius, ((y + 0.951) * height) / 1.902],
  );
  // The skin closes with flat caps at both necks. Each point of the same line also carries a hoop,
  // so the rings stay on the paper whatever the radius or height.
  return group(
    turned(GLOW, [[0, 0], ...line, [0, height]], 20),
    line.map(([r, y]) =>
      hoop(SAND, circle(2 * r, 20), 0.002, 3)
        .up(y)
        .fine(),
    ),
  );
}

/** A pierced brass lantern with six sides. */
function fanous(): Solid {
  // One face is drawn around its own centre line, and the star sits at a slightly negative z
  // because the front of a piece looks towards -z.
  const side = group(
    frame(BRASS, 0.125, 0.26, 0.01, 0.008),
    panel(BRASS, band(pointedArch(0.07, 0.21), 0.007, 0), 0.005).up(0.01),
    decal(BRASS, eightPointedStar(0.04)).at(0, 0.12, -0.002),
  );
  // A hexagon with corners at 0.116 has flats 0.1005 from the axis (0.116 times the cosine of 30
  // degrees), so faces at 0.103 lie just outside the glowing body. Changing the glass radius means
  // moving the faces too.
  return group(
    turned(BRASS, profile([0, 0.1, 0.13, 0.13, 0], [0, 0, 0.03, 0.04]), 6),
    turned(GLOW, profile([0.116, 0.116], [0.04, 0.3]), 6),
    side.at(0, 0.04, -0.103).around(6),
    turned(
      BRASS,
      profile([0, 0.135, 0.1, 0.085, 0.05, 0.012, 0], [0.3, 0.3, 0.32, 0.37, 0.41, 0.44, 0.47]),
      12,
    ),
    hoop(BRASS, circle(0.05, 10), 0.004).pitch(90).up(0.485),
  );
}

/** Hung from the ceiling so that its lower edge is `drop` below it. */
const pendant = (shade: Solid, drop: number, cordFrom: number, finish = INK): Solid =>
  group(
    shade.up(-drop),
    rod(finish, [0, cordFrom - drop, 0], [0, 0, 0], 0.004),
    cylinder(finish, 0.045, 0.02, 12).up(-0.02),
  );

/**
 * The stem ends at 1.66, just inside the crown of the shade, which stands at 1.52 and is 0.15
 * high. The collider covers only the base, 0.34 being twice its radius of 0.17, so the overhanging
 * arm does not block the floor.
 */
const arcLamp = (): Design => ({
  solid: group(
    cylinder(STONE, 0.17, 0.05, 24),
    tube(INK, frontPath(0, [0, 0, 0.25, 0.42, 0.42], [0.04, 1.62, 1.84, 1.74, 1.66]), 0.01, {
      bend: 0.3,
    }),
    dome(PLASTER, 0.18, 0.15).at(0.42, 1.52),
  ),
  colliders: [patch(0.34, 0.34)],
});

/**
 * The shade is lowered by 0.09 before it is rolled, so it tilts about a point near its narrow end
 * and stays attached to the arm's tip. Rolling first would swing it about its rim.
 */
const taskLamp = (): Solid =>
  group(
    cylinder(PINE, 0.075, 0.018),
    tube(BRASS, frontPath(0, [0, 0.08, -0.13], [0.01, 0.26, 0.44]), 0.006, { sides: 6 }),
    ball(PINE, 0.014, 8).at(0.08, 0.26),
    cone(PINE, 0.07, 0.025, 0.11).up(-0.09).roll(-25).at(-0.14, 0.44),
  );

/**
 * The arms leave on opposite sides, at heights 1 and 1.2. Each arm ends at 0.08, inside a globe
 * whose underside is at 0.065, so no gap shows.
 */
const globeTree = (): Solid =>
  group(
    discFoot(BRASS, 0.15, 1.55, 0.011),
    ball(GLOW, 0.1, 16).up(1.62),
    times(2, (index) =>
      group(
        tube(BRASS, frontPath(0, [0, 0.17, 0.17], [0, 0, 0.08]), 0.008, { bend: 0.05 }),
        ball(GLOW, 0.085, 16).at(0.17, 0.15),
      )
        .yaw(index * 180)
        .up(1 + index * 0.2),
    ),
  );

/**
 * Two cords carry the beam, so it is assembled here instead of through `pendant`. The beam spans
 * -0.7 to -0.64 and the cords run down to -0.65, ending inside it, while the light strip hangs
 * 0.01 below the oak.
 */
const linearPendant = (): Solid =>
  group(
    box(OAK, 1.6, 0.06, 0.07, 0.012).up(-0.7),
    box(GLOW, 1.54, 0.012, 0.05, 0).up(-0.71),
    group(rod(INK, [0, -0.65, 0], [0, 0, 0], 0.003), cylinder(INK, 0.03, 0.015, 10).up(-0.015))
      .at(0.6, 0)
      .bothSides(),
  );

/**
 * The profile is written as offsets from the outer radius, then shifted by half the diameter, so
 * the band keeps its 0.03 width at any size. It is left open underneath, where the glowing hoop
 * sits on the band's centre line: for a diameter of 1.2 the band spans 0.57 to 0.6 and the hoop
 * runs at 0.585. The three wires start on that line and draw in to 0.03 at the ceiling.
 */
const halo = (diameter: number, drop: number): Solid =>
  group(
    turned(
      BRASS,
      profile([0, 0, -0.03, -0.03], [0, 0.04, 0.04, 0]).map(([r, y]) => [diameter / 2 + r, y]),
      36,
    ).up(-drop),
    hoop(GLOW, circle(diameter - 0.03, 36), 0.016).up(-drop),
    rod(INK, [0, 0.04 - drop, diameter / 2 - 0.015], [0, 0, 0.03], 0.002).around(3),
  );

/**
 * The canes stop at 82 degrees, which leaves a crown opening of radius 0.042 for the cord to pass
 * through. The hoops follow the same curve, 0.003 further out, so they wrap the canes.
 */
const wovenShade = (): Solid =>
  group(
    tube(
      CANE,
      arc(0.3, 0, 82, 5).map(([z, y]): Vec3 => [0, y * 1.15, z]),
      0.005,
      { sides: 4 },
    ).around(28),
    arc(0.3, 0, 80, 4).map(([r, y]) => hoop(CANE, circle(2 * r + 0.006), 0.007).up(y * 1.15)),
    ball(GLOW, 0.08).up(0.16),
  );

/**
 * The cylinder is made upright, so the pitch turns its axis along z and lays the disc flat against
 * the wall.
 */
const wallPlate = (finish: Finish): Solid => cylinder(finish, 0.05, 0.015).pitch(-90);

/**
 * Doubles as the base for the other kinds below, which spread it and override what differs. A
 * change to its category or entity type therefore reaches every lamp, and its rooms reach all but
 * the pendants.
 */
const FLOOR_LAMP: Kind = {
  category: 'lighting',
  subcategory: 'floor lamp',
  entityType: 'lamp',
  rooms: ['lobby', 'social', 'executive', 'focus'],
};
const PENDANT: Kind = {
  ...FLOOR_LAMP,
  subcategory: 'pendant',
  mount: 'ceiling',
  rooms: ['lobby', 'meeting', 'social', 'workspace'],
};

/**
 * Each row gives a code, an English name, an Arabic name and the design. In the globe cluster,
 * steps of 144 degrees visit 0, 144, 288, 72 and 216, so successive lengths from 0.45 to 0.81
 * never hang side by side. The bar over the three cones reaches down to -0.021, just past their
 * own ceiling plates at -0.02, and covers them.
 */
export const LIGHTING = [
  ...family(FLOOR_LAMP, [
    ['LT-001', 'Arc floor lamp', 'مصباح أرضي مقوّس', arcLamp()],
    [
      'LT-002',
      'Tripod floor lamp',
      'مصباح أرضي بثلاث أرجل',
      group(radialLegs(OAK, 3, 0.3, 0.02, 1.25, 0.018), drum(0.24, 0.22, 0.3).up(1.22)),
    ],
    [
      'LT-003',
      'Paper floor lantern',
      'فانوس أرضي ورقي',
      group(radialLegs(INK, 3, 0.17, 0.06, 0.22, 0.007), paperLantern(0.22, 1.1).up(0.2)),
    ],
    ['LT-004', 'Globe floor lamp', 'مصباح أرضي بكرات مضيئة', globeTree()],
    [
      'LT-005',
      'Pleated floor lamp',
      'مصباح أرضي بغطاء مطوي',
      group(
        discFoot(PINE, 0.15, 1.3, 0.012),
        ribbed(PLASTER, profile([0.26, 0.1], [0, 0.24]), 26).up(1.26),
        cone(GLOW, 0.235, 0.09, 0.235).up(1.26),
      ),
    ],
  ]),
  ...family({ ...FLOOR_LAMP, subcategory: 'table lamp', mount: 'surface' }, [
    ['LT-006', 'Desk lamp', 'مصباح مكتب', taskLamp()],
    [
      'LT-007',
      'Mushroom lamp',
      'مصباح طاولة بقبة',
      group(trumpetFoot(CLAY, 0.09, 0.26), dome(CLAY, 0.16, 0.13).up(0.22)),
    ],
    [
      'LT-008',
      'Ceramic table lamp',
      'مصباح طاولة خزفي',
      group(vase(SAGE, 'bellied', 0.28), drum(0.17, 0.13, 0.2).up(0.27)),
    ],
  ]),
  ...family(
    { ...FLOOR_LAMP, subcategory: 'lantern', mount: 'floorOrSurface', styles: ['gulf', 'majlis'] },
    [['LT-009', 'Brass lantern', 'فانوس نحاسي', fanous()]],
  ),
  ...family(PENDANT, [
    ['LT-010', 'Dome pendant', 'مصباح معلّق بقبة', pendant(dome(SAND, 0.24, 0.16), 0.75, 0.15)],
    [
      'LT-011',
      'Globe cluster pendant',
      'ثريا بكرات مضيئة',
      group(
        times(5, (index) =>
          pendant(
            group(ball(GLOW, 0.1, 14).up(0.1), cylinder(BRASS, 0.025, 0.04, 10).up(0.19)),
            0.45 + index * 0.09,
            0.2,
            BRASS,
          )
            .at(0.2, 0)
            .yaw(index * 144),
        ),
        cylinder(BRASS, 0.26, 0.021, 28).up(-0.02),
      ),
    ],
    ['LT-012', 'Linear oak pendant', 'مصباح معلّق طولي', linearPendant()],
    [
      'LT-013',
      'Halo chandelier',
      'ثريا حلقية',
      group(halo(1.2, 0.48), halo(0.75, 0.7), cylinder(BRASS, 0.08, 0.025).up(-0.025)),
    ],
    ['LT-014', 'Woven rattan pendant', 'مصباح معلّق من الخيزران', pendant(wovenShade(), 0.75, 0.22)],
    [
      'LT-015',
      'Three cone pendants',
      'ثلاثة مصابيح مخروطية معلّقة',
      group(
        row(3, 0.45, (index) =>
          pendant(cone(cyclic([PINE, CLAY, PLASTER], index), 0.12, 0.025, 0.22), 0.75, 0.2),
        ),
        box(INK, 1.05, 0.022, 0.1).up(-0.021),
      ),
    ],
    [
      'LT-016',
      'Paper globe pendant',
      'مصباح معلّق ورقي',
      pendant(paperLantern(0.3, 0.46), 0.75, 0.45),
    ],
  ]),
  ...family({ ...FLOOR_LAMP, subcategory: 'wall light', mount: 'wall' }, [
    [
      'LT-017',
      'Globe wall light',
      'مصباح جداري كروي',
      onWall(
        1.75,
        panel(BRASS, roundedRectangle(0.1, 0.32, 0.05), 0.014),
        rod(BRASS, [0, 0.06, 0], [0, 0.06, -0.06], 0.02),
        ball(GLOW, 0.08, 24).at(0, 0.06, -0.115),
      ),
    ],
    [
      'LT-018',
      'Swing-arm wall light',
      'مصباح جداري بذراع',
      onWall(
        1.6,
        wallPlate(INK),
        tube(INK, sidePath(0, [0, -0.08, -0.3, -0.38], [0, 0, 0.22, 0.16]), 0.007, { bend: 0.05 }),
        cone(INK, 0.11, 0.025, 0.13).at(0, 0.04, -0.38),
      ),
    ],
  ]),
];
