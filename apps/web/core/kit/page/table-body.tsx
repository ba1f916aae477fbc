/*
 * Draws the rows of a table: all in one `tbody` for a short list, in a `tbody` per block for a
 * long one. An observer in each block decides whether it is a placeholder row, near the screen or
 * away from it. That place then tells the memoised content whether it may skip a redraw.
 */
import { memo, type ReactNode, useEffect, useRef, useState } from 'react';

const DRAWN_WHOLE_UP_TO = 200;
const BLOCK_ROWS = 20;
const NEAR = '200px';

interface RowsProps<Row> {
  rows: readonly Row[];
  selected: ReadonlySet<string> | undefined;
  drawRow(row: Row): ReactNode;
}

/**
 * A long list comes in blocks. Each is first drawn when it nears the screen and then stays, so
 * that focus and column widths hold; away from the screen it redraws only for its own rows.
 */
export function TableBody<Row extends { id: string }>({ rows, ...shared }: RowsProps<Row>) {
  if (rows.length <= DRAWN_WHOLE_UP_TO) return <tbody>{rows.map(shared.drawRow)}</tbody>;
  // 201 rows make 11 blocks, the last with a single row. Blocks are keyed by position, so one
  // keeps its place on screen when other rows move into it.
  return Array.from({ length: Math.ceil(rows.length / BLOCK_ROWS) }, (_, block) => (
    <Block
      key={block}
      rows={rows.slice(block * BLOCK_ROWS, (block + 1) * BLOCK_ROWS)}
      isFirst={block === 0}
      {...shared}
    />
  ));
}

function Block<Row extends { id: string }>({
  rows,
  selected,
  drawRow,
  isFirst,
}: RowsProps<Row> & { isFirst: boolean }) {
  const body = useRef<HTMLTableSectionElement>(null);
  const [place, setPlace] = useState<'unseen' | 'near' | 'away'>(isFirst ? 'near' : 'unseen');

  useEffect(() => {
    const observer = new IntersectionObserver(
      (changes) => {
        // One call may bring several changes, and the last is the current one. An observer also
        // reports once at the start, so a block far below must stay unseen then.
        if (changes.at(-1)?.isIntersecting) setPlace('near');
        else setPlace((was) => (was === 'unseen' ? was : 'away'));
      },
      { rootMargin: NEAR, scrollMargin: NEAR },
    );
    if (body.current) observer.observe(body.current);
    return () => observer.disconnect();
  }, []);

  return (
    <tbody ref={body}>
      {place === 'unseen' ? (
        <tr className="app-tr-waiting" style={{ '--rows': rows.length }} />
      ) : (
        <RestingRows
          isAway={place === 'away'}
          shows={rows.flatMap((row) => [row, selected?.has(row.id)])}
          draw={() => rows.map(drawRow)}
        />
      )}
    </tbody>
  );
}

/**
 * Returning true skips the redraw. Near the screen it never does, so whatever else `drawRow`
 * depends on stays current there; away from it, rows are compared by identity, so a row changed in
 * place would go unnoticed.
 */
const RestingRows = memo(
  ({ draw }: { isAway: boolean; shows: unknown[]; draw(): ReactNode }) => draw(),
  (before, { isAway, shows }) =>
    isAway &&
    shows.length === before.shows.length &&
    shows.every((shown, index) => shown === before.shows[index]),
);
