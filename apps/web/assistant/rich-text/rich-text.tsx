/*
 * Draws an answer as React elements, never as HTML, so markup in the text shows up as its own
 * characters. richBlocks decides the shape, Block picks the element for it, and inline adds bold
 * inside lines and cells. Indexes serve as keys throughout, since the pieces come from the text
 * and keep no state.
 */
import { Fragment } from 'react';
import { boldPieces, type RichBlock, richBlocks } from './rich-text-rules.ts';
import './rich-text.css';

/** Paragraphs, lists, tables and bold. Everything else, markup and links too, stays plain text. */
export function RichText({ text }: { text: string }) {
  return (
    <div className="ai-rich" dir="auto">
      {richBlocks(text).map((block, index) => (
        <Block key={index} block={block} />
      ))}
    </div>
  );
}

function Block({ block }: { block: RichBlock }) {
  if (block.kind === 'table') return <Table {...block} />;
  if (block.kind === 'list') {
    return (
      <ul>
        {block.lines.map((line, index) => (
          <li key={index}>{inline(line)}</li>
        ))}
      </ul>
    );
  }
  // Single line breaks within a paragraph are kept: each line but the first gets a break before
  // it.
  return (
    <p>
      {block.lines.map((line, index) => (
        <Fragment key={index}>
          {index > 0 && <br />}
          {inline(line)}
        </Fragment>
      ))}
    </p>
  );
}

function Table({ head, rows }: { head: string[]; rows: string[][] }) {
  // Body cells sit in bdi, so each finds its own direction and none counts towards the dir="auto"
  // of the answer. Head cells are not isolated and do count.
  return (
    <table>
      <thead>
        <tr>
          {head.map((cell, index) => (
            <th key={index}>{inline(cell)}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {rows.map((cells, row) => (
          <tr key={row}>
            {cells.map((cell, index) => (
              <td key={index}>
                <bdi>{inline(cell)}</bdi>
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}

/** What is bold is mostly a name, whose script does not tell which way the whole text runs. */
function inline(line: string) {
  // Odd pieces are the bold ones, by the order boldPieces returns.
  return boldPieces(line).map((piece, index) =>
    index % 2 ? (
      <strong key={index}>
        <bdi>{piece}</bdi>
      </strong>
    ) : (
      piece
    ),
  );
}
