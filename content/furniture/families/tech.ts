/*
 * Models the office's technology pieces from kit shapes and lists them for the catalogue. The
 * builders work in metres, with y upwards and the viewer's side at negative z, and place each part
 * by offsets worked out by hand from its neighbours. Free-standing pieces are a plain Solid, while
 * wall pieces pass through onWall, which gives a Design. The list at the end calls the builders as
 * the module loads and hands the results to family, which joins them with ids, names and a shared
 * Kind.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { times } from '#content/furniture/kit/lists.ts';
import {
  type Finish,
  felt,
  GLASS,
  GLOW,
  LIVE_PICTURE,
  TITLE_PICTURE,
} from '#content/furniture/kit/materials.ts';
import { circle, rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  FOG,
  GREY,
  HUE,
  INK,
  MOSS,
  OAK,
  PLASTER,
  SKY,
  SLATE,
} from '#content/furniture/kit/palette.ts';
import { decal, plate } from '#content/furniture/kit/plates.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { hoop, rod } from '#content/furniture/kit/tubes.ts';
import { cylinder, profile, turned } from '#content/furniture/kit/turned.ts';
import {
  flatScreen,
  keyboardAndMouse,
  laptop,
  monitors,
} from '#content/furniture/parts/electronics.ts';
import {
  board,
  drawerUnit,
  frame,
  front,
  reededFace,
  slats,
} from '#content/furniture/parts/joinery.ts';
import { rollingStand } from '#content/furniture/parts/legs.ts';
import { type Design, family, type Kind, onWall } from '#content/furniture/piece.ts';

/** Screens are 16 to 9, as the pictures and shared screens that the office shows on them. */
const screen = (picture: Finish, width: number): Solid =>
  flatScreen(picture, width, (width * 9) / 16, INK, 0.04);

/**
 * Moved forward by half its depth, so its back lies at z 0 and a caller can set it against a face.
 * The lens starts 1 mm inside the front and is 8 mm deep, so it stands out by 7 mm.
 */
const videoBar = (width: number): Solid =>
  group(
    softBox(SLATE, width, 0.07, 0.07, { radius: 0.03, steps: 1, divisions: [1, 1, 1] }),
    cylinder(INK, 0.022, 0.008, 12).pitch(-90).at(0, 0.035, -0.034),
  ).at(0, 0, -0.035);

/**
 * The heights depend on each other: the bar at 0.9 is 0.07 high and ends at 0.97, 1 cm below the
 * screen at 0.98. The screen is 1.5 * 9 / 16 = 0.84 high, so it reaches 1.82 and covers the ends
 * of the posts at 1.7.
 */
const screenOnStand = (): Solid =>
  group(
    rollingStand(INK, 0.42, 0.12),
    rod(OAK, [0.42, 0.09, 0], [0.32, 1.7, 0.02], 0.02).bothSides(),
    plate(OAK, roundedRectangle(0.84, 0.26, 0.04), 0.02).up(0.72),
    screen(LIVE_PICTURE, 1.5).at(0, 0.98, -0.005),
    videoBar(0.5).at(0, 0.9, -0.005),
  );

/**
 * The plane z = 0 is where the parts meet: the dark panel lies behind it from 0.025 to 0.065, and
 * the cabinet reaches forward from it to -0.34. Four fronts of 0.54 take 2.16 of the cabinet's 2.2
 * width, so a change to one width needs the other.
 */
const mediaWall = (): Solid =>
  group(
    box(INK, 2.6, 2.3, 0.04).at(0, 0, 0.045),
    slats(OAK, 2.6, 2.3, 0.025).at(0, 0, 0.0125),
    box(PLASTER, 2.2, 0.3, 0.34, 0.01).at(0, 0.25, -0.17),
    front(PLASTER, 0.54, 0.28).row(4, 0.54).at(0, 0.26, -0.335),
    screen(LIVE_PICTURE, 1.9).up(0.95),
    videoBar(0.7).up(0.85),
  );

/**
 * The board starts at 0.02 inside a base 0.025 thick, so no gap shows between them. The reeded
 * part ends at 1.12, which leaves 0.1 below the screen at 1.22.
 */
