//  19 +-----------+----------+---------+
//     | Boardroom | Director | Library |
//  13 +-----------+----------+--- Lifts
//      Roof terrace    Quiet  +--------+
//   0  Roof garden     desks  | Majlis |
import { EAST, NORTH, SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { CLAY, GLASS, OAK_SLATS, PINE, PLASTER, SAND } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  bar,
  chatCorner,
  deskIsland,
  longTable,
  roundTable,
  workplace,
} from '#content/offices/plan/groups.ts';

/**
 * The lift hall is deeper on this storey: its coffee nook takes another 1.5, so it starts at z 7.5
 * instead of 9. The majlis ends at exactly that line, and the two numbers have to change together.
 */
export function secondFloor(floor: FloorPlan): void {
  boardroom(floor);
  directorsOffice(floor);
  library(floor);
  quietDesks(floor);
  majlis(floor);
  terrace(floor);
  roofGarden(floor);
  passages(floor);
}

function boardroom(floor: FloorPlan): void {
  const room = floor.room('boardroom', {
    name: ['Boardroom', 'قاعة مجلس الإدارة'],
    type: 'meeting',
    x: [0, 9],
    z: [13, 19],
    finish: 'vkCarpetGrey',
    walls: { north: PINE, south: GLASS, west: OAK_SLATS },
    door: ['south', 7.75],
  });
  room.north('Video-meeting screen', 4.5);
  room.north('Window with a view of hills', 1.5, 7.5);
  room.north('Cane-front credenza', 4.5);
  longTable(room.at(4.3, 2.9), 'Boardroom table', 'Executive leather chair', 5).topped(
    'Laptop',
    'Conference speaker',
    'White orchid',
    'Laptop',
  );
  // This chair and the next take the heads of the table, both 2.45 from its middle at x 4.3.
  // Lengthening the table means moving them outwards by hand.
  room.put('Executive leather chair', 1.85, 2.9, EAST);
  room.put('Executive leather chair', 6.75, 2.9, WEST + 14);
  // Hung 1 to either side of the table's middle, on its line z 2.9.
  room.scatter('Halo chandelier', [3.3, 2.9], [5.3, 2.9]);
  room.east('Coffee cart', 3.4);
  room.scatter('Fiddle-leaf fig', [0.55, 5.2], [8.45, 5.2]);
  room.put('Boston fern on a stand', 0.7, 0.7);
  room.west('Reeded oak planter', 2.9);
}

function directorsOffice(floor: FloorPlan): void {
  const room = floor.room('directors-office', {
    name: ['Director’s office', 'مكتب المدير'],
    type: 'executive',
    x: [9, 16],
    z: [13, 19],
    finish: 'vkOak',
    walls: { north: PLASTER, east: GLASS, south: GLASS, west: OAK_SLATS },
    door: ['south', 5.75],
  });
  room.north('Walnut bookcase', 0.85, 2.1, 6.15);
  room.north('Dunes panorama', 4.1);
  room.north('Cane-front credenza', 4.1).topped('Ceramic table lamp', 'Books and ring sculpture');
  room.put('Bordered rug', 4.1, 3.6);
  workplace(room.at(4.1, 3.7, NORTH), 'Fluted executive desk', 'Executive leather chair');
  // The visitors' chairs stand 0.5 to either side of the desk's centre line at x 4.1, facing it.
  // They are turned by unequal amounts, 14 and 10, so that they do not look lined up.
  room.put('Cantilever cane chair', 3.6, 2.75, NORTH + 14);
  room.put('Cantilever cane chair', 4.6, 2.75, NORTH - 10);
  room.put('Round jute rug', 1.45, 1.9);
  chatCorner(room.at(1, 1.9, EAST), 'Walnut-frame armchair').topped('Tea tray');
  room.put('Tripod floor lamp', 0.5, 3.7);
  room.put('Dragon tree', 6.4, 4.4);
  room.put('Snake plant', 3, 0.55);
}

