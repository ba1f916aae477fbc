/*
 * Draws a table's rows in a single `tbody` or, when `total` is above 200, in one `tbody` for each
 * 20 rows. Each block watches whether it is near the viewport and swaps its rows for one spacer
 * row when it is not. `Blocks` remembers the block that last had the focus, and the first block
 * fixes the column widths for the whole table.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { LoadedPart } from '#core/async/use-cursor-pages.ts';
import { useIsPrinting } from '#core/browser/use-is-printing.ts';
import { keepFocusInList } from './keep-focus-in-list.ts';

const DRAWN_WHOLE_UP_TO = 200;
const BLOCK_ROWS = 20;
const NEAR = '200px';

interface RowsProps<Row> {
  rows: LoadedPart<Row>;
  drawRow(row: Row, place: number): ReactNode;
}

interface TableBodyProps<Row> extends RowsProps<Row> {
  columns: string;
  total: number;
}

export function TableBody<Row>({ columns, total, ...body }: TableBodyProps<Row>) {
  // `total` decides, not `rows.length`: filtering 3000 rows down to 5 keeps the same blocks
  // mounted. Other columns give another key, and the remount measures the widths afresh.
  if (total > DRAWN_WHOLE_UP_TO) return <Blocks key={columns} {...body} />;
  return <tbody ref={keepFocusInList}>{body.rows.map(body.drawRow)}</tbody>;
}

/** Of a long list only the blocks near the screen are drawn; the others just hold their room. */
function Blocks<Row>({ rows, drawRow }: RowsProps<Row>) {
  // Stays drawn wherever it is: it has the focus, or a dialog that one of its rows opened.
  const [lastUsed, setLastUsed] = useState(0);
  return Array.from({ length: Math.ceil(rows.length / BLOCK_ROWS) }, (_, block) => (
    <Block
      key={block}
      rows={rows.slice(block * BLOCK_ROWS, (block + 1) * BLOCK_ROWS)}
      drawRow={drawRow}
      isFirst={block === 0}
      isKept={block === lastUsed}
      onFocus={() => setLastUsed(block)}
    />
  ));
}

interface BlockProps<Row> extends RowsProps<Row> {
  isFirst: boolean;
  isKept: boolean;
  onFocus(): void;
}

function Block<Row>({ rows, drawRow, isFirst, isKept, onFocus }: BlockProps<Row>) {
  const body = useRef<HTMLTableSectionElement>(null);
  const [place, setPlace] = useState<{ isNear: boolean; height?: number }>({ isNear: false });
  const isPrinting = useIsPrinting();

  useEffect(() => {
    if (!body.current) return;
    const observer = new IntersectionObserver(
      (changes) => {
        for (const { isIntersecting, boundingClientRect } of changes) {
          // On leaving, this is still the height of the drawn rows, which the spacer then takes
          // over, so the scroll position holds.
          setPlace({ isNear: isIntersecting, height: boundingClientRect.height || undefined });
        }
      },
      { rootMargin: NEAR, scrollMargin: NEAR },
    );
    observer.observe(body.current);
    return () => observer.disconnect();
  }, []);

  // Block 0 is the one kept at first, so its rows are already drawn when the widths are measured.
  useEffect(
    () => (isFirst ? holdColumnWidths(body.current?.closest('table')) : undefined),
    [isFirst],
  );

  return (
    <tbody ref={body} onFocus={onFocus}>
      {place.isNear || isKept || isPrinting ? (
        rows.map(drawRow)
      ) : (
        <tr className="app-tr-room" style={{ '--rows': rows.length, height: place.height }} />
      )}
    </tbody>
  );
}

/** Or the columns would shift with whichever rows happen to be drawn. */
function holdColumnWidths(table: HTMLTableElement | null | undefined) {
  if (!table) return;
  const free = [...table.querySelectorAll('th')].filter((th) => !th.style.width && th.offsetWidth);
  // All shares are read before any is written, as a write could shift the other columns. Rounding
  // down, 335 of 1000 px becomes 33%, keeps the sum from creeping up.
  const shares = free.map((th) => Math.floor((100 * th.offsetWidth) / table.offsetWidth));
  for (const [index, th] of free.entries()) th.style.width = `${shares[index]}%`;
  return () => {
    for (const th of free) th.style.width = '';
  };
}
