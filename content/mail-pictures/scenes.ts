/*
 * Describes the mail pictures as data: each entry of SCENES holds SVG text for the ground, the
 * furniture to place and sometimes a landscape. Small helpers return SVG strings or placements,
 * and `room`, `product` and `view` combine them into a Scene. `make` passes each entry to
 * `drawScene`, which paints the backdrop first, then the landscape, its frame and the pieces in
 * list order. Positions are pixels from the upper left corner, with y growing downwards.
 */
import type { PlacedPiece, Scene } from './draw-scene.ts';

/**
 * The wide pictures share this width, but positions in decor, pieces and the report are fixed
 * numbers and do not follow it.
 */
const WIDTH = 1200;

/**
 * What varies between rooms; `room` fills in the optional values and turns the rest into a
 * backdrop.
 */
interface Room {
  height?: number;
  wall: string;
  floor: string;
  /** Where the wall meets the floor. */
  edge?: number;
  /** SVG on the wall. */
  decor?: string;
  /**
   * Later pieces cover earlier ones, so what stands in front comes last.
   */
  pieces: readonly PlacedPiece[];
}

/**
 * `drawPiece` puts 92% of the picture above `y`, as pieces stand 8% above its lower edge: size 470
 * at 1010, 560 gives left 775 and top 128. `product` takes off the same 8%, so its size of 400
 * gives y 418 and top 50; that share must stay equal to FOOTROOM. The id without its prefix must
 * be in the catalogue, or drawing throws.
 */
const at = (id: string, size: number, x: number, y: number): PlacedPiece => ({
  id: `VK-${id}`,
  size,
  x,
  y,
});

function room({ height = 680, wall, floor, edge = 500, decor = '', pieces }: Room): Scene {
  // The floor is painted after the decor and hides whatever reaches below `edge`. An arch should
  // have its foot at `edge`: if it ended higher, a strip of wall would show beneath it. With the
  // defaults the floor is 680 − 500 = 180 high.
  const backdrop = `<rect width="${WIDTH}" height="${height}" fill="${wall}"/>${decor}
    <rect y="${edge}" width="${WIDTH}" height="${height - edge}" fill="${floor}"/>`;
  return { width: WIDTH, height, backdrop, pieces };
}

/**
 * Circles and arches are joined as strings, and the later one lies on top. Of two round the same
 * centre the larger must come first, as in 'new-lamp' with 270 before 195.
 */
const circle = (x: number, y: number, radius: number, colour: string) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${colour}"/>`;

/** Stands on the floor at `foot`. */
const arch = (x: number, width: number, top: number, foot: number, colour: string) =>
  `<path d="M${x - width / 2} ${foot}V${top + width / 2}a${width / 2} ${width / 2} 0 0 1 ${width} 0V${foot}z" fill="${colour}"/>`;

/** One piece on a plain ground, for a row of products. */
const product = (id: string, ground: string, size = 400): Scene => ({
  width: 480,
  height: 480,
  backdrop: `<rect width="480" height="480" fill="${ground}"/>`,
  pieces: [at(id, size, 240, 250 + size / 2 - size * 0.08)],
});

/** Most of a landscape. */
const view = (name: string, top = 150): Scene => ({
  width: WIDTH,
  height: 680,
  backdrop: '',
  landscape: { name, crop: { left: 200, top, width: 2800, height: 1587 } },
  pieces: [],
});

