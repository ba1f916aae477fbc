import type { ReactNode } from 'react';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';

interface FieldGroupProps {
  title: string;
  note?: string;
  children: ReactNode;
}

export function FieldGroup({ title, note, children }: FieldGroupProps) {
  return (
    <fieldset ref={keepFocusInList} className="sups-field-group">
      <legend>{title}</legend>
      {note && <small className="app-note">{note}</small>}
      {children}
    </fieldset>
  );
}
