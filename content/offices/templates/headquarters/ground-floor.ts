//  19 +---------+-------+---------+---------+
//     |  Forum  | Cedar |  Lobby  | Waiting |
//  12 +---------+-------+    *    +--- Lifts      * where people arrive: the first view shows
//      Customer   Living   Atrium +---------+       the whole north-east corner
//        team      room           |  Café   |
//   0  Garden                     +---------+
import { EAST, NORTH, SOUTH, WEST } from '#content/offices/plan/compass.ts';
import { CLAY, GLASS, OAK_SLATS, PINE, PLASTER, SAGE } from '#content/offices/plan/finishes.ts';
import type { FloorPlan } from '#content/offices/plan/floor-plan.ts';
import {
  audience,
  banquette,
  bar,
  deskIsland,
  longTable,
  lounge,
  receptionDesk,
  roundTable,
} from '#content/offices/plan/groups.ts';
import type { OfficePlan } from '#content/offices/plan/office-plan.ts';

/**
 * Takes the whole office as well as the floor, because the lobby registers the entrance on it. As
 * on the other storeys, the lift hall is added afterwards at x 23.5 to 26, z 9 to 14.5, so the
 * café stops at z 9 and the guest lounge starts at 14.5.
 */
export function groundFloor(floor: FloorPlan, office: OfficePlan): void {
  lobby(floor, office);
  atrium(floor);
  waitingLounge(floor);
  cedarRoom(floor);
  forum(floor);
  customerTeam(floor);
  livingRoom(floor);
  cafe(floor);
  garden(floor);
  passages(floor);
}

function lobby(floor: FloorPlan, office: OfficePlan): void {
  const room = floor.room('lobby', {
    name: ['Lobby', 'البهو'],
    type: 'lobby',
    x: [14, 21],
    z: [12.5, 19],
    finish: 'vkTerrazzo',
    walls: { north: PINE, west: OAK_SLATS },
    entry: [3.25, 2.25],
  });
  // Where visitors arrive: (4.25, 1.25) in the room is (18.25, 13.75) on the floor. Being taken
  // from the room, it follows the lobby if the range moves. The jute rug further down is laid
  // close to this point.
  office.entrance(room.at(4.25, 1.25));
  room.north('Logo wall', 3.5);
  room.north('Living wall', 1.2, 5.8);
  room.north('Reeded oak sideboard', 1.2).topped('Three vases', 'Ceramic table lamp');
  room.north('Reeded oak sideboard', 5.8).topped('Ceramic table lamp', 'White orchid');
  // Centred on the 7 wide room at x 3.5, in line with the logo wall; the living walls and
  // sideboards at 1.2 and 5.8 mirror each other about the same axis.
  receptionDesk(room.at(3.5, 4.2), 'Reeded reception counter', 'Low-back studio chair');
  room.put('Bird of paradise', 0.85, 4.7);
  room.put('Tripod floor lamp', 5.2, 3.9);
  // On the line between lobby and lounge, and so in neither.
  floor.put('Fiddle-leaf fig', 20.75, 17.8);
  room.put('Digital sign', 1.1, 3.2).titled('Welcome', 'أهلًا وسهلًا');
  room.put('Round jute rug', 4.25, 1.6).scaled(1.2);
  room.west('Upholstered bench', 1.5);
  room.put('Globe floor lamp', 0.5, 0.4);
}

/**
 * Declares no room, because the atrium is the open space left between the others. Both groups hang
 * on an anchor point, and their offsets may be negative: the barrel chair at (1.35, -0.5) stands
 * at (22.55, 11) on the floor. Move an anchor to move its group, but keep the seats west of the
 * lift hall at x 23.5.
 */
function atrium(floor: FloorPlan): void {
  const spot = floor.at(21.2, 11.5);
  spot.put('Oval wool rug', 0, 0.1);
  spot.put('Curved lobby sofa', 0, 1.15);
  spot.put('Round oak coffee table', 0, 0);
  spot.put('Swivel barrel chair', 1.35, -0.5, WEST + 25);
  spot.put('Round pouf', -1, -0.55);
  spot.put('Gored pouf', 0.1, -1.15, NORTH);
  spot.put('Paper floor lantern', 1.6, 1.3);

  // Low, because the camera behind somebody who has just arrived looks across it.
  const middle = floor.at(17.6, 10.9);
  // The anchor lies in the gap north-east of the living room, which ends at x 16 and z 10.5, and
  // south of the lobby, which starts at z 12.5.
  middle.put('Courtyard fountain', 0, 0);
  middle.put('Brass lantern', 0, -1.15);
}

