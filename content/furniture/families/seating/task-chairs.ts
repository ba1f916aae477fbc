/*
 * Builds office chairs from a short form that names finishes, back height and options. taskChair
 * stacks the base, seat, spine and arms, and calls backrest for the part that varies most. The
 * padded, mesh and ribbed backs bend through the same contour, so they share one silhouette. The
 * back and the headrest are modelled upright from height zero, then tilted and lifted as one
 * group.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { times } from '#content/furniture/kit/lists.ts';
import { type Finish, paint, shaded, upholstery } from '#content/furniture/kit/materials.ts';
import { oval, squircle } from '#content/furniture/kit/outlines.ts';
import { HUE, INK, STEEL } from '#content/furniture/kit/palette.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath, rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { pad } from '#content/furniture/parts/cushions.ts';
import { starBase } from '#content/furniture/parts/legs.ts';
import { type Design, family } from '#content/furniture/piece.ts';
import type { Vec3 } from '#content/shared/vector.ts';

/**
 * Top of the seat cushion, also reported as the sitting height. The parts below it and the arms
 * use fixed heights, so a change here moves the cushion alone.
 */
const SEAT_HEIGHT = 0.49;
/**
 * contour takes half of this as its sideways extent, so layers and ribs must not be wider.
 */
const BACK_WIDTH = 0.46;

interface TaskChairForm {
  cloth: Finish;
  shell: Finish;
  /**
   * Also places the headrest, whose post starts 0.1 below this height.
   */
  backHeight: number;
  back: 'padded' | 'mesh' | 'ribbed';
  /**
   * Doubles as the key into ARMS; leave it out for a chair without arms.
   */
  arms?: 'posts' | 'loops';
  hasHeadrest?: boolean;
}

/** Narrows to the shoulders, wraps round the body and swells at the small of the back. */
const contour =
  (height: number) =>
  ([x, y, z]: Vec3): Vec3 => {
    const [across, upwards] = squircle([x, y], [BACK_WIDTH / 2, height / 2], 0.34);
    // Position along the back, from -1 at the bottom to 1 at the top.
    const share = (2 * upwards) / height;
    // Strongest, at 0.04, where share is -0.45; on a 0.54 high back that is about 0.15 above its
    // lower edge.
    const lumbar = 0.04 * Math.exp(-5 * (share + 0.45) ** 2);
    // Width goes from 1.07 times at the bottom to 0.93 at the top. Squaring across brings both
    // edges forward, by about 0.05 at 0.23 from the middle, and the last term bends just the upper
    // half backwards.
    return [
      across * (1 - 0.07 * share),
      upwards,
      z + across ** 2 + lumbar - 0.03 * Math.max(0, share) ** 2,
    ];
  };

function backrest({ cloth, shell, backHeight: height, back }: TaskChairForm): Solid {
  const warp = contour(height);
  // The inset comes off the full width and height, so lifting by half of it keeps a smaller layer
  // centred on the larger one.
  const layer = (finish: Finish, inset: number, thickness: number) =>
    softBox(finish, BACK_WIDTH - inset, height - inset, thickness, {
      steps: thickness > 0.03 ? 2 : 1,
      divisions: [5, 6, 1],
      warp,
    }).up(inset / 2);
  if (back === 'padded')
    return group(layer(shell, 0, 0.018), layer(cloth, 0.024, 0.042).at(0, 0, 0.024));
  if (back === 'mesh') {
    // The flat outline is centred on zero and goes through the same warp as the mesh, so the tube
    // follows its curve; it then needs a lift of height / 2 to stand on the base line.
    const rim = oval(BACK_WIDTH, height, 9, 28).map(([x, y]) => warp([x, y, 0]));
    return group(
      tube(shell, rim, 0.014, { isClosed: true, sides: 6 }).up(height / 2),
      layer(shaded(cloth, 0.75), 0.02, 0.008),
    );
  }
  // Ribs are about 0.11 high: a back of 0.68 gets 6 and one of 0.42 gets 4.
  const ribs = Math.round(height / 0.11);
  const rib = (index: number) => {
    const y = ((index + 0.5) / ribs - 0.5) * height;
    // Shifting by the rib's centre before warping bends it as a slice of the whole back. The
    // result keeps that shift, so the ribs need no separate stacking.
    const inPlace = ([x, own, z]: Vec3) => warp([x, own + y, z]);
    // The extra 0.012 makes neighbouring ribs overlap and leaves no gap between them.
    return softBox(cloth, BACK_WIDTH, height / ribs + 0.012, 0.06, {
      divisions: [4, 1, 1],
      steps: 1,
      warp: inPlace,
    });
  };
  // Cancels the lowest rib's shift: with 4 ribs on 0.42 that is 0.21 - 0.0525 = 0.1575.
  return group(times(ribs, rib)).at(0, height / 2 - height / ribs / 2, 0.02);
}

