/*
 * Builds a one-floor conference office from plain coordinates. `meetingHub` takes a single
 * `FloorPlan` from a new `OfficePlan` and hands it to one function per area. Those functions
 * return nothing: they add their room and furniture to the shared plan, so the returned `office`
 * holds the result. A room's `x` and `z` ranges are measured on the floor, but positions given
 * through `room` count from that room's own low corner. North is the high end of `z`. Rooms meet
 * at their edges without overlapping, and the strip between the northern and southern ones is the
 * corridor.
 */
import { SOUTH } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, PINE, PLASTER, SAND, SLATE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { audience, longTable, lounge, roundTable } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** No desks: a room for every size of meeting, around a foyer for the breaks. */
export function meetingHub(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'coastal-lagoon' });
  const floor = office.floor('ground', { name: 'Conference floor', size: [22, 15] });
  conferenceRoom(floor);
  roundRoom(floor);
  auditorium(floor);
  workshopRoom(floor);
  foyer(floor);
  buffet(floor);
  // This spot is in the corridor, between the foyer's edge at z 6 and the auditorium's wall at z
  // 8. Keep it clear: the reachability check in office-faults.ts reaches no floor from a starting
  // point that is not free.
  office.entrance(floor.at(14.75, 6.75));
  return office;
}

function conferenceRoom(floor: FloorPlan): void {
  // The room names no east wall because the round room declares that partition, at x 8, as its own
  // west wall. The auditorium does the same at x 13.
  const room = floor.room('conference-room', {
    name: ['Harbour Room', 'قاعة المرفأ'],
    type: 'meeting',
    x: [0, 8],
    z: [9.5, 15],
    finish: 'vkCarpetGrey',
    walls: { north: SLATE, south: GLASS, west: OAK_SLATS },
    door: ['south', 6.75],
  });
  room.north('Video-meeting screen', 4);
  // Each offset hangs one more piece. On this wall of 8, both 1.35 and 6.65 leave 1.35 to the
  // nearer end, so a window wider than 2.7 would overhang.
  room.north('Window with a view of hills', 1.35, 6.65);
  longTable(room.at(3.7, 2.9), 'Boardroom table', 'Swivel meeting chair', 5).topped(
    'Laptop',
    'Conference speaker',
    'Laptop',
  );
  // The lamps hang 0.9 to either side of the table's centre at x 3.7, so they have to move with
  // it.
  room.scatter('Linear oak pendant', [2.8, 2.9], [4.6, 2.9]);
  room.put('Dragon tree', 7.4, 4.7);
  room.put('Snake plant', 0.6, 4.7);
}

function roundRoom(floor: FloorPlan): void {
  const room = floor.room('round-room', {
    name: ['Pearl Room', 'قاعة اللؤلؤ'],
    type: 'meeting',
    x: [8, 13],
    z: [9.5, 15],
    finish: 'vkCarpetSage',
    walls: { north: PLASTER, south: GLASS, west: OAK_SLATS },
    door: ['south', 3.75],
  });
  room.north('Video-meeting screen', 2.5);
  room.north('Reeded oak sideboard', 2.5);
  room.north('Arches print', 0.8, 4.2);
  roundTable(room.at(2.3, 2.8), 'Round meeting table', 'Shell chair on oak legs', 5);
  room.put('Paper globe pendant', 2.3, 2.8);
  room.put('Fiddle-leaf fig', 4.45, 4.8);
  room.put('Boston fern on a stand', 0.7, 0.7);
}

