import type { ReactNode } from 'react';
import './list-entry.css';

interface ListEntryProps {
  title: string;
  /** For the row's other buttons, which it describes. */
  titleId?: string;
  note?: ReactNode;
  onOpen?: (() => void) | undefined;
}

/** The words of a row in an `.app-list`: a name, and a small line below it. */
export function ListEntry({ title, titleId, note, onOpen }: ListEntryProps) {
  const Element = onOpen ? 'button' : 'span';
  return (
    <Element type={onOpen && 'button'} className="app-list-entry" onClick={onOpen}>
      <b id={titleId}>
        <bdi>{title}</bdi>
      </b>
      {note && <small className="app-note">{note}</small>}
    </Element>
  );
}
