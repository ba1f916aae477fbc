/*
 * Paints four scenes with trees, each from the back to the front, because later shapes cover
 * earlier ones. A ridge returns its crest, and scatter uses that crest to set the trees' feet on
 * the same ground. Random numbers come from the painting's single generator, so adding or moving a
 * call that draws one changes what is painted after it.
 */
import { arcade } from './buildings.ts';
import { type Crest, ridge, scatter } from './land.ts';
import { HEIGHT, HORIZON, type Painting } from './painting.ts';
import { broadTree, type Foliage, fern, pine } from './plants.ts';
import { band, glow, settle, sky, stars, sun, wisps } from './sky.ts';

export function emeraldGarden(painting: Painting): void {
  sky(painting, '#9ccbc0', '#cfe6d2', '#f3f1d4');
  sun(painting, [1130, 190], 26, '#fffbe6');
  wisps(painting, 9, '#ffffff');
  ridge(painting, { y: 335, rise: 34, colours: ['#a9cdb7', '#d3e5c9'], roughness: 4 });
  // The crest is kept because the grove below must follow this ridge's own random hills.
  const far = ridge(painting, { y: 385, rise: 18, colours: ['#8fbf9c', '#bcd9ac'] });
  grove(
    painting,
    far,
    { count: 60, height: 44 },
    { trunk: '#6a9c82', leaves: ['#78ae8e', '#8dbf9b'] },
  );
  const middle = ridge(painting, {
    y: 490,
    rise: 22,
    sides: 36,
    colours: ['#74b085', '#a2cb96'],
    hills: 3,
  });
  // The clearing of 620 leaves (1600 - 620) / 2 = 490 columns for trees on either side.
  grove(
    painting,
    middle,
    { count: 18, height: 115, clearing: 620 },
    { trunk: '#3d6b55', leaves: ['#43866a', '#5a9d76', '#7bb585'] },
  );
  const near = ridge(painting, {
    y: 690,
    rise: 26,
    sides: 70,
    colours: ['#4f9670', '#72b081'],
    hills: 3,
  });
  const lush: Foliage = { trunk: '#24473a', leaves: ['#1f5c47', '#2d7556', '#479066', '#74b07a'] };
  // Only 220 columns are left on either side, so these tallest trees frame the picture without
  // reaching its middle with their feet.
  grove(painting, near, { count: 4, height: 290, clearing: 1160 }, lush);
  const front = ridge(painting, {
    y: 860,
    rise: 14,
    sides: 50,
    colours: ['#2f7757', '#2a6d51'],
    hills: 3,
  });
  // Painted after the front ridge, so the ferns stand before it, up to 50 rows below its crest.
  scatter(painting, front, { count: 12, clearing: 820, depth: 50 }, (at) =>
    fern(painting, at, painting.between(90, 170), lush),
  );
  settle(painting, '#2a6d51');
}

export function mistyMountains(painting: Painting): void {
  sky(painting, '#a9bfcc', '#d3dde0', '#f4ebdf');
  sun(painting, [470, 185], 24, '#fff9ee');
  wisps(painting, 8, '#ffffff');
  // Shared by the three bare ranges; y, rise and colours are set for each.
  const rock = { hills: 6, roughness: 6 };
  ridge(painting, { ...rock, y: 280, rise: 70, colours: ['#b1c1cd', '#e6e7e3'] });
  ridge(painting, { ...rock, y: 365, rise: 62, sides: 30, colours: ['#93aaba', '#dce2e1'] });
  ridge(painting, { ...rock, y: 470, rise: 52, sides: 60, colours: ['#7593a3', '#d0dadb'] });
  // The const assertion keeps each colours pair a tuple, which ridge requires; a plain array of
  // strings would not fit.
  const woods = [
    { y: 600, sides: 110, tree: 36, count: 330, colours: ['#5c7f8a', '#bccdce'] },
    { y: 745, sides: 150, tree: 70, count: 150, colours: ['#42666d', '#9fb7b8'] },
    { y: 885, sides: 150, tree: 150, count: 36, colours: ['#2b4b50', '#4d6f72'] },
  ] as const;
  // The order of the entries matters: the far, small and pale woods must be painted first.
  for (const { y, sides, tree, count, colours } of woods) {
    const crest = ridge(painting, { y, sides, colours, rise: 22, roughness: 3 });
    // The clearing grows with the trees, from 216 columns for the far wood to 900 for the near
    // one. The pines take the crest's colour and so merge with their ridge.
    scatter(painting, crest, { count, clearing: 6 * tree }, (at) =>
      pine(painting, at, tree * painting.between(0.55, 1.2), colours[0]),
    );
    // Added after this row's pines and before the next ridge, so the mist lies between the two.
    glow(painting, [800, y + 20], [760, 80], '#e6ebe9', 0.6);
  }
  settle(painting, '#5b7b7e');
}