/**
 * Builders for the arm on the positive x side; taskChair mirrors the result.
 */
const ARMS = {
  posts: (shell: Finish) => [
    tube(shell, frontPath(-0.03, [0.1, 0.285, 0.29], [0.41, 0.415, 0.655]), 0.013, { bend: 0.07 }),
    pad(INK, 0.07, 0.026, 0.24).at(0.29, 0.65),
  ],
  loops: (shell: Finish) => [
    tube(
      shell,
      [
        [0.2, 0.42, 0.12],
        [0.28, 0.44, 0.13],
        [0.28, 0.67, 0.11],
        [0.27, 0.67, -0.17],
        [0.2, 0.66, -0.2],
      ],
      0.011,
      { bend: 0.06 },
    ),
    pad(INK, 0.05, 0.02, 0.2).at(0.276, 0.675, -0.03),
  ],
};

function taskChair(form: TaskChairForm): Design {
  const { cloth, shell, backHeight, arms, hasHeadrest } = form;
  // Measured from the foot of the back, like backrest, so it has to join that group before the
  // tilt.
  const headrest = [
    rod(shell, [0, backHeight - 0.1, -0.03], [0, backHeight + 0.09, -0.025], 0.012),
    pad(cloth, 0.28, 0.055, 0.14, 0.5)
      .pitch(90)
      .at(0, backHeight + 0.1, -0.02),
  ];
  // Absent options leave a false or undefined entry in the group. The back is pitched before it is
  // moved, so it turns about its own foot; the other order would swing it away from the seat.
  const solid = group(
    starBase(shell, 0.4, 'castors'),
    box(INK, 0.19, 0.045, 0.24, 0.015).up(0.38),
    pad(shell, 0.49, 0.026, 0.47).at(0, 0.418, 0.02),
    pad(cloth, 0.485, 0.06, 0.465).at(0, SEAT_HEIGHT - 0.06, 0.02),
    tube(shell, sidePath(0, [-0.05, -0.245, -0.25], [0.405, 0.41, 0.66]), 0.021, {
      bend: 0.08,
      endRadius: 0.015,
    }).sized(1.6, 1, 1),
    group(backrest(form), hasHeadrest && headrest)
      .pitch(-8)
      .at(0, 0.53, -0.225),
    arms && group(ARMS[arms](shell)).bothSides(),
  );
  return { solid, seat: { height: SEAT_HEIGHT, z: -0.01 }, keepsOrigin: true };
}

export const TASK_CHAIRS = family(
  {
    category: 'seating',
    subcategory: 'office chair',
    entityType: 'seat',
    rooms: ['workspace', 'department', 'executive', 'focus'],
  },
  [
    [
      'SE-001',
      'Task chair',
      'كرسي مكتب',
      taskChair({
        cloth: upholstery(HUE.moss),
        shell: paint('#cfcbc0'),
        backHeight: 0.54,
        back: 'padded',
        arms: 'posts',
      }),
    ],
    [
      'SE-002',
      'Mesh task chair with headrest',
      'كرسي مكتب شبكي بمسند رأس',
      taskChair({
        cloth: upholstery(HUE.grey),
        shell: INK,
        backHeight: 0.54,
        back: 'mesh',
        arms: 'posts',
        hasHeadrest: true,
      }),
    ],
    [
      'SE-003',
      'Executive leather chair',
      'كرسي تنفيذي من الجلد',
      taskChair({
        cloth: upholstery(HUE.cognac),
        shell: STEEL,
        backHeight: 0.68,
        back: 'ribbed',
        arms: 'loops',
      }),
    ],
    [
      'SE-006',
      'Low-back studio chair',
      'كرسي استوديو بظهر قصير',
      taskChair({ cloth: upholstery(HUE.clay), shell: INK, backHeight: 0.36, back: 'padded' }),
    ],
    [
      'SE-007',
      'Ribbed conference chair',
      'كرسي اجتماعات مضلّع',
      taskChair({
        cloth: upholstery(HUE.slate),
        shell: STEEL,
        backHeight: 0.42,
        back: 'ribbed',
        arms: 'loops',
      }),
    ],
  ],
);
