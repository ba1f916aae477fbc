/*
 * Arranges seven rooms around a lawn on a floor of 19 by 15 m. The meeting room, studio and
 * reading room run along the north, the kitchen and lounge down the east, and the reception stands
 * to the west. Between them and the lawn runs a free passage, from z 8 to 9.5 and from x 12.5 to
 * 14, which holds the entrance and which the meeting room's door opens onto. Each function fixes
 * its room's bounds on the floor and then furnishes it from the room's own low corner, so bounds
 * have to be checked against the neighbours but furniture does not.
 */
import { EAST, SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, PINE, PLASTER, SAGE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  bar,
  chatCorner,
  deskIsland,
  longTable,
  lounge,
  receptionDesk,
  roundTable,
} from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A small practice whose rooms all look onto one lawn with a fountain. */
export function courtyardStudio(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'sage-cloudscape' });
  const floor = office.floor('ground', { name: 'Ground floor', size: [19, 15] });
  meetingRoom(floor);
  studio(floor);
  readingRoom(floor);
  kitchen(floor);
  gardenLounge(floor);
  courtyard(floor);
  welcome(floor);
  office.entrance(floor.at(11.75, 8.75));
  return office;
}

function meetingRoom(floor: FloorPlan): void {
  // The studio's west wall at x = 6 also closes this room on the east, which is why none is listed
  // here. The door at 4.75 gives onto the passage; shifting the room's low z below 9.5 would
  // narrow that passage from its 1.5 m.
  const room = floor.room('meeting-room', {
    name: ['Meeting room', 'قاعة الاجتماعات'],
    type: 'meeting',
    x: [0, 6],
    z: [9.5, 15],
    finish: 'vkCarpetSage',
    walls: { north: SAGE, south: GLASS, west: OAK_SLATS },
    door: ['south', 4.75],
  });
  // The screen and the sideboard share offset 3, the middle of the 6 m wall, and the prints hang
  // clear of them on both sides.
  room.north('Video-meeting screen', 3);
  room.north('Pebbles print', 1);
  room.north('Arches print', 4.9);
  room.north('Reeded oak sideboard', 3);
  longTable(room.at(2.6, 2.7), 'Oval planning table', 'Shell chair on oak legs', 3);
  // The pendants hang 0.6 m to either side of the table's centre at x 2.6.
  room.scatter('Dome pendant', [2, 2.7], [3.2, 2.7]);
  room.put('Fiddle-leaf fig', 5.4, 4.9);
  room.put('Boston fern on a stand', 0.7, 4.7);
}

function studio(floor: FloorPlan): void {
  // Only the north and west sides get walls, so the studio stays open to the passage on the south
  // and to the reading room on the east.
  const room = floor.room('studio', {
    name: ['Studio', 'الاستوديو'],
    type: 'workspace',
    x: [6, 14],
    z: [9.5, 15],
    finish: 'vkOak',
    walls: { north: PLASTER, west: OAK_SLATS },
  });
  // The windows at 1.7 and 6.3 and the shelving between them are mirrored about 4, half the room's
  // width. The two cabinets beneath each window sit about 0.6 m to either side of it.
  room.north('Window with a view of hills', 1.7, 6.3);
  room.north('Open shelving', 4);
  room.north('Low office cabinet', 1.1, 2.35, 5.7, 6.95);
  deskIsland(room.at(3.5, 2), 'Oak desk with screen', 'Task chair', 3);
  room.put('Planted trough', 6.25, 2, WEST);
  room.put('Snake plant', 0.6, 0.6);
}

function readingRoom(floor: FloorPlan): void {
  // This room starts at z 10 rather than 9.5 because the kitchen below it runs up to 10. Changing
  // one bound without the other makes the rooms overlap or leaves a gap.
  const room = floor.room('reading-room', {
    name: ['Reading corner', 'ركن القراءة'],
    type: 'focus',
    x: [14, 19],
    z: [10, 15],
    finish: 'vkWool',
    walls: { north: PINE, east: PINE },
  });
  room.north('Library wall', 1.35);
  room.north('Arched reading nook', 3.35);
  room.put('Fiddle-leaf fig', 4.5, 4.45);
  room.east('Gallery wall', 2.8);
  room.east('Phone booth', 0.8);
  room.put('Striped flat-weave rug', 2.3, 2.1);
  // The group is turned 20 off south, so it stands at an angle to the walls; the rug beneath keeps
  // its own heading.
  chatCorner(room.at(2.4, 2.3, SOUTH + 20), 'Bouclé tub chair').topped('Mushroom lamp');
  room.put('Paper floor lantern', 4.4, 2.8);
}

