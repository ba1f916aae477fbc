/*
 * Draws an advisers' house on a floor of 21 by 15 m, with three closed rooms in a row along the
 * north, desks and a winter garden to the south, and reception and tea corner down the east. The
 * corner below x 5 and z 3 holds no room, which agrees with the cut-out. A corridor between z 9
 * and 10.5 serves all three closed rooms, whose doors face south onto it, and it turns south
 * between x 13 and 14.5. One function draws both consulting rooms, since only their id, name and x
 * differ.
 */
import { SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, PINE, PLASTER, SAGE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  chatCorner,
  deskIsland,
  longTable,
  receptionDesk,
  roundTable,
} from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';
import type { Names } from '#content/offices/plan/room-plan.ts';

/** A house for advisers: rooms for talks in private, and plants wherever there is light. */
export function greenConsulting(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'misty-mountains' });
  const floor = office.floor('ground', {
    name: 'Ground floor',
    size: [21, 15],
    cutOut: [5, 3],
    edge: 'wood',
  });
  consultingRoom(floor, 'fern-room', ['Fern Room', 'غرفة السرخس'], 0);
  // Starting at 4.5, this room spans x 4.5 to 9. It begins where the Fern Room ends and stops
  // where the partners' room begins, so the width of 4.5 inside the function ties all three
  // together.
  consultingRoom(floor, 'moss-room', ['Moss Room', 'غرفة الطحلب'], 4.5);
  partnersRoom(floor);
  reception(floor);
  advisers(floor);
  teaCorner(floor);
  winterGarden(floor);
  // The entrance lies inside the reception, at (1.75, 1.75) from its corner, so the rug and plants
  // there must leave that spot free.
  office.entrance(floor.at(16.25, 9.75));
  return office;
}

function consultingRoom(floor: FloorPlan, id: string, name: Names, x: number): void {
  // Each room in the row lists a west wall but no east one, because the next room's west wall
  // closes it: Fern by Moss at x 4.5, and Moss by the partners' room at x 9. Only `x` shifts the
  // room; the furniture is placed relative to it and needs no change. The door comes to x 3.25 for
  // the first room and 7.75 for the second.
  const room = floor.room(id, {
    name,
    type: 'meeting',
    x: [x, x + 4.5],
    z: [10.5, 15],
    finish: 'vkWool',
    walls: { north: SAGE, south: GLASS, west: OAK_SLATS },
    door: ['south', 3.25],
  });
  room.north('Wall screen', 2.25);
  room.north('Botanical print', 0.9, 3.6);
  room.north('Reeded oak sideboard', 2.25).topped('Money plant', 'Tea tray');
  room.put('Round jute rug', 2, 2.2);
  chatCorner(room.at(2, 2.6), 'Walnut-frame armchair').topped('Succulent bowl');
  room.put('Peace lily', 0.55, 0.55);
  room.put('Rubber plant', 4, 4);
  room.put('Tripod floor lamp', 0.5, 3.9);
  room.put('Hanging pothos', 3.9, 2.6);
}

function partnersRoom(floor: FloorPlan): void {
  // As the last in the row, this room has to bring its own east wall, at x = 14.5. The reception
  // beyond lists no west wall and relies on this one for the upper part of that edge.
  const room = floor.room('partners-room', {
    name: ['Partners’ room', 'غرفة الشركاء'],
    type: 'meeting',
    x: [9, 14.5],
    z: [10.5, 15],
    finish: 'vkCarpetSage',
    walls: { north: PLASTER, east: GLASS, south: GLASS, west: OAK_SLATS },
    door: ['south', 4.25],
  });
  room.north('Video-meeting screen', 2.75);
  room.north('Botanical print', 0.9, 4.6);
  // The pendant below repeats this position, so that it hangs over the middle of the table.
  longTable(room.at(2.75, 2.2), 'Meeting table for six', 'Swivel meeting chair', 2);
  room.put('Linear oak pendant', 2.75, 2.2);
  room.put('Dragon tree', 4.9, 3.9);
  room.put('ZZ plant', 0.55, 0.55);
}