function library(floor: FloorPlan): void {
  const room = floor.room('library', {
    name: ['Library', 'المكتبة'],
    type: 'focus',
    x: [16, 26],
    z: [14.5, 19],
    finish: 'vkCarpetSage',
    walls: { north: CLAY, east: PLASTER },
    entry: [5.25, 0.75],
  });
  room.north('Library wall', 1.4, 3.7, 7.75);
  // Fits between the shelves at 3.7 and 7.75, whose midpoint is 5.725. Moving those shelves would
  // run them into the nook or open a gap.
  room.north('Arched reading nook', 5.72);
  room.east('Window with curtains', 2.1);
  room.put('Fiddle-leaf fig', 9.4, 3.95);
  longTable(room.at(2.7, 1.7), 'Long communal table', 'Spindle-back oak chair', 3).topped(
    'Desk lamp',
    'Books and ring sculpture',
    'Laptop',
  );
  room.scatter('Paper globe pendant', [2, 1.7], [3.4, 1.7]);
  room.put('Oval wool rug', 7.9, 1.9);
  chatCorner(room.at(7.8, 2.4), 'High-back reading chair').topped('Mushroom lamp');
  room.put('Round pouf', 7.3, 1.2);
  room.put('Elephant ear', 9.3, 0.65);
}

function quietDesks(floor: FloorPlan): void {
  const room = floor.room('quiet-desks', {
    name: ['Quiet desks', 'مكاتب التركيز'],
    type: 'focus',
    x: [15, 22],
    z: [8.5, 12],
    finish: 'vkOak',
    entry: [6.5, 1.75],
  });
  // The planters at 5.55 and 1.1 close off the two ends of this row on the same line, about 2.2
  // from its centre.
  deskIsland(room.at(3.3, 1.75), 'Focus carrel', 'Task chair', 3);
  room.put('Planted trough', 5.55, 1.75, WEST);
  room.put('Reeded oak planter', 1.1, 1.75, WEST);
}

/**
 * Seating lines three sides, with sofas on the east and small seats on the north and south, and
 * leaves the west side open for the entry at (0.75, 3.75), halfway along the 7.5 depth.
 */
function majlis(floor: FloorPlan): void {
  const room = floor.room('majlis', {
    name: ['Majlis', 'المجلس'],
    type: 'social',
    x: [19.5, 26],
    z: [0, 7.5],
    finish: 'vkOak',
    walls: { east: SAND },
    entry: [0.75, 3.75],
  });
  room.east('Arched lattice window', 1.3, 6.2);
  room.east('Sadu wall hanging', 3.1, 4.4);
  room.put('Majlis sofa with Sadu weave', 5.8, 2.5, WEST);
  room.put('Majlis sofa with Sadu weave', 5.8, 5, WEST);
  room.north('Majlis seat for two', 2.6, 4.3);
  room.south('Majlis seat for two', 1.9, 3.6);
  // One carpet and tray table for each sofa on the east side; the tables at x 4.2 stand between
  // the sofas at 5.8 and the poufs near 2.5.
  for (const z of [2.6, 4.9]) {
    room.put('Medallion carpet', 3.5, z);
    room.put('Brass tray table', 4.2, z).topped('Arabic coffee set');
  }
  room.scatter('Gored pouf', [2.4, 2.9], [2.6, 4.7]);
  room.scatter('Brass lantern', [5.8, 0.7], [5.8, 6.8], [0.7, 0.5]);
  room.north('Mashrabiya screen', 0.9);
}

/**
 * Shares the line z 4 with the roof garden, and neither room declares a wall there. The sofa,
 * table, chairs and lanterns are grouped around x 2.7 under the pergola, so that number recurs and
 * has to be changed throughout.
 */
