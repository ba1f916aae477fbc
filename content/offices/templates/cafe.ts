/*
 * Lays out a café on a floor of 16 by 12 m, one function to an area. Room bounds are floor
 * coordinates, while positions inside a room count from its own low x and low z corner, so a room
 * can move without touching its furniture. The rooms leave a lane free between z 6.5 and 7.5 and
 * an open patch between x 9.5 and 12, and these join the areas to one another. The order of the
 * calls does not affect where anything stands, since each area states its own bounds.
 */
import { SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { CLAY, GLASS, OAK_SLATS, PINE, PLASTER } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { banquette, bar, chatCorner, longTable, roundTable } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A place to work where the coffee is good: a bar, tables of every size, and the pavement outside. */
export function cafe(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkOak', backdrop: 'autumn-courtyard' });
  const floor = office.floor('ground', { name: 'Café', size: [16, 12], edge: 'stone' });
  backRoom(floor);
  coffeeBar(floor);
  windowSeats(floor);
  workTables(floor);
  pavement(floor);
  // This goes through the floor because (10.7, 5) belongs to no room: the work tables end at x 9.5
  // and the window seats begin at x 12.
  floor.put('Round jute rug', 10.7, 5);
  // The point lies in the free lane, level with the gap in the pavement's hedge at x 10.25.
  office.entrance(floor.at(10.25, 6.75));
  return office;
}

function backRoom(floor: FloorPlan): void {
  // No east wall is listed because the coffee bar's west wall stands on the same edge, x = 5.
  // Taking that wall away would open this room too. The door at 3.75 leads south into the lane, so
  // the floor there has to stay clear.
  const room = floor.room('back-room', {
    name: ['Back room', 'الغرفة الخلفية'],
    type: 'meeting',
    x: [0, 5],
    z: [7.5, 12],
    finish: 'vkWool',
    walls: { north: CLAY, south: GLASS, west: OAK_SLATS },
    door: ['south', 3.75],
  });
  room.north('Wall screen', 2.5);
  room.north('Botanical print', 0.9, 4.1);
  roundTable(room.at(2.4, 2.5, SOUTH), 'Round meeting table', 'Shell chair on oak legs', 4);
  room.put('Woven rattan pendant', 2.4, 2.5);
  room.put('Rubber plant', 4.5, 4);
  room.put('Paper floor lantern', 0.5, 0.5);
}

function coffeeBar(floor: FloorPlan): void {
  const room = floor.room('coffee-bar', {
    name: ['Coffee bar', 'ركن القهوة'],
    type: 'social',
    x: [5, 12],
    z: [7.5, 12],
    finish: 'vkTerrazzo',
    walls: { north: PINE, west: OAK_SLATS },
  });
  room.north('Drinks cooler', 0.55);
  room.north('Counter unit', 1.85).topped('Espresso machine', 'Coffee grinder', 'Tea tray');
  room.north('Sink unit', 3.4);
  room.north('Counter unit', 4.95).topped('Cake stand', 'Pastry display');
  // Wall pieces repeat the offsets of the units they hang over: the menu boards go with the
  // counter units at 1.85 and 4.95, and the clock with the sink at 3.4. Move a unit and its wall
  // piece together.
  room.north('Menu board', 1.85, 4.95);
  room.north('Oak wall clock', 3.4);
  room.north('Ladder shelf', 6.4);
  bar(room.at(3, 1.9), 'Coffee bar', 'Upholstered bar stool', 4);
  // The middle pendant hangs at the bar's own position and the others 0.9 m to either side, so all
  // three must follow the bar.
  room.scatter('Dome pendant', [2.1, 1.9], [3, 1.9], [3.9, 1.9]);
  room.put('Snake plant', 0.6, 1.9);
  roundTable(room.at(6.1, 1.3), 'Round standing table', 'Upholstered bar stool', 2).topped(
    'Succulent bowl',
  );
}

function windowSeats(floor: FloorPlan): void {
  const room = floor.room('window-seats', {
    name: ['Window seats', 'جلسات النافذة'],
    type: 'social',
    x: [12, 16],
    z: [3, 12],
    finish: 'vkOak',
    walls: { north: PLASTER, east: PLASTER },
    entry: [0.25, 3.25],
  });
  room.north('Library wall', 1.3);
  room.north('Geometric print', 3.2);
  // Offsets on the east side run along z. That is why 7.3 is valid in a room only 4 m wide but 9 m
  // deep.
  room.east('Gallery wall', 7.3);
  room.east('Window with a view of hills', 1.6, 4.3);
  room.put('Fiddle-leaf fig', 3.4, 8.4);
  room.put('Round jute rug', 2, 7);
  chatCorner(room.at(2.1, 7.1, SOUTH + 30), 'Leather club chair').topped('Mushroom lamp');
  // Three seats in a row, 1.85 m apart. Each faces west from x 3.7, and its pendant hangs 1.25 m
  // in front of it at the same z.
  for (const z of [1.1, 2.95, 4.8]) {
    banquette(room.at(3.7, z, WEST), 'Bentwood bistro chair').topped('Laptop');
    room.put('Woven rattan pendant', 2.45, z);
  }
}

function workTables(floor: FloorPlan): void {
  const room = floor.room('work-tables', {
    name: ['Work tables', 'طاولات العمل'],
    type: 'workspace',
    x: [0, 9.5],
    z: [3, 6.5],
    finish: 'vkCarpetSage',
    entry: [8.75, 1.75],
  });
  room.put('Striped flat-weave rug', 2.6, 1.8).scaled(1.35);
  longTable(room.at(2.6, 1.8), 'Long communal table', 'Spindle-back oak chair', 4).topped(
    'Laptop',
    'Desk lamp',
    'Money plant',
    'Laptop',
  );
  room.west('Raised plant box', 1.8);
  room.put('Elephant ear', 5, 1.8);
  roundTable(room.at(7, 1.8), 'Round café table', 'Shell chair on oak legs', 3).topped('Laptop');
}

function pavement(floor: FloorPlan): void {
  const room = floor.room('pavement', {
    name: ['Pavement', 'الجلسات الخارجية'],
    type: 'social',
    x: [0, 16],
    z: [0, 3],
    finish: 'vkPavers',
    entry: [10.25, 1.25],
  });
  // One call places a planter at each offset. The long gap between 7 and 13.5 is the way in: the
  // topiaries at 9 and 11.6 flank it, and the mat lies midway at 10.3. A planter added in that gap
  // would stand across the entry line at x 10.25.
  room.north('Hedge planter', 1, 2.5, 4, 7, 13.5, 15);
  for (const x of [3.9, 7.3, 13]) {
    roundTable(room.at(x, 1.1), 'Round café table', 'Bentwood bistro chair', 2).topped('Tea tray');
  }
  room.south('Bicycle rack', 1.3);
  room.put('Parasol', 14.6, 1.4);
  room.scatter('Bay topiary', [9, 2.6], [11.6, 2.6]);
  room.put('Entrance mat', 10.3, 2.4);
}
