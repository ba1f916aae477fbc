/*
 * Lays out four generous rooms on a floor of 18 by 13 m: boardroom and chief executive along the
 * north, anteroom and lounge to the south. The corner below x 5 and z 6.5 is left without a room,
 * as the cut-out requires. A free band between z 5 and 7 links the two rows, and both northern
 * doors open onto it. Each room is bounded on the floor and furnished from its own low corner,
 * mostly in symmetrical groups whose parts repeat one centre value, so a group has to be moved as
 * a whole.
 */
import { EAST, NORTH, WEST } from '#content/offices/plan/compass.ts';
import { GLASS, OAK_SLATS, PINE, PLASTER, SLATE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  chatCorner,
  longTable,
  lounge,
  receptionDesk,
  workplace,
} from '#content/offices/plan/groups.ts';
import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** Few people and much room: walnut, leather and brass. */
export function executive(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkStone', backdrop: 'copper-charcoal' });
  const floor = office.floor('ground', {
    name: 'Executive floor',
    size: [18, 13],
    cutOut: [5, 6.5],
  });
  boardroom(floor);
  chiefsOffice(floor);
  anteroom(floor);
  clubLounge(floor);
  // The x of 11.25 puts the entrance in line with the chief executive's door, which is 9.5 + 1.75
  // = 11.25 on the floor.
  office.entrance(floor.at(11.25, 5.75));
  return office;
}

function boardroom(floor: FloorPlan): void {
  // The east side has no wall of its own because the chief executive's west wall stands on the
  // same edge, x = 9.5. The door at 8.25 is near that end, where the table and its end chair leave
  // room to walk in.
  const room = floor.room('boardroom', {
    name: ['Boardroom', 'قاعة مجلس الإدارة'],
    type: 'meeting',
    x: [0, 9.5],
    z: [7, 13],
    finish: 'vkCarpetGrey',
    walls: { north: SLATE, south: GLASS, west: OAK_SLATS },
    door: ['south', 8.25],
  });
  room.north('Video-meeting screen', 4.75);
  room.north('City window with blinds', 1.7, 7.8);
  room.north('Cane-front credenza', 4.75);
  longTable(room.at(4.4, 2.9), 'Boardroom table', 'Executive leather chair', 5).topped(
    'Laptop',
    'White orchid',
    'Conference speaker',
    'Laptop',
  );
  // The end chairs stand 2.45 m to either side of the table's centre at x 4.4 and face inwards,
  // one of them turned by 10. The chandeliers hang 1 m to either side of the same point, so all
  // four depend on the table's position.
  room.put('Executive leather chair', 1.95, 2.9, EAST);
  room.put('Executive leather chair', 6.85, 2.9, WEST - 10);
  room.scatter('Halo chandelier', [3.4, 2.9], [5.4, 2.9]);
  room.east('Coffee cart', 3.6);
  room.scatter('Bay topiary', [0.6, 5.3], [8.9, 5.3], [0.6, 0.6]);
}

function chiefsOffice(floor: FloorPlan): void {
  const room = floor.room('chief-executive', {
    name: ['Chief executive', 'الرئيس التنفيذي'],
    type: 'executive',
    x: [9.5, 18],
    z: [7, 13],
    finish: 'vkOak',
    walls: { north: PINE, east: PINE, south: GLASS, west: OAK_SLATS },
    door: ['south', 1.75],
  });
  // The bookcases are mirrored about 4.25, the middle of the 8.5 m wall, at distances of 2.15 and
  // 3.4 m. That leaves the centre for the panorama and the credenza below it.
  room.north('Walnut bookcase', 0.85, 2.1, 6.4, 7.65);
  room.north('Dunes panorama', 4.25);
  room.north('Cane-front credenza', 4.25).topped('Ceramic table lamp', 'Books and ring sculpture');
  room.put('Medallion carpet', 4, 3.3).scaled(1.15);
  workplace(room.at(4, 3.7, NORTH), 'Executive walnut desk', 'Executive leather chair');
  // The visitors' chairs stand 0.6 m to either side of the desk's x of 4 and 1.2 m south of it.
  // Opposite turns of 14 keep the pair symmetrical, so a change to one needs its mirror image in
  // the other.
  room.put('Walnut-frame armchair', 3.4, 2.5, NORTH + 14);
  room.put('Walnut-frame armchair', 4.6, 2.5, NORTH - 14);
  room.east('City window with blinds', 2.8);
  // Sofa, table and window share z 2.8, with the sofa's back to the window and the table about a
  // metre in front.
  room.put('Slim-arm sofa for two', 7.75, 2.8, WEST);
  room.put('Coffee table with shelf', 6.7, 2.8, WEST).topped('Arabic coffee set');
  room.put('Pleated floor lamp', 7.9, 4.2);
  room.put('Fiddle-leaf fig', 7.9, 0.6);
  room.put('Sculpture on a plinth', 0.6, 3.8, EAST);
}

function anteroom(floor: FloorPlan): void {
  // The entry at (0.75, 4.25) is (13.25, 4.25) on the floor, reached from the free space west of x
  // 12.5. The counter faces west so that it looks towards whoever comes in.
  const room = floor.room('anteroom', {
    name: ['Executive office', 'المكتب التنفيذي'],
    type: 'lobby',
    x: [12.5, 18],
    z: [0, 7],
    finish: 'vkMarble',
    walls: { east: PLASTER },
    entry: [0.75, 4.25],
  });
  room.east('Stone feature wall', 4.9);
  room.east('World clocks', 2.9);
  room.east('Cane-front credenza', 1.3).topped('White orchid', 'Ceramic table lamp');
  room.east('Round mirror', 1.3);
  receptionDesk(room.at(3.1, 4.8, WEST), 'Crescent reception counter', 'Executive leather chair');
  room.put('Dragon tree', 4.9, 2.9);
  room.put('Bordered rug', 2.4, 1.5);
  chatCorner(room.at(2.4, 1.8), 'Bouclé tub chair').topped('Succulent bowl');
  room.put('Snake plant', 0.55, 0.55);
}

function clubLounge(floor: FloorPlan): void {
  const room = floor.room('club-lounge', {
    name: ['Club lounge', 'صالة كبار الضيوف'],
    type: 'social',
    x: [5, 11.5],
    z: [0, 5],
    finish: 'vkOak',
    entry: [5.75, 2.25],
  });
  // The call returns something that can be topped, as the table groups do, so the small pieces
  // need no positions of their own. The group and the console table behind it share x 3.2.
  lounge(room.at(3.2, 2.3), {
    sofa: 'Channelled four-seat sofa',
    chair: 'Leather club chair',
    table: 'Coffee table with shelf',
    rug: 'Diamond lattice rug',
    lamp: 'Globe floor lamp',
  }).topped('Books and ring sculpture', 'Tea tray');
  room.north('Console table', 3.2).topped('Three vases', 'White orchid');
  room.put('Bird of paradise', 0.8, 4.3);
  room.put('Peace lily', 0.55, 0.55);
}