function waitingLounge(floor: FloorPlan): void {
  const room = floor.room('waiting-lounge', {
    name: ['Guest lounge', 'استراحة الضيوف'],
    type: 'lobby',
    x: [21, 26],
    z: [14.5, 19],
    finish: 'vkOak',
    walls: { north: PLASTER, east: PLASTER },
  });
  room.north('Window with curtains', 2.2);
  room.east('Gallery wall', 2.6);
  room.east('Globe wall light', 1.4, 3.8);
  room.east('Low cube shelf', 2.6).topped('Mushroom lamp', 'Money plant');
  lounge(room.at(2.15, 2.3), {
    sofa: 'Three-seat sofa',
    chair: 'Bouclé tub chair',
    table: 'Round oak coffee table',
    rug: 'Pebble rug',
    lamp: 'Tripod floor lamp',
  });
  room.put('Fiddle-leaf fig', 4.5, 4);
  room.put('Elephant ear', 4.35, 0.65);
  room.put('Gored pouf', 2.3, 1.05, NORTH);
}

/**
 * The long table is turned to run towards the north wall, in line with the screen at 2.75, half of
 * the 5.5 width. The east side needs no entry under walls, since the lobby declares that line, x
 * 14, as its west wall.
 */
function cedarRoom(floor: FloorPlan): void {
  const room = floor.room('cedar-room', {
    name: ['Cedar Room', 'قاعة الأرز'],
    type: 'meeting',
    x: [8.5, 14],
    z: [12.5, 19],
    finish: 'vkCarpetSage',
    walls: { north: PLASTER, south: GLASS, west: OAK_SLATS },
    door: ['south', 4.25],
  });
  room.north('Video-meeting screen', 2.75);
  room.north('Reeded oak sideboard', 2.75);
  room.north('Pebbles print', 0.85);
  room.north('Geometric print', 4.65);
  longTable(room.at(2.75, 3.4, EAST), 'Oval planning table', 'Shell chair on oak legs', 3);
  // Closes the south end of the turned table, facing north to the screen and slightly askew.
  room.put('Shell chair on oak legs', 2.75, 1.8, NORTH + 12);
  room.put('Tripod floor lamp', 0.6, 5.7);
  room.put('Globe floor lamp', 4.95, 4.4);
  room.put('Rubber plant', 4.95, 5.9);
  room.put('Boston fern on a stand', 0.7, 0.75);
  room.west('Coffee cart', 3.2);
  room.put('Snake plant', 4.9, 2.2);
}

function forum(floor: FloorPlan): void {
  const room = floor.room('forum', {
    name: ['Training forum', 'قاعة التدريب'],
    type: 'training',
    x: [0, 8.5],
    z: [12.5, 19],
    finish: 'vkWool',
    walls: { north: SAGE, south: GLASS, west: OAK_SLATS },
    door: ['south', 7.25],
    showsName: false,
  });
  // Carries the same two names as the room, which has its own name display switched off. Renaming
  // the forum therefore means changing the text in both places.
  room.north('Projection screen', 4.25).titled('Training forum', 'قاعة التدريب');
  room.north('Arched acoustic panels', 1.4);
  room.north('Wall whiteboard', 7.1);
  room.north('Low stage', 4.25);
  // Stands west of the stage, which is centred at 4.25, and is turned by 20 from due south so that
  // the speaker faces the seats at an angle.
  room.put('Lectern', 1.95, 5.2, SOUTH - 20);
  audience(room.at(3.9, 3.5), 'Shell chair on oak legs', 7, 2);
  room.south('Upholstered bench', 2.3, 4);
  room.west('Planted trough', 2.6);
  room.put('Dragon tree', 0.65, 5.8);
  room.put('Snake plant', 0.6, 0.6);
  room.put('Bird of paradise', 7.7, 5.6);
  room.east('Low office cabinet', 3.6).topped('Tea tray', 'Ceramic table lamp');
}

/**
 * Leaves passages around it: 0.5 to the garden, 1 to the living room and 1.5 to the forum. The
 * desk island and both planters share the line z 3.25.
 */
function customerTeam(floor: FloorPlan): void {
  const room = floor.room('customer-team', {
    name: ['Customer team', 'فريق خدمة العملاء'],
    type: 'department',
    x: [0, 7.5],
    z: [4.5, 11],
    finish: 'vkCarpetGrey',
  });
  deskIsland(room.at(3.5, 3.25), 'Oak desk with screen', 'Task chair', 3);
  room.put('Planted trough', 6.25, 3.25, WEST);
  room.north('Low office cabinet', 1.9, 3.15).topped('Money plant', 'Mushroom lamp');
  room.north('Office printer', 4.2);
  room.north('Water cooler', 4.9);
  room.west('Reeded oak planter', 3.25);
  room.put('Fiddle-leaf fig', 0.6, 5.9);
  room.put('Tripod floor lamp', 6.9, 6);
  room.put('Boston fern on a stand', 0.7, 0.7);
}