export function jacarandaDusk(painting: Painting): void {
  sky(painting, '#4c4886', '#a182b4', '#f7c5ac');
  // Comes before the ridges, which then hide any star that falls behind them.
  stars(painting, 70, '#fff4f0');
  sun(painting, [980, 305], 30, '#ffe6c4');
  wisps(painting, 12, '#f7c0c0');
  ridge(painting, { y: 350, rise: 26, colours: ['#b78db3', '#dfb0b6'], roughness: 4 });
  const far = ridge(painting, { y: 405, rise: 16, colours: ['#957aab', '#b896b7'] });
  grove(
    painting,
    far,
    { count: 46, height: 46 },
    { trunk: '#77629a', leaves: ['#8a70b2', '#a085c2'] },
  );
  const middle = ridge(painting, {
    y: 520,
    rise: 20,
    sides: 36,
    colours: ['#6f6296', '#937ca9'],
    hills: 3,
  });
  grove(
    painting,
    middle,
    { count: 14, height: 130, clearing: 640 },
    { trunk: '#463a69', leaves: ['#6a55a6', '#876dc0', '#aa8cd4'] },
  );
  const near = ridge(painting, {
    y: 740,
    rise: 22,
    sides: 60,
    colours: ['#4b4677', '#615689'],
    hills: 3,
  });
  const blossom: Foliage = {
    trunk: '#2a2445',
    leaves: ['#54429a', '#7259bb', '#9879d6', '#c3a4e8'],
  };
  grove(painting, near, { count: 4, height: 340, clearing: 1180 }, blossom);
  // Painted after the near trees, so petals may also lie over the lower parts of their trunks.
  fallen(painting, 560, blossom);
  settle(painting, '#4b4473');
}

export function autumnCourtyard(painting: Painting): void {
  sky(painting, '#b5c8cf', '#ecdfc8', '#fbe3b8');
  sun(painting, [560, 170], 24, '#fff7e0');
  wisps(painting, 8, '#fff8ec');
  const beyond = ridge(painting, { y: 350, rise: 14, colours: ['#dcbd92', '#e8cfa5'] });
  grove(
    painting,
    beyond,
    { count: 44, height: 92 },
    { trunk: '#b48c66', leaves: ['#d7a268', '#e4b878', '#eecb8c'] },
  );
  // Row 360 + 62 = 422, where the arcade stands and the paving begins. Both must use the same
  // value, or a gap or overlap shows between them.
  const yard = HORIZON + 62;
  arcade(painting, { y: yard, height: 84, wall: '#ecd6b4', shade: '#a5795a', roof: '#bd7654' });
  band(painting, yard, HEIGHT, [0, '#cfb08a'], [0.06, '#e3cba6'], [1, '#c8a47c']);
  const amber: Foliage = { trunk: '#6b4630', leaves: ['#bf7a34', '#d99a42', '#ecbc5e'] };
  const rust: Foliage = { trunk: '#4f3226', leaves: ['#96432a', '#b95d2f', '#d9823a', '#efb055'] };
  // Before both groves here, so the trees stand on top of the leaves.
  fallen(painting, yard + 20, rust);
  // The yard is flat, so a constant row takes the place of a ridge's crest.
  grove(painting, () => 520, { count: 6, height: 190, clearing: 760 }, amber);
  grove(painting, () => 730, { count: 4, height: 370, clearing: 1260 }, rust);
  settle(painting, '#c39f77');
}

/**
 * Scatters broad trees of varied height: 290 gives trees from 203 to 333.5 units. The depth
 * follows the height, so rows of tall trees are spread over more ground. Without a clearing,
 * scatter's default of 0 applies and trees may stand in the middle too.
 */
function grove(
  painting: Painting,
  crest: Crest,
  { count, height, clearing }: { count: number; height: number; clearing?: number },
  foliage: Foliage,
): void {
  scatter(painting, crest, { count, clearing, depth: 0.25 * height }, (at) =>
    broadTree(painting, at, height * painting.between(0.7, 1.15), foliage),
  );
}

/** Leaves or petals on the ground, from the row `top` down. */
function fallen(painting: Painting, top: number, { leaves }: Foliage): void {
  scatter(
    painting,
    () => top,
    { count: 700, clearing: 380, depth: HEIGHT - top },
    ([cx, cy]) => {
      // Leaves grow towards the viewer: the radius runs from about 0.75 to 1.8 at the top row up
      // to 3.25 to 7.8 at the picture's foot.
      const rx = painting.between(0.5, 1.2) * (1.5 + (5 * (cy - top)) / (HEIGHT - top));
      painting.add('ellipse', {
        cx,
        cy,
        rx,
        ry: 0.4 * rx,
        fill: painting.oneOf(leaves),
        opacity: 0.65,
      });
    },
  );
}
