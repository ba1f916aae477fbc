/*
 * Recipes that turn an entity into a footprint and a list of parts, from chair to rug. Positions
 * are the centres of the parts, with y upwards from the floor at 0, so a part of height h stands
 * on the floor at y = h / 2. Some recipes read colour or size from the entity's properties and
 * fall back to defaults; the others ignore the entity.
 */
import { numberOr } from '#rules/office/plain-data.ts';
import { textProperty } from '#world/scene/office/entity-instance.ts';
import { box, cylinder, ellipsoid, part, SIDES, times } from '#world/scene/office/parts.ts';
import { type Recipe, softBox } from './recipe.ts';

const UPHOLSTERY = 'fabricGreen';
const CASTERS = 5;
const SMALL_PLANT_SCALE = 0.48;
const GOLDEN_ANGLE = 2.399;

export const seat: Recipe = (entity) => {
  const fabric = textProperty(entity, 'color') ?? UPHOLSTERY;
  const caster = (k: number) => {
    // For k = 1 the angle is 72 degrees, which puts the spoke's centre at x 0.143, z 0.046. The
    // spoke is long in z, so turning it about y by the same angle points it outwards, with the
    // wheel near its end.
    const angle = (k * 2 * Math.PI) / CASTERS;
    const out = (reach: number, y: number) =>
      [reach * Math.sin(angle), y, reach * Math.cos(angle)] as const;
    return [
      part('caster-spoke', box(0.035, 0.04, 0.32), out(0.15, 0.1), 'metalBlack', [0, angle, 0]),
      part('wheel', cylinder(0.08, 0.09), out(0.29, 0.065), 'metalBlack'),
    ];
  };
  return {
    footprint: { width: 0.62, depth: 0.64 },
    parts: [
      ...times(CASTERS, caster).flat(),
      part('stem', cylinder(0.055, 0.4), [0, 0.28, 0], 'metalSilver'),
      part('seat', softBox(0.57, 0.12, 0.53), [0, 0.51, 0], fabric),
      part('back', softBox(0.53, 0.57, 0.1), [0, 0.81, -0.23], fabric),
      ...SIDES.map((side) =>
        part('arm', softBox(0.045, 0.045, 0.34), [side * 0.3, 0.7, 0], 'metalBlack'),
      ),
    ],
  };
};

export const sofa: Recipe = (entity) => {
  const fabric = textProperty(entity, 'color') ?? UPHOLSTERY;
  // `side` mirrors the half: 1 puts the arm at x 1.08, -1 at -1.08. The loose cushion's tilt
  // changes sign with it, so the two lean symmetrically.
  const half = (side: number) => [
    part('arm', softBox(0.22, 0.52, 0.86), [side * 1.08, 0.56, 0], fabric),
    part('cushion', softBox(0.94, 0.18, 0.66), [side * 0.51, 0.47, 0], fabric),
    part('foot', box(0.07, 0.18, 0.6), [side * 0.94, 0.09, 0], 'woodDark'),
    part('cushion', softBox(0.38, 0.36, 0.12), [side * 0.73, 0.72, 0.1], 'fabricYellow', [
      0,
      0,
      side * 0.12,
    ]),
  ];
  return {
    footprint: { width: 2.4, depth: 0.9 },
    parts: [
      part('base', box(2.35, 0.3, 0.86), [0, 0.26, 0], fabric),
      part('back', softBox(2.35, 0.73, 0.23), [0, 0.66, 0.35], fabric),
      ...SIDES.flatMap(half),
    ],
  };
};

export const plant: Recipe = ({ properties }) => {
  // Only a literal `true` makes it small; then 0.48 scales everything but the thickness of the
  // soil.
  const k = properties.small === true ? SMALL_PLANT_SCALE : 1;
  const leaf = (index: number) => {
    // Steps of about 137.5 degrees keep successive leaves from lining up above each other.
    const angle = GOLDEN_ANGLE * index;
    const [sin, cos] = [Math.sin(angle), Math.cos(angle)];
    const shape = ellipsoid([0.22 * k, 0.68 * k, 0.065 * k], 8);
    // Heights repeat after five leaves, from 0.96 up to 1.72 before scaling.
    const at = [0.27 * k * sin, (0.96 + 0.19 * (index % 5)) * k, 0.27 * k * cos] as const;
    return part('leaves', shape, at, index % 2 ? 'leaf' : 'green', [
      0.55 * cos,
      -angle,
      0.55 * sin,
    ]);
  };
  return {
    footprint: { width: 0.64 * k, depth: 0.64 * k },
    parts: [
      part('pot', cylinder(0.52 * k, 0.6 * k, { top: 0.68 * k }), [0, 0.3 * k, 0], 'pot'),
      part('soil', cylinder(0.59 * k, 0.03), [0, 0.606 * k, 0], 'soil'),
      part('trunk', cylinder(0.09 * k, 1.2 * k), [0, 1.2 * k, 0], 'woodDark'),
      ...times(13, leaf),
    ],
  };
};

export const planter: Recipe = () => ({
  footprint: { width: 1.85, depth: 0.5 },
  parts: [
    part('planter', box(1.8, 0.96, 0.44), [0, 0.48, 0], 'whiteWall'),
    part('soil', box(1.68, 0.02, 0.34), [0, 0.966, 0], 'soil'),
    ...times(8, (k) => {
      // k = 0 gives x -0.72 and k = 7 gives 0.68, while odd ones stand 0.14 higher.
      const at = [-0.72 + 0.2 * k, 1.11 + 0.14 * (k % 2), 0] as const;
      return part(`foliage${k}`, ellipsoid([0.3, 0.4, 0.26], 6), at, k % 2 ? 'green' : 'leaf');
    }),
  ],
});

/**
 * The stem ends at 1.7, inside the shade, which spans 1.59 to 1.91.
 */
export const lamp: Recipe = () => ({
  footprint: { width: 0.5, depth: 0.5 },
  parts: [
    part('base', cylinder(0.42, 0.07), [0, 0.04, 0], 'metalBlack'),
    part('stem', cylinder(0.025, 1.7), [0, 0.85, 0], 'gold'),
    part('shade', cylinder(0.52, 0.32, { top: 0.32 }), [0, 1.75, 0], 'fabricCream'),
  ],
});

export const rug: Recipe = (entity) => {
  const width = numberOr(entity.properties.width, 3);
  const depth = numberOr(entity.properties.depth, 2);
  const wool = textProperty(entity, 'color') ?? 'carpetBlue';
  // The same width and depth go into footprint and box, so the two stay equal. The underside lies
  // at 0.035, clear of the floor.
  return {
    footprint: { width, depth },
    parts: [part('rug', box(width, 0.026, depth), [0, 0.048, 0], wool)],
  };
};
