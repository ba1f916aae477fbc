/*
 * Describes the head as a Loft made in two steps. `skullSections` gives a smooth skull, whose jaw
 * comes from the face's own rows and whose dome is calculated, and `features` then pushes the
 * front out or in for nose, eyes, cheeks, mouth and chin. The landmark heights are exported
 * because hair, mouth or head rows placed by them have to follow the same skull.
 */
import { bump, curve } from '#content/avatars/kit/curves.ts';
import { Loft, type Section, type SectionRow, sections } from '#content/avatars/kit/loft.ts';
import { EYE } from '#content/avatars/rig.ts';
import { lerp, smoothstep, type Vec3 } from '#content/shared/vector.ts';

export interface FaceMeasures {
  /** From the chin up to the cheekbones; above them both figures have the same skull. */
  jaw: SectionRow[];
  /** Sizes as shares of the masculine face's. */
  nose: number;
  browRidge: number;
  /**
   * Scales the height of the eye directly, and its width and iris by the square root.
   */
  eyeOpening: number;
}

export const CHIN_Y = 1.148;
export const MOUTH_Y = 1.1905;
const CROWN_Y = 1.362;
/** Where the skull is widest and its dome begins. */
export const DOME_Y = 1.278;
export const SKULL_CENTRE: Vec3 = [0, 1.27, -0.006];

export const MASCULINE_FACE: FaceMeasures = {
  jaw: [
    [CHIN_Y, 0.002, 0.05, 0.044],
    [1.1495, 0.016, 0.068, 0.026],
    [1.154, 0.028, 0.077, 0.004],
    [1.164, 0.042, 0.082, -0.022],
    [1.18, 0.058, 0.083, -0.046],
    [1.2, 0.068, 0.085, -0.064],
    [1.225, 0.0745, 0.085, -0.082],
  ],
  nose: 1,
  browRidge: 1,
  eyeOpening: 1,
};

export const FEMININE_FACE: FaceMeasures = {
  jaw: [
    [CHIN_Y, 0.001, 0.054, 0.05],
    [1.1495, 0.007, 0.06, 0.042],
    [1.154, 0.019, 0.072, 0.018],
    [1.164, 0.035, 0.079, -0.01],
    [1.18, 0.052, 0.082, -0.038],
    [1.2, 0.065, 0.084, -0.06],
    [1.225, 0.0735, 0.085, -0.082],
  ],
  nose: 0.8,
  browRidge: 0.3,
  eyeOpening: 1.14,
};

/**
 * The last two rows are alike, so the sides stand upright where the dome takes over.
 */
const SKULL: SectionRow[] = [
  [1.25, 0.0765, 0.084, -0.093],
  [DOME_Y, 0.0775, 0.085, -0.097],
  [DOME_Y + 0.01, 0.0775, 0.085, -0.097],
];
const DOME_SQUARENESS = 2.25;

function skullSections(face: FaceMeasures): (y: number) => Section {
  // The jaw rows end at 1.225 and the skull rows begin at 1.25, so the joined table still rises; a
  // new jaw must stay below that.
  const lower = sections([...face.jaw, ...SKULL], (y) => lerp(2.1, 2.4, smoothstep(1.15, 1.24, y)));
  return (y) => {
    const section = lower(y);
    if (y <= DOME_Y) return section;
    // Capped at 1, because above the crown the root below would be taken of a negative number and
    // give NaN.
    const height = Math.min(1, (y - DOME_Y) / (CROWN_Y - DOME_Y));
    // Follows a rounded arc from 1 at the dome's base to the crown. At 1.32, half-way up, the size
    // is about 0.9 and the half-width 0.0775 shrinks to about 0.07. The floor keeps the top
    // section from collapsing to nothing.
    const size = Math.max(0.001, (1 - height ** DOME_SQUARENESS) ** (1 / DOME_SQUARENESS));
    const middle = SKULL_CENTRE[2];
    return {
      ...section,
      halfWidth: section.halfWidth * size,
      front: lerp(middle, section.front, size),
      back: lerp(middle, section.back, size),
      squareness: lerp(section.squareness, 2.1, height),
    };
  };
}

const noseHeight = curve(
  [1.204, 0],
  [1.2085, 0.003],
  [1.213, 0.0135],
  [1.2195, 0.0185],
  [1.232, 0.0125],
  [1.252, 0.004],
  [1.275, 0],
);
const noseWidth = curve(
  [1.208, 0.0095],
  [1.219, 0.0105],
  [1.235, 0.008],
  [1.255, 0.008],
  [1.275, 0.012],
);

/** How far the features stand out of the plain head. */
function features(face: FaceMeasures, x: number, y: number): number {
  // A spot off the middle is mirrored to the other side. One at 0 is added once, or it would count
  // double.
  const spot = (cx: number, cy: number, width: number, height: number) =>
    bump(x, cx, width) * bump(y, cy, height) +
    (cx > 0 ? bump(x, -cx, width) * bump(y, cy, height) : 0);
  const bridge = noseHeight(y) * Math.exp(-((Math.abs(x) / (noseWidth(y) * face.nose)) ** 2.3));
  const wings = 0.0062 * spot(0.0118 * face.nose, 1.2145, 0.0052, 0.0055);
  const sockets = -0.0048 * spot(0.025, EYE[1] + 0.002, 0.019, 0.015);
  const eyeballs = 0.0032 * spot(EYE[0] + 0.001, EYE[1], 0.013, 0.012);
  const brows = 0.0022 * face.browRidge * spot(0.028, 1.273, 0.024, 0.009);
  const cheeks = 0.0042 * spot(0.04, 1.217, 0.019, 0.018);
  const muzzle = 0.004 * spot(0, MOUTH_Y + 0.003, 0.023, 0.015);
  const chin = 0.003 * spot(0, 1.163, 0.018, 0.009) - 0.0012 * spot(0, 1.177, 0.016, 0.005);
  // The nose share already narrowed bridge and wings; here it lowers them too, so 0.8 takes the
  // tip from 0.0185 to 0.0148.
  return (bridge + wings) * face.nose + sockets + eyeballs + brows + cheeks + muzzle + chin;
}

export function headLoft(face: FaceMeasures): Loft {
  // Features depend on x and y alone, so without the fade by z the back of the head would get a
  // nose as well. Behind z 0.02 nothing is added.
  return new Loft(skullSections(face), ([x, y, z]) => [
    x,
    y,
    z + features(face, x, y) * smoothstep(0.02, 0.06, z),
  ]);
}

/** Heights for rows from `from` over the dome, evenly spaced along its curve. */
export function overTheDome(from: number, share: number): number {
  // Finds the turn that gives back `from` at share 0. Below the dome it is a negative, straight
  // measure; above, an angle. Share 1 reaches the crown.
  const start =
    from < DOME_Y
      ? (from - DOME_Y) / (CROWN_Y - DOME_Y)
      : Math.asin((from - DOME_Y) / (CROWN_Y - DOME_Y));
  const turn = lerp(start, Math.PI / 2, share);
  return DOME_Y + (CROWN_Y - DOME_Y) * (turn < 0 ? turn : Math.sin(turn));
}
