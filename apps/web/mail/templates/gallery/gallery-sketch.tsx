/*
 * Turns the name of a design's style into a small drawing of rows and cells, hidden from screen
 * readers because it only decorates.
 */
import './gallery-sketch.css';

type Row = 'hero' | 'bar' | 'two' | 'three' | 'btn';

/**
 * The order counts, as the first pattern found in the name wins: 'split-cards' contains both
 * 'split' and 'card' and gets the rows of the first entry.
 */
const SKETCHES: readonly (readonly [style: RegExp, rows: readonly Row[]])[] = [
  [/grid|card|mosaic|gallery/, ['bar', 'three', 'three', 'btn']],
  [/split|two|listing|spotlight/, ['bar', 'two', 'two', 'btn']],
  [/timeline|numbered|digest|changelog|checklist|agenda/, ['bar', 'bar', 'bar', 'bar']],
  [/pricing|table|receipt|order/, ['bar', 'three', 'three', 'three']],
];
const USUAL: readonly Row[] = ['hero', 'bar', 'bar', 'btn'];

/** Hints at a design's layout. */
export function GallerySketch({ style }: { style: string }) {
  // 'Digest' is lowered to 'digest' and gives four bars; a name that no pattern fits gets the
  // usual rows.
  const [, rows] = SKETCHES.find(([words]) => words.test(style.toLowerCase())) ?? [null, USUAL];
  return (
    <div className="mail-sketch" aria-hidden="true">
      {rows.map((row, index) => (
        <span key={index} data-row={row}>
          {row === 'two' || row === 'three' ? <Cells count={row === 'two' ? 2 : 3} /> : <i />}
        </span>
      ))}
    </div>
  );
}

function Cells({ count }: { count: number }) {
  return Array.from({ length: count }, (_, index) => <i key={index} />);
}
