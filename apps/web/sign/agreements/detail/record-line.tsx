/*
 * Renders one linked record as a list item. The note is the translated kind, or the raw type when
 * `ENTITY_SINGULAR` has no entry for it.
 */
import type { ReactNode } from 'react';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { ENTITY_SINGULAR } from '#core/texts/record-kinds.ts';

export function RecordLine(props: { name: string; type: string; children?: ReactNode }) {
  const { t } = useText();
  const kind = ENTITY_SINGULAR[props.type];
  return (
    <li className="sign-item">
      <ListEntry title={props.name} note={kind ? t(kind) : props.type} />
      {props.children}
    </li>
  );
}
