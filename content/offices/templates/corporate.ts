/*
 * Draws a garden office on a floor of 25 by 16 m, with three rooms along the north side and
 * open-air areas to the south of them. Bounds are given on the floor and furniture within each
 * room. No area uses the corner below x 4 and z 3, which matches the size of the cut-out. What the
 * areas leave over, a strip between z 7.5 and 9 and a path between x 15 and 18, carries people
 * from one to another and on to the entrance.
 */
import { EAST, NORTH, SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, PLASTER, SAGE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  bar,
  deskIsland,
  longTable,
  receptionDesk,
  roundTable,
} from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A long pavilion in a garden: the desks inside, and half of the day spent outside. */
export function corporate(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkPavers', backdrop: 'emerald-garden' });
  const floor = office.floor('ground', {
    name: 'Garden level',
    size: [25, 16],
    cutOut: [4, 3],
    edge: 'grass',
  });
  openOffice(floor);
  reception(floor);
  meetingRoom(floor);
  canteen(floor);
  pergola(floor);
  lawn(floor);
  // Within the reception this is (2.25, 0.75), just inside its open south side and a little beyond
  // the entrance mat.
  office.entrance(floor.at(16.25, 9.75));
  return office;
}

function openOffice(floor: FloorPlan): void {
  const room = floor.room('open-office', {
    name: ['Open office', 'المكاتب المفتوحة'],
    type: 'workspace',
    x: [0, 14],
    z: [9, 16],
    finish: 'vkCarpetSage',
    walls: { north: PLASTER, west: OAK_SLATS },
  });
  // The offsets mirror each other about 7, half of the room's width of 14, and the furniture below
  // repeats them: cabinets under the outer windows, shelves under the inner ones, and printer and
  // clock in the middle.
  room.north('Window with a view of hills', 1.8, 5.2, 8.8, 12.2);
  room.north('Low office cabinet', 1.8, 12.2).topped('Money plant', 'Books and ring sculpture');
  room.north('Low cube shelf', 5.2, 8.8);
  room.north('Office printer', 7);
  room.north('Oak wall clock', 7);
  room.scatter('Fiddle-leaf fig', [3.5, 6.45], [10.5, 6.45]);
  // The islands stand 4.5 m apart with the middle one on the room's centre line. Each gets a
  // trough 1.95 m to its south and a planter 1.9 m to its north, so a change to the island's z of
  // 2.9 has to be carried into both.
  for (const x of [2.5, 7, 11.5]) {
    deskIsland(room.at(x, 2.9, EAST), 'Oak desk with screen', 'Task chair', 2);
    room.put('Planted trough', x, 0.95);
    room.put('Reeded oak planter', x, 4.8);
  }
}

function reception(floor: FloorPlan): void {
  const room = floor.room('reception', {
    name: ['Reception', 'الاستقبال'],
    type: 'lobby',
    x: [14, 19.5],
    z: [9, 16],
    finish: 'vkTerrazzo',
    walls: { north: SAGE },
  });
  room.north('Logo wall', 2.75);
  room.north('Globe wall light', 1.1, 4.4);
  // The counter, logo and rug share x 2.75, the middle of a room 5.5 m wide. The pendants hang
  // 0.75 m to either side of it.
  receptionDesk(room.at(2.75, 4.2), 'Reeded reception counter', 'Task chair');
  room.scatter('Dome pendant', [2, 4.2], [3.5, 4.2]);
  room.scatter('Bay topiary', [0.7, 6.3], [4.8, 6.3]);
  room.put('Bordered rug', 2.75, 2);
  room.put('Upholstered bench', 5, 2.3, WEST);
  room.put('Peace lily', 4.95, 0.9);
}

