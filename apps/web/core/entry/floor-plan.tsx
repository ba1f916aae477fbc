/*
 * Draws a decorative SVG office plan out of small components nested by translation. One bay of
 * rooms, tables, desks and plants is repeated at four x offsets, and the corridor runs along y = 0
 * with negative y above it. The furniture is drawn around a local origin, so a piece is moved by
 * changing only its `at`. Nothing here holds state, and the whole picture is hidden from screen
 * readers.
 */
import './floor-plan.css';

type Point = [x: number, y: number];
interface Place {
  at: Point;
}

/** The plan repeats in bays along its corridor, so that it fills a window of any width. */
const BAY_STARTS = [0, 720, 1440, 2160];
const translate = ([x, y]: Point) => `translate(${x} ${y})`;

/** An office as an architect draws it, with the entrance lit: the picture beside the entry pages. */
export function FloorPlan() {
  // The view box ends at x = 2880, which is the last bay's start of 2160 plus a bay's width of
  // 720, so a fifth bay would need a wider box. It begins at -8 so that the thick strokes on x = 0
  // are not cut in half.
  return (
    <div className="app-entry-plan" aria-hidden="true">
      <svg viewBox="-8 -720 2888 1440" aria-hidden="true">
        <g className="app-entry-plan-lines">
          <path d="M0-720V-36M0 36V720" strokeWidth="3" />
          {BAY_STARTS.map((x) => (
            <Bay key={x} at={[x, 0]} />
          ))}
        </g>
        <g className="app-entry-plan-door">
          <path d="M0-36H72A72 72 0 0 1 0 36Z" />
          <path d="M0-36V36" strokeWidth="5" />
        </g>
      </svg>
    </div>
  );
}

function Bay({ at }: Place) {
  return (
    <g transform={translate(at)}>
      <Rooms />
      <g transform="scale(1 -1)">
        <Rooms />
      </g>
      <MeetingTable at={[120, -330]} />
      <RoundTable at={[360, -330]} />
      <MeetingTable at={[600, -330]} />
      <Desks at={[200, -100]} />
      <Desks at={[460, -100]} />
      <Desks at={[200, 100]} />
      <Desks at={[460, 100]} />
      <Lounge at={[130, 340]} />
      <MeetingTable at={[360, 335]} />
      <RoundTable at={[600, 335]} />
      <Plant at={[36, -184]} />
      <Plant at={[36, 184]} />
      <Plant at={[690, 0]} />
      {[-575, 575].flatMap((y) => [80, 440].map((x) => <Desks key={`${x} ${y}`} at={[x, y]} />))}
    </g>
  );
}

/** Three rooms in a row, each with its door to the open floor. */
function Rooms() {
  // Each room is 240 wide, so three fill the 720 of a bay. The front wall leaves a gap from x = 28
  // to 72, and the door's arc has the same radius of 44. `Bay` draws this row a second time
  // through `scale(1 -1)`, which puts it at y = 220.
  return [0, 240, 480].map((x) => (
    <g key={x} transform={translate([x, -220])}>
      <path d="M0 0H28M72 0H240V-210H0" strokeWidth="2" />
      <path d="M28 0V-44A44 44 0 0 1 72 0" strokeWidth="1" />
    </g>
  ));
}

function MeetingTable({ at }: Place) {
  return (
    <g transform={translate(at)}>
      <rect x="-58" y="-22" width="116" height="44" rx="8" />
      {[-38, 0, 38].map((x) => (
        <FacingChairs key={x} x={x} apart={37} />
      ))}
    </g>
  );
}

function RoundTable({ at }: Place) {
  // Three pairs of facing chairs, turned by 30, 90 and 150 degrees, make six seats 60 degrees
  // apart.
  return (
    <g transform={translate(at)}>
      <circle r="32" />
      {[30, 90, 150].map((degrees) => (
        <g key={degrees} transform={`rotate(${degrees})`}>
          <FacingChairs x={0} apart={48} />
        </g>
      ))}
    </g>
  );
}

/**
 * `at` is the left end of the row, on the line between facing desks, and not its centre. The last
 * desk ends at left + 124 + 60 = left + 184.
 */
function Desks({ at: [left, y] }: Place) {
  return [0, 62, 124].map((x) => (
    <g key={x} transform={translate([left + x, y])}>
      <rect y="-35" width="60" height="34" rx="2" />
      <rect y="1" width="60" height="34" rx="2" />
      <FacingChairs x={30} apart={49} />
    </g>
  ));
}

function FacingChairs({ x, apart }: { x: number; apart: number }) {
  return [-apart, apart].map((y) => <circle key={y} cx={x} cy={y} r="8" />);
}

function Lounge({ at }: Place) {
  return (
    <g transform={translate(at)}>
      <rect x="-50" y="40" width="110" height="30" rx="12" />
      <rect x="58" y="-60" width="30" height="90" rx="12" />
      <circle cy="-8" r="24" />
    </g>
  );
}

function Plant({ at }: Place) {
  return (
    <g transform={translate(at)} strokeWidth="1">
      <circle r="12" />
      <path d="M-12 0H12M-6-10.4 6 10.4M6-10.4-6 10.4" />
    </g>
  );
}