/** A page of a report: three figures, bars and a line. */
function reportSheet(): string {
  const card = (x: number, y: number, width: number, height: number) =>
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="18" fill="#fff"/>`;
  // A corner radius of half the height gives round ends. These bars stand in for lines of text.
  const stroke = (x: number, y: number, width: number, colour: string, height = 14) =>
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${height / 2}" fill="${colour}"/>`;
  const figures = [0, 1, 2].map((at) => {
    // Cards 280 wide at steps of 310 leave gaps of 30: they start at 150, 460 and 770. A fourth
    // would start at 1080 and run off the sheet, which ends at 1090.
    const x = 150 + at * 310;
    // One colour for each figure, matched by position; another figure needs another colour.
    const colour = ['#4f46e5', '#12b5a6', '#f2994a'][at] ?? '';
    return `${card(x, 90, 280, 140)}${stroke(x + 28, 122, 96, '#d9dcf0')}${stroke(x + 28, 160, 150, colour, 34)}`;
  });
  // Heights in pixels. Seven bars at steps of 58 span 190 to 572 within a card that ends at 610,
  // so an eighth would cross its edge.
  const heights = [90, 130, 110, 170, 150, 210, 240];
  const bars = heights.map((height, at) => {
    const colour = at === heights.length - 1 ? '#4f46e5' : '#c9c6fa';
    // SVG measures y downwards, so a bar starts at 560 − height to stand on the common line at
    // 560: the tallest, 240, starts at 320.
    return `<rect x="${190 + at * 58}" y="${560 - height}" width="34" height="${height}" rx="9" fill="${colour}"/>`;
  });
  // Used twice: closed down to y 570 as the tinted area, then open as the stroke above it. The
  // area's closing H700 repeats the starting x and the dot at 1030, 330 repeats the end, so all
  // three change together. Each S pair mirrors the previous control point, which keeps the joins
  // smooth.
  const line = 'M700 520C750 500 770 430 820 440S890 500 930 430 1000 340 1030 330';
  // Order is depth here: ground, circles, sheet, cards, then what lies on the cards. The sheet
  // ends at y 690, below the picture's 680, so its lower edge is cut off.
  return `<rect width="${WIDTH}" height="680" fill="#4f46e5"/>
    <circle cx="1040" cy="90" r="260" fill="#6a62f0"/><circle cx="120" cy="640" r="220" fill="#433bd0"/>
    <rect x="110" y="50" width="980" height="640" rx="28" fill="#eef0fb"/>${figures.join('')}
    ${card(150, 260, 460, 340)}${bars.join('')}${card(640, 260, 420, 340)}${stroke(672, 292, 140, '#d9dcf0')}
    <path d="${line}V570H700z" fill="#d8f4f0"/><path d="${line}" fill="none" stroke="#12b5a6" stroke-width="7" stroke-linecap="round"/>
    <circle cx="1030" cy="330" r="12" fill="#12b5a6"/>`;
}

/**
 * The key becomes the file name under /mail/, so renaming one changes the picture's address. A
 * landscape crop must stay within 3200 by 1800 and keep the shape of its place, since resizing
 * trims what does not fit: 3200 by 1440 and 920 by 414 are both about 2.22 to 1. The window frame
 * in 'home-with-a-view' repeats the landscape's place and must move with it. In 'night-lanterns'
 * the pieces follow the spread, as the empty list from `view` would otherwise replace them.
 */