function meetingRoom(floor: FloorPlan): void {
  // The door at 1.25 is at x 20.75 on the floor and opens onto z = 9, where the garden kitchen
  // ends. The way to this room therefore leads through the kitchen, which has to keep its own spot
  // around (2.75, 9) free.
  const room = floor.room('meeting-room', {
    name: ['Orchard Room', 'قاعة البستان'],
    type: 'meeting',
    x: [19.5, 25],
    z: [9, 16],
    finish: 'vkOak',
    walls: { north: PLASTER, east: PLASTER, south: GLASS, west: GLASS },
    door: ['south', 1.25],
  });
  room.north('Video-meeting screen', 2.75);
  room.north('Reeded oak sideboard', 2.75);
  room.north('Botanical print', 0.9, 4.6);
  room.east('Window with curtains', 4.4);
  room.east('Wall whiteboard', 1.5);
  longTable(room.at(2.75, 3.8, EAST), 'Oval planning table', 'Swivel meeting chair', 3);
  // A single chair at the south end, 1.6 m from the table's centre and facing it. The 12 taken off
  // the heading turns it slightly, as if just left.
  room.put('Swivel meeting chair', 2.75, 2.2, NORTH - 12);
  room.put('Halo chandelier', 2.75, 3.8);
  room.put('Dragon tree', 4.85, 6.35);
  room.put('Snake plant', 4.9, 0.6);
}

function canteen(floor: FloorPlan): void {
  const room = floor.room('garden-kitchen', {
    name: ['Garden kitchen', 'مطبخ الحديقة'],
    type: 'social',
    x: [18, 25],
    z: [0, 9],
    finish: 'vkDeck',
    walls: { east: SAGE },
    entry: [0.75, 5.25],
  });
  room.east('Kitchenette', 6.2);
  room.east('Drinks cooler', 7.85);
  room.east('Living wall', 3.6, 1.4);
  room.east('Terrace sofa', 2.5);
  room.put('Round oak coffee table', 5.2, 2.5);
  // The island has the same z as the kitchenette on the east side, 6.2, so cook and guests face
  // each other across it. Moving one alone breaks the pair.
  bar(room.at(4.2, 6.2, WEST), 'Kitchen island', 'Upholstered bar stool', 3);
  // The tables at z 1.4 and 4 stay south of the entry at (0.75, 5.25), with the parasol between
  // them at z 2.6.
  for (const z of [1.4, 4]) {
    roundTable(room.at(2, z), 'Round café table', 'Shell chair on oak legs', 3).topped(
      'Fruit bowl',
    );
  }
  room.put('Parasol', 3.4, 2.6);
  room.put('Lemon tree', 6.3, 0.75);
}

function pergola(floor: FloorPlan): void {
  const room = floor.room('pergola', {
    name: ['Pergola', 'العريشة'],
    type: 'meeting',
    x: [0, 6],
    z: [3, 7.5],
    finish: 'vkDeck',
    entry: [5.25, 2.25],
  });
  // The structure and the table beneath it are given the same position on purpose and must move
  // together.
  room.put('Pergola', 2.7, 2.2);
  longTable(room.at(2.7, 2.2), 'Oval planning table', 'Rattan lounge chair', 2);
  room.west('Hedge planter', 1.4, 3);
  room.scatter('Bay topiary', [5.4, 4]);
}

function lawn(floor: FloorPlan): void {
  const room = floor.room('lawn', {
    name: ['Lawn', 'المسطح الأخضر'],
    type: 'social',
    x: [6, 15],
    z: [0, 7.5],
    finish: 'vkGrass',
    entry: [8.25, 3.75],
  });
  room.put('Courtyard fountain', 4.5, 4);
  room.north('Hedge planter', 2.9, 4.4, 5.9);
  room.put('Garden bench', 4.4, 6.4);
  room.put('Olive tree', 1, 6.5);
  room.put('Lemon tree', 8, 6.7);
  room.put('Picnic table', 1.7, 1.3, SOUTH - 10).topped('Laptop', 'Tea tray');
  room.put('Sun lounger', 5.4, 1.2, SOUTH + 10);
  room.put('Sun lounger', 6.8, 1.2, SOUTH - 5);
  room.put('Olive tree', 8.1, 0.95);
  // These lights line the path beside the lawn, between x 15 and 18. They are placed through the
  // floor because the path belongs to no room; measured in the lawn, which is 9 m wide, x 15.3
  // would lie far outside it.
  floor.scatter('Bollard light', [15.3, 2.5], [15.3, 7.2], [17.7, 2.5], [17.7, 7.2]);
  // At x 5 and z 1.4 the rack stands just past the cut-out, which takes up the first 4 m, and
  // short of the lawn, which begins at x 6.
  floor.put('Bicycle rack', 5, 1.4, EAST);
  floor.put('Entrance mat', 16.5, 8.3);
}