function terrace(floor: FloorPlan): void {
  const room = floor.room('terrace', {
    name: ['Roof terrace', 'شرفة السطح'],
    type: 'social',
    x: [0, 14],
    z: [4, 11.5],
    finish: 'vkDeck',
    entry: [13, 3.75],
  });
  room.north('Trellis planter', 1.2, 2.6, 4, 9.6, 11, 12.4);
  room.put('Pergola', 2.7, 4.6);
  room.put('Striped flat-weave rug', 2.7, 4.4);
  room.put('Terrace sofa', 2.7, 5.6);
  room.put('Round oak coffee table', 2.7, 4.4);
  room.put('Rattan lounge chair', 1.75, 3.9, EAST - 20);
  room.put('Rattan lounge chair', 3.7, 3.9, WEST + 20);
  room.scatter('Brass lantern', [1.3, 5.3], [4.1, 5.3]);
  bar(room.at(10.9, 5.3), 'Kitchen island', 'Upholstered bar stool', 3);
  // Marking the list as const keeps the entries as pairs of numbers, so x and z can be unpacked
  // without being treated as items of an array of unknown length.
  for (const [x, z] of [
    [6.6, 4.6],
    [6.2, 1.5],
    [10.4, 1.7],
  ] as const) {
    roundTable(room.at(x, z), 'Round café table', 'Shell chair on oak legs', 3).topped('Tea tray');
  }
  room.put('Parasol', 8.3, 2.6);
  room.put('Sun lounger', 1.6, 1, SOUTH + 8);
  room.put('Sun lounger', 3.1, 1, SOUTH - 6);
  // Halfway between the two loungers: (1.6 + 3.1) / 2 = 2.35.
  room.put('Pedestal side table', 2.35, 1.5);
  room.west('Hedge planter', 1.1, 2.6, 4.1, 5.6);
  room.scatter('Lemon tree', [5.3, 6.8], [13.3, 0.8]);
}

function roofGarden(floor: FloorPlan): void {
  const room = floor.room('roof-garden', {
    name: ['Roof garden', 'حديقة السطح'],
    type: 'social',
    x: [0, 18],
    z: [0, 4],
    finish: 'vkGrass',
    entry: [15, 3.25],
  });
  // The troughs leave a gap between 5.6 and 10.8, centred on 8.2. The picnic table and the first
  // two bollard lights are laid out around that same x.
  room.south('Low trough with grasses', 3.4, 5.6, 10.8, 13);
  room.put('Olive tree', 1, 1);
  room.put('Olive tree', 17, 1);
  room.put('Garden bench', 2.9, 2.4, SOUTH);
  room.put('Picnic table', 8.2, 1.8, SOUTH + 8).topped('Fruit bowl', 'Tea tray');
  room.put('Beanbag', 11.6, 2.3, SOUTH - 20);
  room.put('Beanbag', 13.2, 2.4, SOUTH + 35);
  room.put('Garden bench', 15.2, 0.7, NORTH);
  room.scatter('Bay topiary', [0.6, 3.3], [4.5, 2.6]);
  room.scatter('Bollard light', [6.2, 3.6], [10.2, 3.6], [17.6, 3.6]);
}

/**
 * Floor coordinates chosen to sit mid-passage: z 12.25 is halfway between the terrace's 11.5 and
 * the boardroom's 13, and z 13.25 halfway between the quiet desks' 12 and the library's 14.5. The
 * runner at (18.75, 3.75) links the garden's edge to the majlis entry at the same z.
 */
function passages(floor: FloorPlan): void {
  for (const x of [3.5, 10]) floor.put('Corridor runner', x, 12.25);
  floor.put('Sadu runner', 19.5, 13.25);
  floor.put('Sadu runner', 18.75, 3.75, EAST);
  floor.put('Round jute rug', 16.6, 6.2);
  chatCorner(floor.at(16.6, 6.4), 'Bouclé tub chair').topped('Succulent bowl');
  floor.put('Bird of paradise', 16.6, 7.5);
  floor.put('Snake plant', 0.55, 12.25);
  floor.put('Sculpture on a plinth', 22.5, 8.2, SOUTH + 40);
  floor.scatter('Bay topiary', [14.5, 11], [14.5, 4.6]);
}
