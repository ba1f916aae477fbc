/*
 * Builds the catalogue's reception pieces: counters, a host stand, a kiosk, brand walls and
 * signage. A counter grows from one line along the visitors' side, and `counter` lays plinth,
 * shell, ledge and optional reeding along it by offsets, then adds the staff's worktop and screens
 * behind. Brand walls pass through `brandWall`, which sets the face against the backing and then
 * turns both. `RECEPTION` joins the finished pieces to their shared kinds through `family`.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { stepwise, times } from '#content/furniture/kit/lists.ts';
import { type Finish, LIVE_PICTURE, upholstery } from '#content/furniture/kit/materials.ts';
import {
  arc,
  band,
  circle,
  eightPointedStar,
  type Outline,
  offset,
  oval,
  pointedArch,
  rectangle,
  roundedRectangle,
  shifted,
} from '#content/furniture/kit/outlines.ts';
import {
  BRASS,
  HUE,
  INK,
  OAK,
  OCHRE,
  PINE,
  PLASTER,
  SAGE,
  SAND,
  SLATE,
  STONE,
  TEAK,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { decal, panel, plate } from '#content/furniture/kit/plates.ts';
import { group, type Parts, row, type Solid } from '#content/furniture/kit/solid.ts';
import { tube } from '#content/furniture/kit/tubes.ts';
import { ball, profile, ribbed } from '#content/furniture/kit/turned.ts';
import { vase } from '#content/furniture/parts/accessories.ts';
import {
  flatScreen,
  keyboardAndMouse,
  laptop,
  monitors,
} from '#content/furniture/parts/electronics.ts';
import { smallPlant } from '#content/furniture/parts/foliage.ts';
import {
  board,
  drawerUnit,
  grid,
  horseshoeLine,
  natural,
  reeding,
  slats,
  TABLE_HEIGHT,
  tableTop,
} from '#content/furniture/parts/joinery.ts';
import { discFoot } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, withSurface } from '#content/furniture/piece.ts';
import { lerp, type Vec2, type Vec3 } from '#content/shared/vector.ts';

const LEDGE_HEIGHT = 1.08;
const LEDGE_THICKNESS = 0.035;
/** The office shows the company's logo just in front of this depth, 1.75 m up. */
const BRAND_FACE_Z = 0.1;
const BRAND_WALL_HEIGHT = 2.5;

interface CounterForm {
  /** The visitors' side, from the left to the right. */
  line: Outline;
  shell: Finish;
  ledge: Finish;
  isReeded?: boolean;
  /** Where the staff's screens stand. */
  places: readonly Vec2[];
}

/** Visitors stand at −z, the staff sit at +z behind a worktop of desk height. */
function counter(
  { line, shell, ledge, isReeded, places }: CounterForm,
  worktop: Outline,
  ...extras: Parts[]
): Design {
  // The shell stands on the 0.06 plinth and has to end where the ledge begins: 1.08 − 0.035 − 0.06
  // = 0.985, which puts its top at 1.045.
  const wall = LEDGE_HEIGHT - LEDGE_THICKNESS - 0.06;
  // The half turn points the screen at the staff and carries the keyboard from z −0.27 to +0.27,
  // on their side of it.
  const workplace = group(
    monitors(1, 0.5, 0.3, INK).sized(0.9),
    keyboardAndMouse().at(0, 0, -0.27),
  ).yaw(180);
  // Negative offsets run from the line towards the staff, so the plinth is recessed by 0.025 while
  // the ledge reaches 0.03 out and 0.27 back. `TABLE_HEIGHT` sets the surface, the tabletop and
  // the screens alike; these must agree.
  return {
    ...withSurface(
      TABLE_HEIGHT,
      plate(INK, band(line, -0.025, -0.06), 0.06, { bevel: 0 }),
      plate(shell, band(line, 0, -0.05), wall, { bevel: 0 }).up(0.06),
      isReeded && reeding(shell, line, wall, 0.055).up(0.06),
      plate(ledge, band(line, 0.03, -0.27), LEDGE_THICKNESS).up(LEDGE_HEIGHT - LEDGE_THICKNESS),
      tableTop(OAK, worktop, TABLE_HEIGHT),
      places.map(([x, z]) => workplace.at(x, TABLE_HEIGHT, z)),
      extras,
    ),
    keepsOrigin: true,
  };
}

const wrappedCounter = (
  width: number,
  form: Omit<CounterForm, 'line'>,
  ...extras: Parts[]
): Design => {
  // Shifted before use, so that the shell and the worktop, the same line drawn in by 0.03, move
  // together.
  const line = horseshoeLine(width, 0.9, 0.32).map(([x, z]): Vec2 => [x, z + 0.06]);
  const pedestal = drawerUnit(PLASTER, 0.4, 0.72, 0.46)
    .yaw(180)
    .at(width / 2 - 0.3, 0, 0.22);
  return counter({ ...form, line }, offset(line, -0.03), pedestal, extras);
};

