import { useState } from 'react';
import type { SignField } from '#contracts/sign/sign.ts';

const UNDO_DEPTH = 50;

export type FieldEditing = ReturnType<typeof useFieldEditing>;

/** Changes to the list, the selection, and the way back. */
export function useFieldEditing(fields: SignField[], onChange: (fields: SignField[]) => void) {
  const [earlier, setEarlier] = useState<SignField[][]>([]);
  const [selectedId, select] = useState<string | null>(null);
  const remember = (list: SignField[]) => setEarlier((all) => [...all, list].slice(-UNDO_DEPTH));
  const replacing = (field: SignField) => fields.map((one) => (one.id === field.id ? field : one));

  function commit(next: SignField[]) {
    remember(fields);
    onChange(next);
  }

  return {
    fields,
    selected: fields.find(({ id }) => id === selectedId),
    select,
    add(field: SignField) {
      commit([...fields, field]);
      select(field.id);
    },
    change: (field: SignField) => commit(replacing(field)),
    remove(field: SignField) {
      commit(fields.filter(({ id }) => id !== field.id));
      select(null);
    },
    /** A step of a gesture, whose end calls `remember` once with the list that it began with. */
    drag: (field: SignField) => onChange(replacing(field)),
    remember,
    canUndo: earlier.length > 0,
    undo() {
      const last = earlier.at(-1);
      setEarlier(earlier.slice(0, -1));
      if (last) onChange(last);
    },
  };
}