function livingRoom(floor: FloorPlan): void {
  const room = floor.room('living-room', {
    name: ['Living room', 'غرفة الجلوس'],
    type: 'social',
    x: [8.5, 16],
    z: [4.5, 10.5],
    finish: 'vkOak',
  });
  lounge(room.at(4.9, 3.1), {
    sofa: 'Channelled four-seat sofa',
    chair: 'Bouclé tub chair',
    table: 'Round oak coffee table',
    rug: 'Diamond lattice rug',
    lamp: 'Paper floor lantern',
  });
  room.north('Planted trough', 4.1);
  room.put('Peace lily', 7, 5.6);
  room.put('Globe floor lamp', 0.3, 5.7);
  room.put('Round pouf', 4.8, 1.6, NORTH);
  room.put('Round jute rug', 1.4, 1.7);
  // Shares its centre with the rug above. The heading sets the ring of chairs at an angle to the
  // walls.
  roundTable(room.at(1.4, 1.7, SOUTH + 25), 'Round meeting table', 'Swivel meeting chair', 4);
  room.north('Low cube shelf', 1.6).topped('Three vases', 'Mushroom lamp');
  room.put('Elephant ear', 0.6, 4.6);
  room.put('Snake plant', 7, 0.6);
}

function cafe(floor: FloorPlan): void {
  const room = floor.room('cafe', {
    name: ['Café', 'المقهى'],
    type: 'social',
    x: [18, 26],
    z: [0, 9],
    finish: 'vkOak',
    walls: { east: CLAY },
    entry: [0.75, 4.5],
  });
  // Positions along the east side count from its south end, so these calls are not in walking
  // order: the wall light at 0.4 comes first and the refrigerator at 8.55 last, in a room 9 deep.
  room.east('Kitchenette', 7);
  room.east('Refrigerator', 8.55);
  room.east('Counter unit', 4.85).topped('Pastry display', 'Cake stand');
  room.east('Menu board', 5.1);
  room.east('Window with a view of hills', 1.85);
  bar(room.at(5.3, 6.5, WEST), 'Coffee bar', 'Upholstered bar stool', 4);
  room.put('Three cone pendants', 5.3, 6.5, WEST);
  // Two benches 1.82 apart, set close to the east wall: x 7.85 in a room 8 wide. Facing west, they
  // look into the room.
  for (const z of [1.2, 3.02]) {
    banquette(room.at(7.85, z, WEST), 'Shell chair on oak legs').topped('Tea tray');
  }
  // Fixes the table and chair so that the small tables differ just in place, angle and seats. It
  // hands back what roundTable returns, which is what lets the callers go on with topped.
  const bistro = (x: number, z: number, heading: number, seats: number) =>
    roundTable(room.at(x, z, heading), 'Round café table', 'Shell chair on oak legs', seats);
  bistro(2, 7, SOUTH + 20, 3).topped('Succulent bowl');
  bistro(2.3, 4.4, SOUTH - 25, 3).topped('Fruit bowl');
  longTable(room.at(2.6, 1.7), 'Long communal table', 'Spindle-back oak chair', 3).topped(
    'Laptop',
    'Three vases',
    'Tea tray',
  );
  room.scatter('Woven rattan pendant', [2, 1.7], [3.5, 1.7]);
  room.put('Lemon tree', 0.5, 0.8);
  room.north('Reeded oak planter', 1.2, 2.5);
  room.east('Wall shelves', 3.75);
  room.east('Globe wall light', 0.4);
  room.put('Fiddle-leaf fig', 0.4, 5.9);
  room.put('Globe floor lamp', 0.4, 8);
}

function garden(floor: FloorPlan): void {
  const room = floor.room('garden', {
    name: ['Front garden', 'الحديقة الأمامية'],
    type: 'social',
    x: [0, 15.5],
    z: [0, 4],
    finish: 'vkGrass',
    entry: [14, 2.25],
  });
  // Planters 1.5 apart in two runs, with a gap from 5.5 to 10.2. The fountain at x 7.9 sits in
  // front of the middle of that gap, so adding a planter there would hide the break behind it.
  room.north('Hedge planter', 1, 2.5, 4, 5.5, 10.2, 11.7);
  room.put('Courtyard fountain', 7.9, 2.5);
  room.put('Garden bench', 4.75, 2.9);
  room.put('Garden bench', 10.5, 3);
  roundTable(
    room.at(2.9, 1.2, SOUTH + 15),
    'Round café table',
    'Shell chair on oak legs',
    2,
  ).topped('Tea tray');
  room.put('Olive tree', 0.95, 1);
  room.put('Lemon tree', 13.2, 3.2);
  room.put('Sun lounger', 11.5, 0.6, WEST);
  room.south('Bicycle rack', 13.7);
  room.scatter('Bay topiary', [15, 3.4]);
  room.scatter('Bollard light', [15.2, 0.4], [15.2, 1.7]);
}

/**
 * The mat and the runner are centred by hand: x 16.75 is midway between the garden's edge at 15.5
 * and the café's at 18, and x 17 is midway between the living room's 16 and the café's 18.
 */
function passages(floor: FloorPlan): void {
  floor.put('Entrance mat', 16.75, 0.8);
  floor.put('Corridor runner', 17, 4.5, EAST).scaled(1.2);
  floor.put('Snake plant', 0.55, 11.75);
}