function crescentCounter(): Design {
  // A 96-degree arc of radius 1.9 around the −z direction. Moving its centre to z 1.25 brings the
  // middle of the front to −0.65.
  const line = shifted(arc(1.9, 222, 318, 20), 0, 1.25);
  // Each end panel is pushed out from the arc's centre, turned about it and only then moved to z
  // 1.25 with the arc; another order would swing it about the wrong point. It spans 1.11 to 1.87
  // from the centre, under a worktop that spans 1.10 to 1.87.
  return counter(
    { line, shell: WALNUT, ledge: STONE, isReeded: true, places: [[0, -0.3]] },
    band(line, -0.03, -0.8),
    box(WALNUT, 0.04, 0.72, 0.76).at(0, 0, -1.49).yaw(-46).at(0, 0, 1.25).bothSides(),
  );
}

/**
 * The shell and ledge stop at x 0.45 while the worktop runs on to 1.41, which leaves a stretch at
 * desk height. There the front panel stands at z −0.05, about 0.3 behind the worktop's edge, as
 * room for knees.
 */
const accessibleCounter = (): Design =>
  counter(
    {
      line: [
        [-1.4, 0.4],
        [-1.4, -0.4],
        [0.45, -0.4],
      ],
      shell: PINE,
      ledge: OAK,
      places: [[-0.45, -0.02]],
    },
    shifted(rectangle(2.78, 0.76), 0.02, 0.02),
    box(OAK, 0.04, 0.72, 0.74).at(1.37, 0, 0.02),
    box(OAK, 0.95, 0.6, 0.02).at(0.9, 0.12, -0.05),
    box(BRASS, 1.85, 0.02, 0.008, 0).at(-0.475, 0.85, -0.403),
    vase(PLASTER, 'bellied', 0.22).at(1.15, TABLE_HEIGHT, -0.1),
  );

/**
 * The height 1.05 is repeated for the surface, the top, the laptop and the plant; change them
 * together.
 */
const hostStand = (): Design =>
  withSurface(
    1.05,
    ribbed(OAK, profile([0.3, 0.3], [0, 1.02]), 36).sized(1.4, 1, 0.9),
    tableTop(PLASTER, oval(0.96, 0.64, 2.4), 1.05),
    laptop().yaw(180).at(-0.1, 1.05),
    smallPlant(PINE, 2).at(0.28, 1.05),
  );

/** Modelled from the front like everything else, then turned: brand walls face +z. */
const brandWall = (backing: Finish, width: number, ...face: Parts[]): Design => ({
  solid: group(
    box(backing, width, BRAND_WALL_HEIGHT, 0.15).at(0, 0, BRAND_FACE_Z - 0.075),
    group(face).at(0, 0, -0.05),
  ).yaw(180),
  keepsOrigin: true,
});

/**
 * Half the slats' 0.045 depth is taken off z, so their backs touch z 0, the plane that `brandWall`
 * lays on the backing's front.
 */
const slattedWings = (width: number, x: number): Solid =>
  slats(OAK, width, BRAND_WALL_HEIGHT, 0.045, 0.075).at(x, 0, -0.0225);

/**
 * The brass bands are deeper than the arch panels and so stand proud of them. For the outer two
 * arches the star is `false`, which adds nothing.
 */
const arcade = (): Parts =>
  row(3, 0.95, (index) => [
    panel(index === 1 ? PINE : SAND, pointedArch(0.72, 2.1), 0.012),
    panel(BRASS, band(pointedArch(0.72, 2.1), 0.025, 0), 0.03),
    index === 1 && panel(BRASS, eightPointedStar(0.3), 0.025).up(1.45),
  ]).up(0.12);

/**
 * Three columns of 0.8 and four courses of 0.62 make 2.4 by 2.48, a margin of 0.01 inside the 2.42
 * by 2.5 backing. The brass strips cover the joints at x ±0.4 and stand 2 mm proud. The formula
 * gives the twelve blocks twelve different numbers.
 */
const stoneCourses = (): Parts => [
  grid([3, 4], [0.8, 0.62], (column, level) =>
    box(natural(STONE, column * 5 + level * 3), 0.79, 0.61, 0.05, 0.006),
  ).at(0, 0.01, -0.025),
  box(BRASS, 0.012, 2.48, 0.01, 0).at(0.4, 0.01, -0.047).bothSides(),
];