export const SCENES: Record<string, Scene> = {
  'living-room': room({
    wall: '#dfe5dc',
    floor: '#c9b79c',
    decor: arch(600, 560, 60, 500, '#c6d1c3') + circle(860, 170, 62, '#f3e3c3'),
    pieces: [
      at('PL-006', 400, 180, 560),
      at('LT-002', 470, 1010, 560),
      at('LN-011', 640, 590, 640),
    ],
  }),
  'product-armchair': product('LN-003', '#f3e9e2'),
  'product-lamp': product('LT-007', '#e8ece6'),
  'product-vases': product('DC-018', '#efe8dc'),
  'product-plant': product('PL-015', '#e6ecea'),
  'coffee-table': room({
    wall: '#f0dcc6',
    floor: '#a8674a',
    edge: 520,
    decor:
      arch(330, 300, 110, 520, '#e6c7a8') +
      arch(870, 300, 110, 520, '#e6c7a8') +
      circle(600, 230, 90, '#f8ecd9'),
    pieces: [at('CF-017', 420, 250, 640), at('CF-019', 460, 940, 640), at('CF-016', 560, 600, 660)],
  }),
  reports: { width: WIDTH, height: 680, backdrop: reportSheet(), pieces: [] },
  'study-desk': room({
    wall: '#dbe4ee',
    floor: '#e9dcc6',
    decor: circle(860, 230, 150, '#c3d3e4') + arch(330, 340, 90, 500, '#c9d8e7'),
    pieces: [
      at('DC-003', 200, 870, 330),
      at('LT-006', 460, 330, 620),
      at('DC-019', 480, 620, 640),
      at('PL-013', 300, 930, 620),
    ],
  }),
  'waiting-room': room({
    wall: '#e2efec',
    floor: '#cfdedb',
    decor: arch(600, 620, 50, 500, '#cfe3de') + circle(250, 170, 56, '#ffffff'),
    pieces: [
      at('PL-005', 380, 170, 580),
      at('PL-009', 360, 1040, 580),
      at('SE-022', 620, 600, 660),
    ],
  }),
  'dressing-table': room({
    wall: '#f4ddd6',
    floor: '#dfb3a5',
    edge: 510,
    decor: arch(600, 440, 40, 510, '#edc9bf') + circle(240, 200, 70, '#fbeee9'),
    pieces: [
      at('DC-015', 400, 600, 520),
      at('PL-014', 470, 270, 620),
      at('DC-016', 400, 950, 610),
      at('DC-018', 340, 650, 640),
    ],
  }),
  'reading-corner': room({
    wall: '#ece6da',
    floor: '#c8ae8c',
    decor: arch(760, 420, 70, 500, '#ddd3c0'),
    pieces: [
      at('DC-005', 330, 330, 330),
      at('LT-001', 520, 910, 580),
      at('PL-008', 360, 200, 570),
      at('LN-001', 500, 620, 650),
    ],
  }),
  'new-lamp': room({
    wall: '#17323a',
    floor: '#10262d',
    edge: 560,
    decor: circle(600, 330, 270, '#1f4651') + circle(600, 330, 195, '#2a5b68'),
    pieces: [at('LT-007', 560, 600, 620)],
  }),
  'front-desk': room({
    wall: '#e7ecdf',
    floor: '#d8c3a3',
    decor: arch(600, 700, 40, 500, '#d5dfcb') + circle(960, 140, 50, '#f6e7c1'),
    pieces: [
      at('PL-003', 380, 190, 580),
      at('PL-006', 400, 1020, 580),
      at('RC-003', 640, 600, 660),
    ],
  }),
  'kept-seat': room({
    wall: '#d9dfea',
    floor: '#b9a794',
    decor: circle(600, 260, 210, '#c8d0e0'),
    pieces: [at('LT-004', 500, 860, 590), at('PL-001', 380, 340, 580), at('LN-004', 500, 600, 650)],
  }),
  'home-with-a-view': {
    width: WIDTH,
    height: 680,
    backdrop: `<rect width="${WIDTH}" height="680" fill="#efe9df"/><rect y="540" width="${WIDTH}" height="140" fill="#cdb596"/>`,
    landscape: {
      name: 'bg-03-coastal-lagoon',
      crop: { left: 0, top: 60, width: 3200, height: 1440 },
      at: { left: 140, top: 50, width: 920, height: 414 },
    },
    frame: `<g fill="none" stroke="#3c3a36" stroke-width="10"><rect x="140" y="50" width="920" height="414"/><path d="M446 50v414M754 50v414"/></g>`,
    pieces: [
      at('PL-006', 380, 130, 620),
      at('LN-015', 620, 610, 670),
      at('LT-003', 380, 1080, 620),
    ],
  },
  'night-lanterns': {
    ...view('bg-02-midnight-kari'),
    pieces: [at('LT-009', 330, 230, 640), at('LT-009', 440, 470, 665), at('LT-009', 270, 690, 630)],
  },
  oasis: view('bg-05-arabian-oasis'),
  lagoon: view('bg-03-coastal-lagoon'),
  mountains: view('bg-04-misty-mountains'),
  'city-evening': view('bg-08-urban-blue-hour'),
  'copper-dusk': view('bg-10-copper-charcoal', 60),
  jacaranda: view('bg-06-jacaranda-dusk'),
};
