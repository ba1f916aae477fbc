/*
 * Builds an open loft in which a corridor from z 6 to 7.5 separates the team desks from the sprint
 * room and call booths, and ends at the demo corner. `startup` passes one `FloorPlan` through the
 * area functions, which fill it in place. Only the sprint room needs a door; the other areas are
 * open on at least one side.
 */
import { EAST, WEST } from '#content/offices/plan/compass.ts';
import { CLAY, GLASS, OAK_SLATS, OCHRE, PLASTER, SLATE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { chatCorner, deskIsland, longTable, roundTable } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** One loft above the city: everybody at two long desks, and steps for the weekly demo. */
export function startup(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkStone', backdrop: 'urban-blue-hour' });
  const floor = office.floor('ground', { name: 'Loft', size: [17, 12], edge: 'none' });
  teamDesks(floor);
  warRoom(floor);
  demoCorner(floor);
  snackBar(floor);
  callCorner(floor);
  // In the corridor, 0.25 short of the demo corner at x 11 and 0.25 north of the team desks.
  // Furniture added near this point must leave it free to stand on.
  office.entrance(floor.at(10.75, 6.25));
  return office;
}

function warRoom(floor: FloorPlan): void {
  const room = floor.room('war-room', {
    name: ['Sprint room', 'غرفة التخطيط'],
    type: 'meeting',
    x: [0, 5.5],
    z: [7.5, 12],
    finish: 'vkOak',
    walls: { north: OCHRE, south: GLASS, west: OAK_SLATS },
    door: ['south', 4.25],
  });
  room.north('Wall screen', 2.9);
  room.north('Task board', 1.1);
  room.north('Wall planner', 4.5);
  longTable(room.at(2.4, 2.6), 'High project table', 'Upholstered bar stool', 3).topped(
    'Laptop',
    'Conference speaker',
    'Laptop',
  );
  // Shares its centre with the table above, so a change to one position needs the same change in
  // the other.
  room.put('Three cone pendants', 2.4, 2.6);
  room.put('Column cactus', 5, 4);
  room.put('Snake plant', 0.6, 0.6);
}

function callCorner(floor: FloorPlan): void {
  const room = floor.room('call-corner', {
    name: ['Call booths', 'كبائن الاتصال'],
    type: 'focus',
    x: [5.5, 11],
    z: [7.5, 12],
    finish: 'vkCarpetSage',
    walls: { north: SLATE, west: OAK_SLATS },
  });
  room.north('Server rack', 0.55);
  // Two booths, 1.15 between their centres. A booth wider than that would run into its neighbour.
  room.north('Phone booth', 1.55, 2.7);
  room.north('Meeting pod for two', 4.4);
  room.put('Striped flat-weave rug', 2.2, 0.9);
  chatCorner(room.at(2.2, 1), 'Swivel barrel chair').topped('Laptop');
  room.put('Fiddle-leaf fig', 0.5, 1.9);
}

function demoCorner(floor: FloorPlan): void {
  const room = floor.room('demo-corner', {
    name: ['Demo corner', 'ركن العروض'],
    type: 'training',
    x: [11, 17],
    z: [6, 12],
    finish: 'vkOak',
    walls: { north: PLASTER, east: PLASTER },
  });
  room.north('City window with blinds', 2.5);
  room.north('Tiered seating', 2.5);
  room.north('Geometric print', 4.9);
  room.put('Bird of paradise', 5.2, 5.3);
  room.east('Projection screen', 2.6).titled('Demo day', 'يوم العروض');
  room.put('Pebble rug', 3, 2.4);
  // The beanbags are turned roughly east because the projection screen hangs on the east wall at
  // 2.6, about level with them. The differing angles are offsets from that direction.
  room.put('Beanbag', 2, 2.9, EAST + 15);
  room.put('Beanbag', 2.6, 1.4, EAST - 20);
  room.put('Round pouf', 3.7, 3.1);
  room.put('Gored pouf', 3.9, 1.9);
  room.put('Globe floor lamp', 0.6, 5.5);
  room.put('Rubber plant', 5.5, 0.5);
  room.put('Beanbag', 3.7, 0.7, EAST - 45);
  room.put('Flip chart', 5.2, 4.3, WEST - 30);
}

function snackBar(floor: FloorPlan): void {
  // `entry` counts from the room's corner, so it is (11.5 + 0.75, 0 + 4.25) = (12.25, 4.25) on the
  // floor. It has to stay walkable, so keep the standing table at (2.4, 4.5) away from it.
  const room = floor.room('snack-bar', {
    name: ['Snack bar', 'ركن الوجبات'],
    type: 'social',
    x: [11.5, 17],
    z: [0, 6],
    finish: 'vkTerrazzo',
    walls: { east: CLAY },
    entry: [0.75, 4.25],
  });
  room.east('Kitchenette', 4.5);
  room.east('Drinks cooler', 2.9);
  // Only 0.85 from the drinks cooler's centre, and 1.2 from the recycling station's. Half the
  // widths of two neighbours must fit into such a gap, so a wider machine means moving the rest of
  // the row.
  room.east('Vending machine', 2.05);
  room.east('Recycling station', 0.85);
  room.east('Cork pinboard', 0.85);
  room.put('Chequered rug', 2, 1.7);
  roundTable(room.at(2, 1.7), 'Round meeting table', 'Shell chair on oak legs', 5);
  roundTable(room.at(2.4, 4.5), 'Round standing table', 'Upholstered bar stool', 2).topped(
    'Fruit bowl',
  );
}

function teamDesks(floor: FloorPlan): void {
  const room = floor.room('team-desks', {
    name: ['Team desks', 'مكاتب الفريق'],
    type: 'workspace',
    x: [0, 11],
    z: [0, 6],
    finish: 'vkCarpetGrey',
    entry: [6.25, 5.25],
  });
  deskIsland(room.at(3.3, 3), 'Developer desk with screen', 'Mesh task chair with headrest', 3);
  deskIsland(room.at(8.6, 3), 'Compact laptop desk', 'Low-back studio chair', 2);
  // Fills the gap between the two desk islands, centred at 3.3 and 8.6. The room's `entry` at
  // (6.25, 5.25) is north of it, so the trough must not grow that far.
  room.put('Planted trough', 6.05, 3, WEST);
  room.put('Supply trolley', 0.55, 3, WEST);
  room.put('Mobile whiteboard', 1.3, 5.7);
  room.north('Low cube shelf', 8.2).topped('Mushroom lamp', 'Money plant');
  room.put('Elephant ear', 0.7, 0.7);
  room.put('Snake plant', 10.5, 0.55);
  room.put('Dragon tree', 6.9, 5.9);
}