function reception(floor: FloorPlan): void {
  const room = floor.room('reception', {
    name: ['Reception', 'الاستقبال'],
    type: 'lobby',
    x: [14.5, 21],
    z: [8, 15],
    finish: 'vkOak',
    walls: { north: PINE, east: PINE },
    entry: [2.25, 2.25],
  });
  room.north('Logo wall', 3.25);
  // Everything on this side is arranged about 3.25, half the room's width: living walls 2.2 m to
  // either side of the logo, troughs beneath them at the same offsets, and further in the counter
  // on the centre line with a pendant 0.75 m to each side.
  room.north('Living wall', 1.05, 5.45);
  receptionDesk(room.at(3.25, 4.7), 'Reception counter with low end', 'Task chair');
  room.scatter('Woven rattan pendant', [2.5, 4.7], [4, 4.7]);
  room.north('Planted trough', 1.05, 5.45);
  room.east('Window with a view of hills', 2);
  room.east('World clocks', 4.9);
  room.put('Bird of paradise', 5.7, 4.6);
  room.put('Bordered rug', 4.8, 2, WEST);
  // Sofa, rug and coffee table share z 2, and the sofa has its back to the window at the same
  // offset.
  room.put('Oak-frame sofa', 5.6, 2, WEST);
  room.put('Round oak coffee table', 4.4, 2);
  room.put('Peace lily', 5.9, 0.6);
  room.put('Fiddle-leaf fig', 0.5, 4.9);
  room.put('Round jute rug', 1.7, 1.9);
}

function advisers(floor: FloorPlan): void {
  const room = floor.room('advisers', {
    name: ['Advisers', 'المستشارون'],
    type: 'workspace',
    x: [0, 13],
    z: [3, 9],
    finish: 'vkCarpetSage',
    entry: [6.25, 4.75],
  });
  // Each island is flanked by plants 1.95 m to either side. For x 3.2 they stand at 1.25 and 5.15,
  // for 9.4 at 7.45 and 11.35. The space left between 5.15 and 7.45 takes the fig and the entry at
  // x 6.25, so pushing the islands closer together would close it.
  for (const x of [3.2, 9.4]) {
    deskIsland(room.at(x, 2.5), 'Height-adjustable desk with screen', 'Task chair', 2);
    room.put('Planted trough', x + 1.95, 2.5, WEST);
    room.put('Reeded oak planter', x - 1.95, 2.5, WEST);
  }
  room.north('Cabinet with planter', 2.2, 4.15, 9.4);
  room.north('Office printer', 11);
  room.put('Weeping fig', 6.4, 2.5);
  room.scatter('Snake plant', [0.55, 0.55], [0.55, 5.4]);
}

function teaCorner(floor: FloorPlan): void {
  // The entry at z 4.25 lies between the two table groups, at z 5.5 and z 2. Moving either group
  // towards the other narrows the way in from the corridor.
  const room = floor.room('tea-corner', {
    name: ['Tea corner', 'ركن الشاي'],
    type: 'social',
    x: [14.5, 21],
    z: [0, 8],
    finish: 'vkWool',
    walls: { east: PLASTER },
    entry: [0.75, 4.25],
  });
  room.east('Kitchen with wall cabinets', 6.2);
  // The living wall and the plant box share offset 3.6, one hung above the other, between the
  // kitchen at 6.2 and the window at 1.35.
  room.east('Living wall', 3.6);
  room.east('Window with a view of hills', 1.35);
  room.east('Raised plant box', 3.6);
  // Turned by 45, so that the four chairs stand diagonally to the walls.
  roundTable(room.at(2.8, 5.5, SOUTH + 45), 'Round meeting table', 'Swivel meeting chair', 4);
  room.put('Diamond lattice rug', 3.2, 2);
  longTable(room.at(3.2, 2), 'Long communal table', 'Spindle-back oak chair', 3).topped(
    'Tea tray',
    'White orchid',
    'Fruit bowl',
  );
  room.put('Elephant ear', 5.8, 0.7);
  room.north('Reeded oak planter', 2.4, 3.7);
  room.put('Boston fern on a stand', 0.6, 3.7);
}

function winterGarden(floor: FloorPlan): void {
  // The room is only 3 m deep, so its pieces are strung out along x. The entry at (8.25, 2.25) is
  // (13.25, 2.25) on the floor, below the corridor's southern arm; the lemon tree is kept to the
  // south at z 0.75 to leave it clear.
  const room = floor.room('winter-garden', {
    name: ['Winter garden', 'الحديقة الشتوية'],
    type: 'focus',
    x: [5, 14.5],
    z: [0, 3],
    finish: 'vkDeck',
    entry: [8.25, 2.25],
  });
  room.put('Kentia palm', 1.2, 1.2);
  chatCorner(room.at(3.3, 1.7), 'Rattan lounge chair').topped('Tea tray');
  room.put('Boston fern on a stand', 5.3, 2.2);
  room.put('Terrace sofa', 6.9, 1.9);
  room.put('Lemon tree', 8.8, 0.75);
}
