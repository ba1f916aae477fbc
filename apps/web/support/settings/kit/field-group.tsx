import type { ReactNode } from 'react';

interface FieldGroupProps {
  title: string;
  note?: string;
  children: ReactNode;
}

export function FieldGroup({ title, note, children }: FieldGroupProps) {
  return (
    <fieldset className="sups-field-group">
      <legend>{title}</legend>
      {note && <small className="app-note">{note}</small>}
      {children}
    </fieldset>
  );
}