function kitchen(floor: FloorPlan): void {
  const room = floor.room('kitchen', {
    name: ['Kitchen', 'المطبخ'],
    type: 'social',
    x: [14, 19],
    z: [5, 10],
    finish: 'vkPavers',
    walls: { east: PLASTER },
  });
  room.east('Kitchenette', 2.8);
  room.east('Refrigerator', 4.4);
  room.east('Oak wall clock', 0.9);
  room.east('Water cooler', 1.2);
  bar(room.at(2.2, 2.7, WEST), 'Kitchen island', 'Upholstered bar stool', 3);
  // The lamp repeats both the position and the heading of the island, because a row of three has
  // to run the same way as the worktop.
  room.put('Three cone pendants', 2.2, 2.7, WEST);
}

function gardenLounge(floor: FloorPlan): void {
  const room = floor.room('lounge', {
    name: ['Lounge', 'الاستراحة'],
    type: 'social',
    x: [14, 19],
    z: [0, 5],
    finish: 'vkOak',
    walls: { east: PLASTER },
    entry: [0.5, 2.5],
  });
  room.east('Window with curtains', 2.5);
  // One position and heading set the whole group, and each piece is named by its part in it.
  // Facing west, the group looks to the entry at x 0.5 on the same z of 2.5, with the curtained
  // window behind it.
  lounge(room.at(2.9, 2.5, WEST), {
    sofa: 'Three-seat sofa',
    chair: 'Rattan lounge chair',
    table: 'Round oak coffee table',
    rug: 'Pebble rug',
    lamp: 'Tripod floor lamp',
  });
  room.put('Elephant ear', 0.7, 0.7);
  room.put('Rubber plant', 4.5, 4.8);
}

function courtyard(floor: FloorPlan): void {
  // The entry at (5.75, 5.25) is (11.25, 5.25) on the floor, on the side towards the eastern
  // passage. The topiary at (6.5, 6.6) and the light at (6.7, 3.2) leave it open between them.
  const room = floor.room('courtyard', {
    name: ['Courtyard', 'الفناء'],
    type: 'social',
    x: [5.5, 12.5],
    z: [0, 8],
    finish: 'vkGrass',
    entry: [5.75, 5.25],
  });
  // The fountain is the centre of the layout: the bench at x 0.6 faces east along the same z, 4.4,
  // and the other stands 2.5 m to the north.
  room.put('Courtyard fountain', 3.5, 4.4);
  room.north('Hedge planter', 2.1, 3.6);
  room.put('Garden bench', 2.9, 6.9);
  room.put('Olive tree', 0.7, 7.2);
  room.put('Garden bench', 0.6, 4.4, EAST);
  room.scatter('Bay topiary', [6.5, 6.6], [0.5, 2.6]);
  roundTable(room.at(4.8, 1.5), 'Round café table', 'Shell chair on oak legs', 3).topped(
    'Tea tray',
  );
  room.south('Low trough with grasses', 1.6);
  room.put('Lemon tree', 6.4, 0.75);
  room.scatter('Bollard light', [5, 7.6], [6.7, 3.2]);
}

function welcome(floor: FloorPlan): void {
  const room = floor.room('welcome', {
    name: ['Reception', 'الاستقبال'],
    type: 'lobby',
    x: [0, 5],
    z: [0, 8],
    finish: 'vkOak',
    entry: [3.25, 3.75],
  });
  receptionDesk(room.at(2, 5.6), 'Compact reception counter', 'Low-back studio chair');
  room.north('Low cube shelf', 1.2, 2.85).topped('Three vases', 'Money plant');
  room.put('Snake plant', 0.55, 5.6);
  room.put('Coat stand', 4.2, 7.6);
  room.put('Oval wool rug', 2.3, 2);
  // The sofa faces east towards the coffee table, 1.2 m away at the same z. The rug lies beneath
  // the group, and the pouf closes it on the far side.
  room.put('Two-seat sofa', 0.9, 2, EAST);
  room.put('Round oak coffee table', 2.1, 2);
  room.put('Round pouf', 3.1, 1.5);
  room.put('Boston fern on a stand', 0.65, 0.6);
  room.put('Paper floor lantern', 0.6, 3.35);
}
