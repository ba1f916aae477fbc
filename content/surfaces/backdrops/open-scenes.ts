/*
 * Paints a lagoon, a desert pool and a sea of clouds. Order is what gives depth: water or distant
 * land comes first, then the banks that cover its edges, then the plants on those banks. Plants
 * are placed with the crest that the bank's ridge returned, or along a constant row.
 */
import { island, ridge, scatter, water } from './land.ts';
import type { Painting } from './painting.ts';
import { type Foliage, fern, palm } from './plants.ts';
import { cloudBank, glow, settle, sky, sun, wisps } from './sky.ts';

export function coastalLagoon(painting: Painting): void {
  sky(painting, '#74b9d8', '#b4dde6', '#f1f3e2');
  sun(painting, [1060, 150], 24, '#fffdf0');
  wisps(painting, 14, '#ffffff');
  // Must come before the islands, whose feet reach one row below the horizon and would otherwise
  // be covered.
  water(painting, '#58aec0', '#9fe0d2', '#ffffff');
  island(painting, 980, 1520, 52, '#98c3c4');
  island(painting, 60, 640, 66, '#8bbbbb');
  // Reaches from column -200, so the picture's edge cuts the island before it slopes down to the
  // water.
  island(painting, -200, 330, 50, '#66a3a2');
  island(painting, 1290, 1800, 44, '#6ca8a6');
  // Shares column 1060 with the sun, as its reflection.
  glow(painting, [1060, 420], [190, 70], '#fffdf0', 0.4);
  // The large value for sides curves the shore: it stands 215 units higher at the edges than in
  // the middle, which leaves a bay of open water.
  const shore = { rise: 12, sides: 215, hills: 4 };
  // The shallows, 45 rows above the beach. Each ridge draws its own noise, so the strip between
  // the two varies in width.
  ridge(painting, { ...shore, y: 815, colours: ['#c3eddd', '#c3eddd'], rim: '#ffffff' });
  const beach = ridge(painting, {
    ...shore,
    y: 860,
    colours: ['#f2e6c8', '#e6d3aa'],
    rim: '#ffffff',
  });
  const palms: Foliage = { trunk: '#8a7052', leaves: ['#2f7a5f', '#3f8f68', '#5ba571'] };
  // Leaves 240 columns on either side for the palms.
  scatter(painting, beach, { count: 8, clearing: 1120, depth: 110 }, (at) =>
    palm(painting, at, painting.between(220, 400), palms),
  );
  scatter(
    painting,
    () => 780,
    { count: 6, clearing: 1250, depth: 60 },
    (at) => fern(painting, at, painting.between(60, 110), palms),
  );
  settle(painting, '#e6d5ae');
}

export function arabianOasis(painting: Painting): void {
  sky(painting, '#8fb4c0', '#ecd6b4', '#fcd9a2');
  sun(painting, [620, 250], 34, '#fff5d8');
  wisps(painting, 6, '#fff0d8');
  ridge(painting, { y: 340, rise: 26, colours: ['#dcb491', '#f2cf9f'], roughness: 5, hills: 7 });
  const dune = { roughness: 1, hills: 5, rim: '#ffe9bf' };
  // The hills given here come after the spread and so replace the 5 from dune; the ridges below
  // keep 5 unless they name their own.
  const far = ridge(painting, {
    ...dune,
    y: 385,
    rise: 22,
    hills: 7,
    colours: ['#e5b27c', '#f3cf9b'],
  });
  const distant: Foliage = { trunk: '#ad8560', leaves: ['#94996c', '#a3a473'] };
  scatter(painting, far, { count: 16, clearing: 800 }, (at) =>
    palm(painting, at, painting.between(34, 58), distant),
  );
  ridge(painting, { ...dune, y: 460, rise: 34, colours: ['#d99c66', '#f0c68f'] });
  ridge(painting, { ...dune, y: 565, rise: 38, hills: 4, colours: ['#cf8e59', '#ecbf87'] });
  // Greenery around the pool; painted first, so that the water covers its middle.
  glow(painting, [800, 715], [820, 130], '#8fa05f', 0.9);
  const pool = painting.downwards([0, '#bfdcc8'], [1, '#4d9d9b']);
  // Spans columns 200 to 1400 and rows 659 to 791. The bank painted next rises by 150 at the sides
  // and hides the pool's ends.
  painting.add('ellipse', { cx: 800, cy: 725, rx: 600, ry: 66, fill: pool });
  const bank = ridge(painting, {
    ...dune,
    y: 810,
    rise: 12,
    sides: 150,
    colours: ['#c8854f', '#dba56e'],
  });
  const dates: Foliage = { trunk: '#6d4a30', leaves: ['#41663f', '#557a45', '#71904f'] };
  scatter(painting, bank, { count: 10, clearing: 1080, depth: 90 }, (at) =>
    palm(painting, at, painting.between(200, 380), dates),
  );
  // Uses the same bank again after the palms, so ferns can stand in front of the trunks.
  scatter(painting, bank, { count: 14, clearing: 760, depth: 40 }, (at) =>
    fern(painting, at, painting.between(30, 64), dates),
  );
  settle(painting, '#d39c66');
}

/** No sun and no white: it stays calm above the walls, and below what the bloom makes glare. */
export function sageCloudscape(painting: Painting): void {
  sky(painting, '#c3dad3', '#d9e7de', '#ecebdd');
  wisps(painting, 14, '#eeeee6');
  // The banks follow from the smallest figures to the largest, since each is painted over those
  // before it.
  cloudBank(painting, 362, 14, '#eeece0', '#e1e6d7');
  cloudBank(painting, 410, 26, '#edede2', '#dae3d4');
  cloudBank(painting, 495, 44, '#ecede3', '#d2decf');
  cloudBank(painting, 620, 68, '#eaece2', '#c9d8c8');
  cloudBank(painting, 790, 100, '#e7ebe1', '#c0d2c1');
  settle(painting, '#c2d3c2');
}
