/*
 * Renders a model to a small picture in software. The camera is fitted to the model, then solids,
 * glass and floor are rastered into separate layers that share one ray tree for light. Every pixel
 * is painted as a block of samples: a sample takes the nearest solid, else glass, else floor
 * shadow, else stays clear. Finally the enlarged picture is shrunk, which smooths the edges, and
 * encoded as WebP.
 */
import sharp from 'sharp';
import { cyclic } from '#content/furniture/kit/lists.ts';
import { type Finish, GLASS, MATERIALS } from '#content/furniture/kit/materials.ts';
import {
  boundsOf,
  faceNormal,
  mapVertices,
  pointsOf,
  type Triangle,
} from '#content/furniture/kit/mesh.ts';
import { polar } from '#content/furniture/kit/outlines.ts';
import { INK } from '#content/furniture/kit/palette.ts';
import {
  add,
  cross,
  dot,
  mix,
  multiply,
  normalize,
  scale,
  smoothstep,
  subtract,
  type Vec3,
} from '#content/shared/vector.ts';
import type { BakedSurface, BakedVertex } from './occlusion.ts';
import { Raster } from './raster.ts';
import { RayTree } from './ray-tree.ts';
import { litColour, shadedFloor } from './studio-light.ts';

export const THUMBNAIL_SIZE = 256;
/** Along each side of a pixel. */
const SAMPLES = 3;
const GLASS_TINT: Vec3 = [0.45, 0.58, 0.57];
const SHADOW_COLOUR: Vec3 = [0.04, 0.03, 0.02];

export interface Pose {
  /** Degrees by which the camera looks down. */
  elevation: number;
  isTurnedRound: boolean;
  hasFloorShadow: boolean;
}

/**
 * A face's place in its layer's list equals its triangle's place in the raster, which is how a
 * pixel finds its finish and corners.
 */
interface Face {
  finish: Finish;
  corners: Triangle<BakedVertex>;
}

interface Camera {
  forward: Vec3;
  project(point: Vec3): Vec3;
}

/** Faces as the camera sees them. */
interface Layer {
  faces: readonly Face[];
  raster: Raster;
}

interface Studio {
  /** The side of the picture in samples. */
  side: number;
  camera: Camera;
  tree: RayTree;
  solids: Layer;
  panes: Layer;
  floor: Layer;
}

/** Red, green, blue and opacity, from 0 to 255. */
type Sample = readonly [number, number, number, number];

/**
 * A WebP picture with a clear background, seen from the front left. It is drawn here rather than
 * in a browser: that is quicker without a graphics card, and its bytes depend on no driver.
 */
export function thumbnailOf(
  model: readonly BakedSurface[],
  pose: Pose,
  size = THUMBNAIL_SIZE,
): Promise<Buffer> {
  // At the usual size of 256 the drawing is 768 samples wide.
  const side = size * SAMPLES;
  const studio = studioFor(pose.isTurnedRound ? model.map(turnedRound) : model, pose, side);
  const pixels = new Uint8ClampedArray(side * side * 4);
  for (let top = 0; top < side; top += SAMPLES) {
    for (let left = 0; left < side; left += SAMPLES) paintPixel(studio, left, top, pixels);
  }
  return sharp(pixels, { raw: { width: side, height: side, channels: 4 } })
    .resize(size, size, { kernel: 'mitchell' })
    .webp({ quality: 82, alphaQuality: 100, effort: 3 })
    .toBuffer();
}

function studioFor(surfaces: readonly BakedSurface[], pose: Pose, side: number): Studio {
  const points = surfaces.flatMap(({ mesh }) => pointsOf(mesh));
  // Fitted to the piece alone, before the floor is made, so a shadow never makes the piece
  // smaller.
  const camera = cameraOn(points, pose.elevation, side);
  const tree = new RayTree(surfaces);
  const layerOf = (chosen: readonly BakedSurface[]): Layer => {
    // Faces turned away are dropped before projection, not after, to keep both lists in step.
    // Two-sided materials keep all of theirs.
    const faces = chosen
      .flatMap(({ finish, mesh }) => mesh.map((corners): Face => ({ finish, corners })))
      .filter(
        (face) => MATERIALS[face.finish.material].isTwoSided || !isSeenFromBehind(face, camera),
      );
    const projected = mapVertices(
      faces.map(({ corners }) => corners),
      ({ position }) => camera.project(position),
    );
    return { faces, raster: new Raster(projected, side) };
  };
  const isGlass = ({ finish }: BakedSurface) => finish.material === GLASS.material;
  return {
    side,
    camera,
    tree,
    solids: layerOf(surfaces.filter((surface) => !isGlass(surface))),
    panes: layerOf(surfaces.filter(isGlass)),
    floor: layerOf(
      pose.hasFloorShadow ? [{ finish: INK, mesh: shadedFloor(boundsOf(points), tree) }] : [],
    ),
  };
}