const signageTotem = (): Solid =>
  group(
    plate(INK, roundedRectangle(0.9, 0.4, 0.06), 0.025),
    board(PLASTER, 1, 1.85, 0.08, 0.08).up(0.02),
    flatScreen(TITLE_PICTURE, 0.9, 0.5, INK, 0.01).at(0, 1.22, -0.04),
    reededFace(OAK, 0.88, 1).at(0, 0.12, -0.04),
  );

/**
 * The cloth runs from 0.02 to 1.52 and ends 1 cm inside the case, which starts at 1.51, so the two
 * stay joined.
 */
const projectionScreen = (): Design =>
  onWall(
    0.9,
    flatScreen(TITLE_PICTURE, 2.8, 1.5, PLASTER, 0.008).at(0, 0.02, -0.04),
    box(PLASTER, 2.95, 0.1, 0.1, 0.025).at(0, 1.51, -0.05),
    rod(INK, [-1.42, 0.015, -0.044], [1.42, 0.015, -0.044], 0.014),
  );

/**
 * Although it hangs, it is built upwards from its lowest point: the tube ends at 0.39, inside the
 * ceiling plate that starts at 0.38. The grille lies at -0.142, 2 mm before the housing's front at
 * -0.14, because surfaces in one plane would flicker.
 */
const projector = (): Solid =>
  group(
    box(PLASTER, 0.36, 0.11, 0.28, 0.025),
    cylinder(INK, 0.04, 0.03, 14).pitch(-90).at(0.08, 0.055, -0.135),
    cylinder(SKY, 0.026, 0.004, 12).pitch(-90).at(0.08, 0.055, -0.165),
    decal(GREY, rectangle(0.008, 0.05)).row(7, 0.018).at(-0.07, 0.055, -0.142),
    cylinder(FOG, 0.016, 0.28, 10).up(0.11),
    cylinder(PLASTER, 0.07, 0.02).up(0.38),
  );

/**
 * The dark block between body and lid is set back: its front is at z -0.12 and the body's at
 * -0.29. That leaves an open tray 0.17 deep, where the sheet lies. The lid starts at 0.89, 1 cm
 * below the block's top, to close the joint.
 */
const printer = (): Solid =>
  group(
    drawerUnit(FOG, 0.58, 0.56, 0.56),
    box(PLASTER, 0.58, 0.22, 0.58, 0.015).up(0.56),
    box(SLATE, 0.5, 0.12, 0.4).at(0, 0.78, 0.08),
    box(PLASTER, 0.3, 0.012, 0.22, 0).at(-0.04, 0.782, -0.17),
    box(PLASTER, 0.6, 0.1, 0.56, 0.015).up(0.89),
    box(SLATE, 0.56, 0.045, 0.46, 0.012).at(0, 0.99, 0.03),
    box(FOG, 0.3, 0.012, 0.26).roll(10).at(0.06, 1.06, 0.03),
    flatScreen(LIVE_PICTURE, 0.2, 0.12, INK, 0.015).pitch(50).at(0.15, 0.9, -0.34),
  );

/**
 * Colour and lights follow from the level alone, so each build gives the same rack: levels 1, 5
 * and 9 are grey, and level 4 has 1 + 4 % 3 = 2 lights. The top unit starts at 0.1 + 10 * 0.148 =
 * 1.58 and ends at 1.7, inside the 1.8 cabinet.
 */
const serverRack = (): Solid =>
  group(
    box(INK, 0.6, 1.8, 0.74, 0.012).at(0, 0, 0.03),
    frame(INK, 0.6, 1.8, 0.04, 0.06).at(0, 0, -0.335),
    times(11, (level) =>
      group(
        box(level % 4 === 1 ? GREY : SLATE, 0.5, 0.12, 0.02, 0),
        decal(INK, rectangle(0.06, 0.07)).row(4, 0.075).at(-0.07, 0.06, -0.012).fine(),
        decal(GLOW, rectangle(0.012, 0.012))
          .row(1 + (level % 3), 0.026)
          .at(0.17, 0.06, -0.012),
      ).at(0, 0.1 + level * 0.148, -0.35),
    ),
    box(GLASS, 0.53, 1.73, 0.006, 0).at(0, 0.035, -0.385),
  );

