import type { Weights } from '#content/avatars/kit/shape.ts';
import { ANKLE, BALL, ELBOW, KNEE, WRIST } from '#content/avatars/rig.ts';
import { lerp, smoothstep, type Vec3 } from '#content/shared/vector.ts';

// Weights depend on the place alone, so that layers of cloth move with each other and the skin.

export function blend(from: Weights, to: Weights, share: number): Weights {
  const joints = new Set([...Object.keys(from), ...Object.keys(to)]);
  return Object.fromEntries(
    [...joints].map((joint) => [joint, lerp(from[joint] ?? 0, to[joint] ?? 0, share)]),
  );
}

/** Each further joint takes its share from all those before it. */
function handOver(first: string, ...next: Array<[joint: string, share: number]>): Weights {
  return next.reduce<Weights>((weights, [joint, share]) => blend(weights, { [joint]: 1 }, share), {
    [first]: 1,
  });
}

export const headWeights = (): Weights => ({ head: 1 });

function spineWeights(y: number): Weights {
  return handOver(
    'hips',
    ['spine', smoothstep(0.765, 0.835, y)],
    ['chest', smoothstep(0.85, 0.92, y)],
    ['upperChest', smoothstep(0.935, 1.015, y)],
    ['neck', smoothstep(1.1, 1.15, y)],
    ['head', smoothstep(1.14, 1.19, y)],
  );
}

function robeChain(half: 'Front' | 'Back', y: number): Weights {
  return handOver(`upperRobe${half}`, [
    `lowerRobe${half}`,
    smoothstep(KNEE[1] + 0.07, KNEE[1] - 0.07, y),
  ]);
}

/** The thighs take over higher in front, where the body folds, than over the seat. */
const legShare = ([, y, z]: Vec3) => smoothstep(0.755, 0.615, y - 0.3 * z);

/** For the trunk and what hangs from it, down to the hem of a robe. */
export function trunkWeights(point: Vec3): Weights {
  const [x, y, z] = point;
  const thighs = blend({ upperLegR: 1 }, { upperLegL: 1 }, smoothstep(-0.04, 0.04, x));
  const robe = blend(robeChain('Back', y), robeChain('Front', y), smoothstep(-0.095, 0.085, z));
  return blend(spineWeights(y), blend(thighs, robe, smoothstep(0.66, 0.5, y)), legShare(point));
}

export function leftLegWeights([x, y, z]: Vec3): Weights {
  const leg = handOver(
    'upperLegL',
    ['lowerLegL', smoothstep(KNEE[1] + 0.045, KNEE[1] - 0.045, y)],
    ['footL', smoothstep(ANKLE[1] + 0.035, ANKLE[1] - 0.025, y)],
  );
  return blend(trunkWeights([x, Math.max(y, 0.66), z]), leg, smoothstep(0.66, 0.59, y));
}

export function leftFootWeights([, , z]: Vec3): Weights {
  return handOver('footL', ['toesL', smoothstep(BALL[2] - 0.02, BALL[2] + 0.02, z)]);
}

export function leftArmWeights([x, y]: Vec3): Weights {
  // The inner top of the shoulder stays with the trunk, so no gap opens when the arm moves.
  const belowShoulder = 1.07 - y + 0.7 * (x - 0.115);
  return handOver(
    'shoulderL',
    ['upperArmL', smoothstep(-0.005, 0.06, belowShoulder)],
    ['forearmL', smoothstep(ELBOW[1] + 0.035, ELBOW[1] - 0.035, y)],
    ['handL', smoothstep(WRIST[1] + 0.03, WRIST[1] - 0.012, y)],
  );
}

/** Long hair and headcloths turn with the head above and rest on the shoulders below. */
export function drapeWeights([, y]: Vec3): Weights {
  return blend(spineWeights(Math.min(y, 1.09)), headWeights(), smoothstep(1.085, 1.17, y));
}