/** Neighbouring samples on one face share their colour: only edges need them all. */
function paintPixel(studio: Studio, left: number, top: number, pixels: Uint8ClampedArray): void {
  let sample: Sample | undefined;
  // NaN differs from everything, itself included, so the first sample of a pixel is always
  // computed, even where no face is shown and the value is undefined.
  let sampledFace: number | undefined = Number.NaN;
  for (let y = top; y < top + SAMPLES; y++) {
    for (let x = left; x < left + SAMPLES; x++) {
      const face = studio.solids.raster.shownAt(x, y);
      if (face !== sampledFace) sample = sampleAt(studio, x, y);
      sampledFace = face;
      // Where there is no sample the four bytes stay 0, which is fully transparent.
      if (sample) pixels.set(sample, (y * studio.side + x) * 4);
    }
  }
}

function sampleAt(
  { side, camera, tree, solids, panes, floor }: Studio,
  x: number,
  y: number,
): Sample | undefined {
  // An empty pixel has infinite depth, so this also holds for glass with nothing solid behind it.
  const isBehindGlass = panes.raster.depthAt(x, y) < solids.raster.depthAt(x, y);
  const solid = pointAt(solids, x, y);
  if (solid) {
    const { face, point } = solid;
    // `litColour` expects a normal that faces the viewer; the back of a two-sided face needs its
    // normal turned.
    const normal = scale(point.normal, isSeenFromBehind(face, camera) ? -1 : 1);
    const colour = litColour({ ...point, normal }, face.finish, camera.forward, tree);
    return onScreen(mix(colour, GLASS_TINT, isBehindGlass ? 0.12 : 0), 1);
  }
  if (isBehindGlass) return onScreen(GLASS_TINT, 0.35);
  const ground = pointAt(floor, x, y);
  // The shadow fades over the outer 7% of the picture, about 54 of 768 samples, so the frame does
  // not cut it off. Well inside, an openness of 0.2 gives an opacity of 0.8 * 0.45 = 0.36.
  const fade = smoothstep(0, side * 0.07, Math.min(x, y, side - x, side - y));
  return ground && onScreen(SHADOW_COLOUR, (1 - ground.point.openness) * 0.45 * fade);
}

function pointAt(
  { faces, raster }: Layer,
  x: number,
  y: number,
): { face: Face; point: BakedVertex } | undefined {
  const index = raster.shownAt(x, y);
  if (index === undefined) return undefined;
  const face = cyclic(faces, index);
  const [a, b, c] = face.corners;
  // The projection has no perspective, so weights measured on the picture hold for positions in
  // space too.
  const weights = raster.weightsAt(index, x, y);
  const point: BakedVertex = {
    position: weighted(a.position, b.position, c.position, weights),
    normal: normalize(weighted(a.normal, b.normal, c.normal, weights)),
    uv: [dot([a.uv[0], b.uv[0], c.uv[0]], weights), dot([a.uv[1], b.uv[1], c.uv[1]], weights)],
    openness: dot([a.openness, b.openness, c.openness], weights),
  };
  return { face, point };
}

const weighted = (a: Vec3, b: Vec3, c: Vec3, weights: Vec3): Vec3 =>
  add(add(scale(a, weights[0]), scale(b, weights[1])), scale(c, weights[2]));

/**
 * The camera looks along `forward`, so a visible face has a normal pointing against it. Faces seen
 * exactly edge-on count as turned away.
 */
const isSeenFromBehind = ({ corners }: Face, camera: Camera): boolean =>
  dot(faceNormal(corners), camera.forward) >= 0;

/**
 * Linear 0.5 becomes about 186. Colours brighter than 1 exceed 255 here and are cut off by the
 * clamped pixel array.
 */
const gamma = (linear: number): number => 255 * linear ** (1 / 2.2);

const onScreen = (colour: Vec3, opacity: number): Sample => [
  gamma(colour[0]),
  gamma(colour[1]),
  gamma(colour[2]),
  opacity * 255,
];

function turnedRound({ finish, mesh }: BakedSurface): BakedSurface {
  // Negating two axes is a half turn about the vertical, not a mirror image, so the triangles keep
  // their winding.
  const turn = (vector: Vec3) => multiply(vector, [-1, 1, -1]);
  return {
    finish,
    mesh: mapVertices(mesh, (corner) => ({
      ...corner,
      position: turn(corner.position),
      normal: turn(corner.normal),
    })),
  };
}

function cameraOn(points: readonly Vec3[], elevation: number, side: number): Camera {
  // At an elevation of 30, `forward` is (0.433, -0.5, 0.75). It must not point straight down,
  // where its cross product with the vertical is zero and no sideways direction is left.
  const [level, down] = polar(1, elevation);
  const [ahead, sideways] = polar(level, 30);
  const forward: Vec3 = [sideways, -down, ahead];
  const right = normalize(cross([0, 1, 0], forward));
  const above = cross(forward, right);
  // Height is negated because rows count downwards. The third number is the distance along the
  // view, which the raster uses as depth.
  const seen = (point: Vec3): Vec3 => [dot(point, right), -dot(point, above), dot(point, forward)];
  const { centre, size } = boundsOf(points.map(seen));
  // The longer side of the piece fills 1 / 1.18 of the picture, about 85%, and the rest is border.
  const zoom = side / (Math.max(size[0], size[1]) * 1.18);
  return {
    forward,
    project: (point) => add(scale(subtract(seen(point), centre), zoom), [side / 2, side / 2, 0]),
  };
}