/**
 * The felt profile begins at radius 0.1 and height 0.048, exactly where the shell's profile ends.
 * Change both together, or a gap opens between them.
 */
const conferencePhone = (): Solid =>
  group(
    turned(SLATE, profile([0, 0.13, 0.14, 0.12, 0.1], [0, 0, 0.018, 0.042, 0.048]), 28),
    turned(felt(HUE.grey), profile([0.1, 0.06, 0], [0.048, 0.055, 0.057]), 28),
    hoop(GLOW, circle(0.2), 0.003).up(0.049),
    flatScreen(LIVE_PICTURE, 0.14, 0.085, INK, 0.012).pitch(55).at(0, 0.003, -0.19),
  );

/**
 * The tests look for a node called display in each asset of this entity type, so a piece listed
 * under it needs a picture surface.
 */
const SCREEN: Kind = {
  category: 'tech',
  subcategory: 'screen',
  entityType: 'screen',
  rooms: ['meeting', 'lobby', 'showroom'],
};
/**
 * The base for the other devices; the list below spreads it and overrides the mount or entity type
 * where a piece differs.
 */
const DEVICE: Kind = {
  category: 'tech',
  subcategory: 'device',
  entityType: 'decoration',
  rooms: ['workspace', 'department', 'meeting'],
};

/**
 * Grouped by how pieces are mounted, not by number, which is why TC-005 stands before TC-002. A
 * row holds id, English name, Arabic name and the built shape.
 */
export const TECH = [
  ...family(SCREEN, [
    ['TC-001', 'Screen on a mobile stand', 'شاشة على حامل متحرك', screenOnStand()],
    ['TC-005', 'Media wall', 'جدار وسائط', mediaWall()],
    ['TC-006', 'Digital sign', 'لوحة إعلانات رقمية', signageTotem()],
  ]),
  ...family({ ...SCREEN, mount: 'wall' }, [
    ['TC-002', 'Wall screen', 'شاشة جدارية', onWall(1.1, screen(LIVE_PICTURE, 1.45))],
    [
      'TC-003',
      'Video-meeting screen',
      'شاشة اجتماعات مرئية',
      onWall(0.9, screen(LIVE_PICTURE, 2.1).up(0.1), videoBar(0.9)),
    ],
    [
      'TC-004',
      'Welcome screen',
      'شاشة ترحيب',
      onWall(
        1,
        frame(OAK, 2.48, 1.28, 0.04, 0.06),
        flatScreen(TITLE_PICTURE, 2.4, 1.2, INK, 0.04).up(0.04),
      ),
    ],
    ['TC-007', 'Projection screen', 'شاشة عرض', projectionScreen()],
  ]),
  ...family({ ...DEVICE, mount: 'wall' }, [
    [
      'TC-008',
      'Room booking panel',
      'لوحة حجز القاعة',
      onWall(
        1.35,
        flatScreen(LIVE_PICTURE, 0.26, 0.16, PLASTER, 0.022).up(0.012),
        box(MOSS, 0.24, 0.012, 0.02).at(0, 0, -0.01),
      ),
    ],
  ]),
  ...family({ ...DEVICE, mount: 'ceiling' }, [
    ['TC-009', 'Ceiling projector', 'جهاز عرض سقفي', projector()],
  ]),
  ...family({ ...DEVICE, mount: 'surface' }, [
    ['TC-010', 'Laptop', 'حاسوب محمول', laptop()],
    [
      'TC-011',
      'Desktop computer',
      'حاسوب مكتبي',
      group(monitors(1), keyboardAndMouse().at(0, 0, -0.22)),
    ],
    ['TC-012', 'Conference speaker', 'مكبر صوت للاجتماعات', conferencePhone()],
  ]),
  ...family({ ...DEVICE, entityType: 'cabinet' }, [
    ['TC-013', 'Office printer', 'طابعة مكتبية', printer()],
    ['TC-014', 'Server rack', 'خزانة خوادم', serverRack()],
  ]),
];