const arrow = (finish: Finish): Solid =>
  decal(finish, [
    [0.035, 0],
    [0, 0.03],
    [0, 0.009],
    [-0.03, 0.009],
    [-0.03, -0.009],
    [0, -0.009],
    [0, -0.03],
  ]);

/**
 * The decals lie 2 mm in front of the board's face at −0.035, so the surfaces don't coincide. Odd
 * lines are 0.06 shorter and shifted by half of that, which keeps one edge in line: 0.05 − 0.125
 * and 0.02 − 0.095 are both −0.075.
 */
const wayfindingTotem = (): Solid =>
  group(
    plate(INK, roundedRectangle(0.56, 0.3, 0.05), 0.02),
    board(PINE, 0.48, 1.8, 0.07, 0.1).up(0.01),
    decal(OCHRE, circle(0.13)).at(-0.11, 1.62, -0.037),
    times(4, (line) =>
      group(
        arrow(PLASTER)
          .roll(line * 90)
          .at(-0.15, 0),
        decal(PLASTER, rectangle(0.25 - (line % 2) * 0.06, 0.026)).at(0.05 - (line % 2) * 0.03, 0),
      ).at(0, 1.4 - line * 0.15, -0.037),
    ),
  );

/**
 * The rope hangs as a parabola, 0.6 high in the middle and 0.6 + 1.1 × 0.25 = 0.875 at its ends, 2
 * cm short of the posts' axes.
 */
const queuePosts = (): Solid =>
  group(
    group(discFoot(BRASS, 0.16, 0.92, 0.022), ball(BRASS, 0.04).up(0.95))
      .at(0.7, 0)
      .bothSides(),
    tube(
      upholstery(HUE.pine),
      stepwise(12, (share): Vec3 => [lerp(-0.68, 0.68, share), 0.6 + 1.1 * (share - 0.5) ** 2, 0]),
      0.016,
    ),
  );

const checkInKiosk = (): Solid =>
  group(
    plate(PLASTER, roundedRectangle(0.42, 0.36, 0.08), 0.02),
    board(OAK, 0.2, 1.08, 0.05, 0.02).pitch(3).up(0.01),
    flatScreen(LIVE_PICTURE, 0.44, 0.29, PLASTER).pitch(40).at(0, 0.98, -0.06),
  );

const COUNTER: Kind = {
  category: 'reception',
  subcategory: 'counter',
  entityType: 'reception',
  rooms: ['lobby'],
};

/**
 * Pieces are grouped by kind, not by number, so RC-012 stands among the counters. On the logo wall
 * the plain panel ends at x 0.43 and the slatted wings start at 0.44.
 */
export const RECEPTION = [
  ...family(COUNTER, [
    [
      'RC-001',
      'Compact reception counter',
      'مكتب استقبال صغير',
      wrappedCounter(1.7, { shell: SAGE, ledge: OAK, places: [[-0.1, 0.02]] }),
    ],
    ['RC-002', 'Reception counter with low end', 'مكتب استقبال بطرف منخفض', accessibleCounter()],
    [
      'RC-003',
      'Reeded reception counter',
      'مكتب استقبال مضلّع',
      wrappedCounter(2.6, { shell: OAK, ledge: PLASTER, isReeded: true, places: [[-0.25, 0.02]] }),
    ],
    ['RC-004', 'Crescent reception counter', 'مكتب استقبال هلالي', crescentCounter()],
    ['RC-005', 'Host stand', 'منصة ترحيب', hostStand()],
    ['RC-012', 'Check-in kiosk', 'جهاز تسجيل الزوار', checkInKiosk()],
  ]),
  ...family({ ...COUNTER, subcategory: 'brand wall', entityType: 'decoration', styles: ['gulf'] }, [
    [
      'RC-006',
      'Slatted feature wall',
      'جدار بشرائح خشبية',
      brandWall(INK, 2.4, slattedWings(2.4, 0)),
    ],
    ['RC-007', 'Arcade feature wall', 'جدار بأقواس', brandWall(PLASTER, 3, arcade())],
    ['RC-008', 'Stone feature wall', 'جدار حجري', brandWall(SLATE, 2.42, stoneCourses())],
    [
      'RC-009',
      'Logo wall',
      'جدار الشعار',
      brandWall(
        TEAK,
        2.4,
        slattedWings(0.76, 0.82).bothSides(),
        box(PLASTER, 0.86, BRAND_WALL_HEIGHT, 0.05).at(0, 0, -0.025),
      ),
    ],
  ]),
  ...family({ ...COUNTER, subcategory: 'signage', entityType: 'decoration' }, [
    ['RC-010', 'Wayfinding totem', 'لوحة إرشادية', wayfindingTotem()],
    ['RC-011', 'Queue posts with rope', 'أعمدة تنظيم بحبل', queuePosts()],
  ]),
];
