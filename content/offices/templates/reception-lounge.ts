/*
 * Builds a small L-shaped reception floor. As each area function adds to the same `FloorPlan`, the
 * order of the calls decides nothing about position: that comes from the fixed `x` and `z` ranges.
 * The guest room is the only area closed off by a door; the others have at least one side without
 * a wall and are entered there from the open floor in the middle, where the entrance lies.
 */
import { EAST, NORTH, SOUTH } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, PINE, PLASTER, SAGE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import { lounge, receptionDesk, roundTable } from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A front of house for guests: a welcome, a comfortable wait and one room to talk in. */
export function receptionLounge(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'midnight-kari' });
  // The cut-out removes a 4.5 by 4.5 corner, the one at the origin: the other three corners are
  // taken by rooms. The showcase therefore starts at x 4.5, and nothing may be placed where both x
  // and z are below 4.5.
  const floor = office.floor('ground', {
    name: 'Front of house',
    size: [16, 11],
    cutOut: [4.5, 4.5],
  });
  guestRoom(floor);
  frontDesk(floor);
  waitingLounge(floor);
  refreshments(floor);
  showcase(floor);
  office.entrance(floor.at(9.25, 5.25));
  return office;
}

function guestRoom(floor: FloorPlan): void {
  const room = floor.room('guest-room', {
    name: ['Guest room', 'غرفة الضيوف'],
    type: 'meeting',
    x: [0, 5],
    z: [6.5, 11],
    finish: 'vkCarpetSage',
    walls: { north: PLASTER, south: GLASS, west: OAK_SLATS },
    door: ['south', 3.75],
  });
  room.north('Video-meeting screen', 2.5);
  room.north('Arches print', 0.8, 4.2);
  roundTable(room.at(2.1, 2.5), 'Round meeting table', 'Swivel meeting chair', 4);
  room.put('Paper globe pendant', 2.1, 2.5);
  room.put('Fiddle-leaf fig', 4.45, 3.9);
  room.put('Snake plant', 0.6, 0.6);
  // Floor coordinates, outside the guest room: z 4.9 is just past the cut-out's edge at 4.5, so
  // the bench backs onto that edge and faces the glass wall at z 6.5.
  floor.put('Upholstered bench', 1.9, 4.9, NORTH);
  floor.put('Peace lily', 0.55, 5.05);
}

function frontDesk(floor: FloorPlan): void {
  const room = floor.room('front-desk', {
    name: ['Front desk', 'مكتب الاستقبال'],
    type: 'lobby',
    x: [5, 11],
    z: [6.5, 11],
    finish: 'vkTerrazzo',
    walls: { north: SAGE, west: OAK_SLATS },
  });
  room.north('Logo wall', 3);
  room.north('World clocks', 0.95);
  room.north('Round mirror', 5.1);
  room.north('Console table', 5.1).topped('White orchid', 'Ceramic table lamp');
  room.north('Low office cabinet', 0.95).topped('Three vases');
  receptionDesk(room.at(3, 2.3), 'Reeded reception counter', 'Low-back studio chair');
  room.scatter('Dome pendant', [2.2, 2.3], [3.8, 2.3]);
  room.put('Bird of paradise', 0.85, 2.6);
  room.put('Check-in kiosk', 1, 1.1, SOUTH - 20);
  // A z of 0 centres the rug on the room's open south edge, at floor z 6.5, so half of its depth
  // reaches out towards the entrance.
  room.put('Bordered rug', 3.4, 0);
}

function waitingLounge(floor: FloorPlan): void {
  const room = floor.room('waiting-lounge', {
    name: ['Waiting lounge', 'صالة الانتظار'],
    type: 'social',
    x: [11, 16],
    z: [5, 11],
    finish: 'vkOak',
    walls: { north: PLASTER, east: PLASTER },
  });
  room.north('Window with curtains', 2.3);
  room.east('Welcome screen', 3.4).titled('Welcome', 'أهلًا وسهلًا');
  room.east('Reeded oak sideboard', 3.4);
  // The lights hang 1.7 to either side of the screen and sideboard at 3.4: 3.4 - 1.7 = 1.7 and 3.4
  // + 1.7 = 5.1. Shift all four together.
  room.east('Globe wall light', 1.7, 5.1);
  lounge(room.at(2.1, 3.6), {
    sofa: 'Curved lobby sofa',
    chair: 'Swivel barrel chair',
    table: 'Round oak coffee table',
    rug: 'Oval wool rug',
    lamp: 'Tripod floor lamp',
  });
  room.put('Round pouf', 2.1, 2.2);
  room.put('Dragon tree', 4.45, 5.45);
  room.put('Elephant ear', 4.3, 0.8);
}

function refreshments(floor: FloorPlan): void {
  const room = floor.room('refreshments', {
    name: ['Refreshments', 'ركن الضيافة'],
    type: 'social',
    x: [11, 16],
    z: [0, 5],
    finish: 'vkCarpetSage',
    walls: { east: PINE },
    entry: [0.75, 4.25],
  });
  room.east('Counter unit', 3.7).topped('Espresso machine', 'Arabic coffee set', 'Cake stand');
  room.east('Wall shelves', 3.7);
  room.east('Water cooler', 2.5);
  room.east('Living wall', 1.2);
  room.east('Storage bench with cushion', 1.2);
  for (const [x, z] of [
    [2.2, 3.4],
    [1.7, 1.1],
  ] as const) {
    roundTable(room.at(x, z), 'Round café table', 'Shell chair on oak legs', 2).topped(
      'Succulent bowl',
    );
  }
}

function showcase(floor: FloorPlan): void {
  const room = floor.room('showcase', {
    name: ['Showcase', 'ركن العرض'],
    type: 'showroom',
    x: [4.5, 9],
    z: [0, 4.5],
    finish: 'vkOak',
    entry: [3.75, 2.25],
  });
  room.put('Round planter with seat', 2, 1.6);
  room.put('Digital sign', 0.9, 4).titled('Our story', 'قصتنا');
  room.put('Sculpture on a plinth', 2.2, 4);
  floor.put('Corridor runner', 10, 2.3, EAST);
  // Stands on the line z 5 that the refreshments and the waiting lounge share. Neither room has a
  // wall there, so the trough is what divides them.
  floor.put('Planted trough', 13, 5);
  room.put('Snake plant', 4, 0.55);
}
