/*
 * Supplies pieces for speaking to a group: a lectern, a two-step seating block and a low stage.
 * Each builder returns a full design, because besides its solid every piece tells the rest of the
 * program one height: where things rest, where people sit or where they walk. Those heights are
 * sums of the parts' own sizes and have to follow any change to them.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { felt } from '#content/furniture/kit/materials.ts';
import { roundedRectangle } from '#content/furniture/kit/outlines.ts';
import { HUE, INK, OAK, TEAK } from '#content/furniture/kit/palette.ts';
import { inlay, plate } from '#content/furniture/kit/plates.ts';
import { group } from '#content/furniture/kit/solid.ts';
import { sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball } from '#content/furniture/kit/turned.ts';
import { pad } from '#content/furniture/parts/cushions.ts';
import { reededFace } from '#content/furniture/parts/joinery.ts';
import { type Design, family, type Kind, withSurface } from '#content/furniture/piece.ts';

/**
 * The top is pitched before it is raised, so it tilts about its own centre: the front edge rises
 * by about 0.04 and the surface slopes down towards the speaker. The microphone's stem starts at
 * 1.12, inside the tilted board, and bends back over it to the ball at 1.42.
 */
const lectern = (): Design =>
  withSurface(
    1.12,
    plate(INK, roundedRectangle(0.56, 0.44, 0.08), 0.025),
    plate(OAK, roundedRectangle(0.44, 0.26, 0.03), 1.04).up(0.02),
    reededFace(OAK, 0.4, 1).at(0, 0.04, -0.13),
    plate(OAK, roundedRectangle(0.64, 0.44, 0.04), 0.03)
      .pitch(10)
      .up(1.075),
    tube(INK, sidePath(0.22, [-0.15, -0.15, 0], [1.12, 1.34, 1.42]), 0.005, {
      bend: 0.1,
      sides: 5,
    }),
    ball(INK, 0.016, 8).at(0.22, 1.42),
  );

function tieredSeating(): Design {
  const cushion = (hue: string, x: number, y: number, z: number) =>
    pad(felt(hue), 0.45, 0.05, 0.42, 0.2).at(x, y, z);
  // The lower tier fills z -0.65 to 0 and the upper one 0 to 0.65 at twice the height. The small
  // block is 0.21 tall, half of the rise, and stands against the upper tier as a step, clear of
  // the cushions.
  const solid = group(
    box(OAK, 2.4, 0.42, 0.65, 0.01).at(0, 0, -0.325),
    box(OAK, 2.4, 0.84, 0.65, 0.01).at(0, 0, 0.325),
    box(TEAK, 0.5, 0.21, 0.3, 0.01).at(0.9, 0.42, -0.15),
    [
      cushion(HUE.moss, 0, 0.42, -0.42),
      cushion(HUE.ochre, -0.75, 0.42, -0.42),
      cushion(HUE.clay, -0.4, 0.84, 0.24),
      cushion(HUE.boucle, 0.3, 0.84, 0.24),
    ],
  );
  // Describes the lower tier only: its top at 0.42 plus a 0.05 cushion.
  return { solid, seat: { height: 0.47, z: -0.39 } };
}

/**
 * The walking height is the 0.05 base plus the 0.15 deck. The felt lies 0.002 above the deck so
 * that the two faces do not coincide and flicker, and the base is set in by 0.05 all round.
 */
const stage = (): Design => ({
  solid: group(
    box(INK, 3.5, 0.05, 1.9, 0),
    plate(OAK, roundedRectangle(3.6, 2, 0.12), 0.15).up(0.05),
    inlay(felt(HUE.sage), roundedRectangle(3.36, 1.76, 0.06)).up(0.202),
  ),
  walkHeight: 0.2,
});

/**
 * Leaves out the entity type, so the compiler insists that each family below names its own.
 */
const STAGING: Omit<Kind, 'entityType'> = {
  category: 'collaboration',
  subcategory: 'presentation',
  rooms: ['meeting', 'training', 'social'],
};

export const PRESENTATION = [
  ...family({ ...STAGING, entityType: 'table' }, [['CO-014', 'Lectern', 'منصة إلقاء', lectern()]]),
  ...family({ ...STAGING, entityType: 'sofa' }, [
    ['CO-015', 'Tiered seating', 'مدرّج جلوس', tieredSeating()],
  ]),
  ...family({ ...STAGING, entityType: 'decoration' }, [
    ['CO-016', 'Low stage', 'منصة عرض منخفضة', stage()],
  ]),
];
