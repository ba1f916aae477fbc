/*
 * Makes the two repeating pictures, wood grain and woven cloth, from seeded random numbers. Each
 * starts as a tile of heights that is built once and kept; a colour function reads the tile at u
 * and v, and the JPEG encoder calls that function for every pixel. The grain function is also
 * exported, so other drawing code can sample the wood without decoding a picture.
 */
import sharp from 'sharp';
import { between, remembered, times } from '#content/furniture/kit/lists.ts';
import { seededRandom } from '#content/shared/random.ts';
import { add, clamp, normalize, scale, type Vec3 } from '#content/shared/vector.ts';

const GRAIN_SIZE = 256;
const WEAVE_SIZE = 96;

/** A square of numbers that repeats in both directions. */
class Tile {
  readonly size: number;
  readonly #values: Float32Array;

  constructor(size: number) {
    this.size = size;
    this.#values = new Float32Array(size * size);
  }

  get(x: number, y: number): number {
    return this.#values[this.#index(x, y)] ?? 0;
  }

  set(x: number, y: number, value: number): void {
    this.#values[this.#index(x, y)] = value;
  }

  #index(x: number, y: number): number {
    const { size } = this;
    // The remainder of a negative number is negative in JavaScript, hence the second one: in a
    // tile of 96, -1 becomes 95.
    return (
      (((Math.round(y) % size) + size) % size) * size + (((Math.round(x) % size) + size) % size)
    );
  }
}

function grainTile(): Tile {
  const tile = new Tile(GRAIN_SIZE);
  const random = seededRandom(5);
  // Places are multiplied by whole numbers only, so each wave fits the tile a whole number of
  // times and its ends join.
  const wave = (place: number, phase = 0) => Math.sin((place / GRAIN_SIZE) * 2 * Math.PI + phase);
  for (let y = 0; y < GRAIN_SIZE; y++) {
    for (let x = 0; x < GRAIN_SIZE; x++)
      tile.set(x, y, 0.026 * wave(3 * y) + 0.02 * wave(7 * y, 1) + 0.014 * wave(x + 2 * y));
  }
  for (let fibre = 0; fibre < 340; fibre++) {
    // The random numbers are drawn in sequence, so adding, removing or reordering a draw changes
    // every later fibre.
    const [startX, startY] = [random() * GRAIN_SIZE, random() * GRAIN_SIZE];
    const [reach, strength, phase] = [
      between(60, 250, random),
      between(-0.06, 0.04, random),
      random() * 6,
    ];
    // Fibres are added to what is there and swell from nothing to full strength and back, which
    // leaves no hard ends. At under 256 steps none runs over its own start.
    for (let step = 0; step < reach; step++) {
      const [x, y] = [startX + step, startY + 1.6 * wave(startX + step, phase)];
      tile.set(x, y, tile.get(x, y) + strength * Math.sin((Math.PI * step) / reach));
    }
  }
  return tile;
}

/** Loops of yarn at random: a regular weave would shimmer in the isometric view. */
function weaveTile(): Tile {
  const tile = new Tile(WEAVE_SIZE);
  const random = seededRandom(11);
  for (let loop = 0; loop < 1100; loop++) {
    const [centreX, centreY] = [random() * WEAVE_SIZE, random() * WEAVE_SIZE];
    const [radius, height] = [between(2, 4, random), between(0.35, 1, random)];
    // Four pixels each way cover the largest radius. A loop of radius 4 and height 1 is still 0.87
    // high two pixels from its centre.
    for (let y = -4; y <= 4; y++) {
      for (let x = -4; x <= 4; x++) {
        const dome = height * Math.sqrt(Math.max(0, 1 - (x * x + y * y) / radius ** 2));
        // Keeping the higher value lets loops lie over one another instead of piling up.
        tile.set(centreX + x, centreY + y, Math.max(dome, tile.get(centreX + x, centreY + y)));
      }
    }
  }
  return tile;
}

/**
 * The colour functions ask for the tile at every pixel; unremembered, it would be rebuilt each
 * time.
 */
const tileOf = remembered((picture: 'grain' | 'weave') =>
  picture === 'grain' ? grainTile() : weaveTile(),
);

/** Nearly white, so that vertex colours give each wood its tone. */
export function grainAt(u: number, v: number): Vec3 {
  const figure = tileOf('grain').get(u * GRAIN_SIZE, v * GRAIN_SIZE);
  // Blue reacts most, so dark fibres also look warmer: a figure of -0.06 gives 0.87, 0.843 and
  // 0.81.
  return [0.93 + figure, 0.918 + figure * 1.25, 0.9 + figure * 1.5];
}

function weaveNormalAt(u: number, v: number): Vec3 {
  const height = (right: number, down: number) =>
    tileOf('weave').get(u * WEAVE_SIZE + right, v * WEAVE_SIZE + down);
  // The slope comes from the neighbours on both sides, and a larger last number flattens the
  // relief. Level cloth gives (0, 0, 1), stored as (0.5, 0.5, 1).
  const normal = normalize([height(-1, 0) - height(1, 0), height(0, -1) - height(0, 1), 1.1]);
  return scale(add(normal, [1, 1, 1]), 0.5);
}

function jpegOf(size: number, colourAt: (u: number, v: number) => Vec3): Promise<Buffer> {
  const pixels = times(size * size, (index) =>
    colourAt((index % size) / size, Math.floor(index / size) / size),
  );
  // Clamped first, because a plain byte array wraps values outside 0 to 255.
  const bytes = Uint8Array.from(pixels.flat(), (value) => clamp(value * 255, 0, 255));
  return sharp(bytes, { raw: { width: size, height: size, channels: 3 } })
    .jpeg({ quality: 58, chromaSubsampling: '4:4:4', mozjpeg: true })
    .toBuffer();
}

export const surfacePicture = remembered((picture: 'grain' | 'weave') =>
  picture === 'grain' ? jpegOf(GRAIN_SIZE, grainAt) : jpegOf(WEAVE_SIZE, weaveNormalAt),
);
