/*
 * Builds benches for several people, with the front towards −z. `bench` groups the parts and gives
 * them one shared seat point, so each design has to bring its own top to about 0.46. Seats,
 * cushions and storage boxes are repeated with `row`, and the beam seating borrows `shell` from
 * the chairs.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { type Finish, upholstery } from '#content/furniture/kit/materials.ts';
import { roundedRectangle } from '#content/furniture/kit/outlines.ts';
import { CLAY, HUE, INK, OAK, SAND } from '#content/furniture/kit/palette.ts';
import { group, type Parts, row } from '#content/furniture/kit/solid.ts';
import { rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { storageBox } from '#content/furniture/parts/accessories.ts';
import { pad, seatCushion } from '#content/furniture/parts/cushions.ts';
import { frame, tableTop } from '#content/furniture/parts/joinery.ts';
import { sledLegs, splayedLegs } from '#content/furniture/parts/legs.ts';
import { type Design, family } from '#content/furniture/piece.ts';
import { CHAIR, shell } from './chairs.ts';

const SEAT_HEIGHT = 0.46;

const bench = (...parts: Parts[]): Design => ({
  solid: group(parts),
  seat: { height: SEAT_HEIGHT, z: 0.03 },
});

/**
 * The shells face +z as chairs do, so each is turned before the row is laid out. The legs rise to
 * 0.44 and so pass through the beam, which fills 0.38 to 0.43.
 */
const beamSeating = (cloth: Finish): Design =>
  bench(
    shell(cloth, 0.38, 0.03).yaw(180).up(SEAT_HEIGHT).row(3, 0.58),
    box(INK, 1.66, 0.05, 0.08).up(0.38),
    tube(INK, sidePath(0.62, [-0.26, 0, 0.28], [-0.005, 0.44, -0.005]), 0.016, {
      bend: 0.12,
    }).bothSides(),
  );

/**
 * In the storage bench the dividers stand at x ±0.205 and the boxes at −0.41, 0 and 0.41, one in
 * each bay; both spacings have to change together. The upholstered bench sets cushions of 0.5 at
 * steps of 0.49, so they press together by 1 cm.
 */
export const BENCHES = family(
  { ...CHAIR, subcategory: 'bench', entityType: 'sofa', rooms: ['lobby', 'social'] },
  [
    [
      'SE-018',
      'Oak bench',
      'مقعد طويل من البلوط',
      bench(
        tableTop(OAK, roundedRectangle(1.6, 0.38, 0.06), SEAT_HEIGHT),
        splayedLegs(OAK, 0.7, 0.16, 0.435, 0.05, 0.024),
        rod(OAK, [-0.66, 0.3, 0.125], [0.66, 0.3, 0.125], 0.012).frontAndBack(),
      ),
    ],
    [
      'SE-019',
      'Upholstered bench',
      'مقعد طويل منجّد',
      bench(
        seatCushion(upholstery(HUE.cognac), 0.5, 0.12, 0.48).row(3, 0.49).up(0.325),
        box(INK, 1.44, 0.025, 0.44).up(0.31),
        sledLegs(INK, 0.66, 0.21, 0.32, 0.011, 0),
      ),
    ],
    [
      'SE-022',
      'Waiting-room beam seating',
      'مقاعد انتظار متصلة',
      beamSeating(upholstery(HUE.seaGreen)),
    ],
    [
      'SE-023',
      'Storage bench with cushion',
      'مقعد تخزين بوسادة',
      bench(
        frame(OAK, 1.26, 0.4, 0.024, 0.42).at(0, 0, 0.21),
        box(OAK, 0.02, 0.36, 0.4).row(2, 0.41).up(0.02),
        row(3, 0.41, (index) =>
          storageBox(index === 1 ? CLAY : SAND, 0.33, 0.27).at(0, 0.024, -0.05),
        ),
        pad(upholstery(HUE.moss), 1.24, 0.06, 0.41, 0.05).up(0.4),
      ),
    ],
  ],
);
