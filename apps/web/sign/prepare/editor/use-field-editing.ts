import { useState } from 'react';
import type { SignField } from '#contracts/sign/sign.ts';
import {
  type DraftFields,
  fieldChanges,
  fieldList,
  fieldsById,
} from '#sign/prepare/draft-values.ts';

const UNDO_DEPTH = 50;

export type FieldEditing = ReturnType<typeof useFieldEditing>;

/** Changes to the list, the selection, and the way back. */
export function useFieldEditing(fields: SignField[], onChange: (fields: SignField[]) => void) {
  /** Not whole lists, which would undo a colleague's work too. */
  const [waysBack, setWaysBack] = useState<DraftFields[]>([]);
  const [selectedId, select] = useState<string | null>(null);
  const replacing = (field: SignField) => fields.map((one) => (one.id === field.id ? field : one));

  function remember(before: SignField[], after = fields) {
    setWaysBack((all) => [...all, fieldChanges(after, before)].slice(-UNDO_DEPTH));
  }

  function commit(next: SignField[]) {
    remember(fields, next);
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
    canUndo: waysBack.length > 0,
    undo() {
      setWaysBack(waysBack.slice(0, -1));
      onChange(fieldList({ ...fieldsById(fields), ...waysBack.at(-1) }));
    },
  };
}