function auditorium(floor: FloorPlan): void {
  const room = floor.room('auditorium', {
    name: ['Auditorium', 'قاعة المحاضرات'],
    type: 'training',
    x: [13, 22],
    z: [8, 15],
    finish: 'vkOak',
    walls: { north: PINE, east: PLASTER, south: GLASS, west: OAK_SLATS },
    door: ['south', 1.25],
    showsName: false,
  });
  room.north('Projection screen', 4.75).titled('Welcome', 'أهلًا وسهلًا');
  room.north('Slatted feature wall', 1.4, 7.7);
  room.north('Low stage', 4.45);
  room.put('Lectern', 2.2, 5.3, SOUTH - 20);
  room.east('Ribbed acoustic panel', 1.3, 3.3, 5.3);
  room.east('Globe wall light', 2.3, 4.3);
  audience(room.at(4.9, 4), 'Training chair with tablet', 6, 3);
  room.put('Bird of paradise', 8.1, 5.9);
}

function workshopRoom(floor: FloorPlan): void {
  const room = floor.room('workshop', {
    name: ['Workshop', 'ورشة العمل'],
    type: 'training',
    x: [0, 7],
    z: [0, 8],
    finish: 'vkCarpetSage',
    entry: [6.25, 3.75],
  });
  room.north('Mobile whiteboard', 1.4);
  room.north('Screen on a mobile stand', 3.3);
  room.put('Flip chart', 5, 7.3, SOUTH + 20);
  for (const z of [2.3, 5.3]) {
    longTable(room.at(3.2, z), 'Oval planning table', 'Shell chair on oak legs', 3);
  }
  room.west('Reeded oak planter', 2.3, 5.3);
  room.put('Supply trolley', 6.2, 7.5);
  room.put('Snake plant', 6.4, 0.55);
}

function foyer(floor: FloorPlan): void {
  const room = floor.room('foyer', {
    name: ['Foyer', 'الردهة'],
    type: 'lobby',
    x: [8, 15],
    z: [0, 6],
    finish: 'vkOak',
    entry: [6.25, 3.25],
  });
  lounge(room.at(3, 2.4), {
    sofa: 'Curved lobby sofa',
    chair: 'Swivel barrel chair',
    table: 'Round oak coffee table',
    rug: 'Bordered rug',
    lamp: 'Paper floor lantern',
  });
  room.put('Planted trough', 3, 4.7);
  room.put('Elephant ear', 0.7, 5.3);
  room.put('Host stand', 6, 5.3, SOUTH + 30);
  room.put('Peace lily', 6.4, 0.6);
  room.put('Coat stand', 0.5, 3.9);
  room.put('Olive tree', 0.9, 0.9);
  // Placed through `floor`, so these are floor coordinates: z 8.75 is halfway between the
  // workshop's edge at 8 and the conference room's wall at 9.5.
  floor.put('Corridor runner', 3.5, 8.75);
  floor.put('Corridor runner', 10.5, 7.5);
  // Stands 0.4 in front of the round room's south wall. That room's door is at 8 + 3.75 = 11.75,
  // which leaves 1.75 between the two centres.
  floor.put('Digital sign', 10, 9.1).titled('Today', 'برنامج اليوم');
}

function buffet(floor: FloorPlan): void {
  const room = floor.room('buffet', {
    name: ['Coffee break', 'استراحة القهوة'],
    type: 'social',
    x: [15.5, 22],
    z: [0, 8],
    finish: 'vkWool',
    walls: { east: SAND },
    entry: [0.75, 6.25],
  });
  room.east('Counter unit', 6.7).topped('Espresso machine', 'Coffee grinder', 'Tea tray');
  room.east('Counter unit', 4.85).topped('Pastry display', 'Fruit bowl');
  room.east('Wall shelves', 6.7);
  room.east('Menu board', 4.85);
  room.east('Meeting pod for four', 2.4);
  room.put('Dragon tree', 5.9, 0.6);
  room.north('Planted trough', 1.6, 3.2);
  room.put('Pebble rug', 2.3, 3.5).scaled(1.4);
  for (const [x, z] of [
    [3.2, 5.8],
    [1.5, 3.6],
    [2.4, 1.2],
  ] as const) {
    roundTable(room.at(x, z), 'Round standing table', 'Upholstered bar stool', 3).topped(
      'Succulent bowl',
    );
  }
}
