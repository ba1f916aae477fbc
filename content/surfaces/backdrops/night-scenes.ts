/*
 * Paints three dark scenes: a forest under a moon, a city and a row of dunes. Each begins with the
 * sky and its lights, then lays land or houses over them from far to near. The tables of layers
 * are therefore in painting order, and swapping two entries would let a far layer cover a near
 * one.
 */
import { skyline } from './buildings.ts';
import { ridge, scatter } from './land.ts';
import { HEIGHT, type Painting } from './painting.ts';
import { type Foliage, fern, pine } from './plants.ts';
import { glow, settle, sky, stars, sun, wisps } from './sky.ts';

export function midnightKari(painting: Painting): void {
  sky(painting, '#07151f', '#0f2f3a', '#2a6360');
  stars(painting, 700, '#eaf6ee');
  glow(painting, [520, 250], [620, 130], '#5fc9a0', 0.3);
  glow(painting, [1190, 150], [190, 140], '#cfe9dc', 0.3);
  // The outer arc goes the long way round and the inner one returns on a tighter curve, which
  // leaves a crescent.
  painting.add('path', { d: 'M1190 122a28 28 0 1 0 24 42a24 24 0 0 1-24-42Z', fill: '#f4efd6' });
  ridge(painting, { y: 335, rise: 42, colours: ['#1a464c', '#265a58'], roughness: 5 });
  const woods = [
    { y: 420, sides: 30, tree: 26, count: 300, colours: ['#143b40', '#1f4f4e'] },
    { y: 560, sides: 80, tree: 66, count: 110, colours: ['#0e2f34', '#184343'] },
    { y: 770, sides: 110, tree: 210, count: 18, colours: ['#092227', '#103334'] },
  ] as const;
  for (const { y, sides, tree, count, colours } of woods) {
    const crest = ridge(painting, { y, sides, colours, rise: 20, hills: 4 });
    // Five tree heights stay free in the middle: 130 columns for the far wood, 1050 for the near
    // one, whose 18 pines share 275 columns on either side.
    scatter(painting, crest, { count, clearing: 5 * tree }, (at) =>
      pine(painting, at, tree * painting.between(0.55, 1.25), colours[0]),
    );
  }
  const undergrowth: Foliage = { trunk: '#06191d', leaves: ['#06191d', '#0a2528'] };
  scatter(
    painting,
    () => 850,
    { count: 10, clearing: 900, depth: 40 },
    (at) => fern(painting, at, painting.between(80, 150), undergrowth),
  );
  // Lights hover over rows 483 to 820, and come after the woods so that no tree covers them.
  scatter(
    painting,
    () => 480,
    { count: 60, clearing: 500, depth: 340 },
    (at) => {
      // Drawn once, so that the halo and its bright core match: a size of 8 gives a core of radius
      // 1.
      const size = painting.between(5, 13);
      glow(painting, at, [size, size], '#e9d27c', 0.55);
      painting.add('circle', { cx: at[0], cy: at[1], r: size / 8, fill: '#fff3bd' });
    },
  );
  settle(painting, '#0b2629');
}

export function urbanBlueHour(painting: Painting): void {
  sky(painting, '#16294f', '#3f629a', '#e6b9a3');
  stars(painting, 90, '#e8eefc');
  wisps(painting, 10, '#b9a6c0');
  // Lies behind all the skylines, so it shows only above and between the roofs.
  glow(painting, [800, 360], [700, 130], '#ffd2a3', 0.6);
  // From here the house width grows from 22 to 104, which makes each row look nearer than the
  // last.
  skyline(painting, { y: 385, house: 22, colours: ['#7783ad', '#9a96b5'], lit: 0.12 });
  skyline(painting, { y: 460, house: 38, colours: ['#4b6394', '#6f7ca8'], lit: 0.2 });
  skyline(painting, { y: 590, house: 58, colours: ['#2f4877', '#4b5f8f'], lit: 0.24 });
  skyline(painting, { y: 760, house: 80, colours: ['#1e335b', '#324773'], lit: 0.22 });
  skyline(painting, { y: HEIGHT + 40, house: 104, colours: ['#132342', '#1b2d50'], lit: 0.18 });
  settle(painting, '#172849');
}

export function copperCharcoal(painting: Painting): void {
  sky(painting, '#1b1c1f', '#33292a', '#8a5236');
  sun(painting, [1120, 275], 62, '#dc9560');
  wisps(painting, 7, '#a9673f');
  const dunes = [
    { y: 345, rise: 26, colours: ['#6a412f', '#3b2d29'] },
    { y: 405, rise: 36, colours: ['#75452d', '#2f2827'] },
    { y: 485, rise: 44, colours: ['#41332e', '#262425'] },
    { y: 580, rise: 54, colours: ['#7f4a2d', '#272323'] },
    { y: 690, rise: 56, colours: ['#39312f', '#1f1f21'] },
    { y: 800, rise: 48, colours: ['#683d28', '#1c1c1e'] },
  ] as const;
  // Half the rise lifts the dunes at the sides, so the nearest gain 24 units there while the
  // middle stays low.
  for (const dune of dunes)
    ridge(painting, { ...dune, hills: 4, roughness: 1, sides: dune.rise / 2, rim: '#e39d68' });
  settle(painting, '#1c1c1e');
}
