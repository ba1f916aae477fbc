import type { ReactNode } from 'react';
import { useSettingsText } from '#admin/settings-texts.ts';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import '#admin/settings/settings.css';
import './console.css';

/** A key or an address, which reads from left to right in either language. */
export function Code({ title, children }: { title?: string; children: string }) {
  return (
    <code className="st-code" dir="ltr" title={title}>
      {children}
    </code>
  );
}

/** The first cell of a row: a name, marks beside it and small print below. */
export function NameCell(props: { name: ReactNode; marks?: ReactNode; children?: ReactNode }) {
  return (
    <div className="ad-name">
      <span>
        <b>
          <bdi>{props.name}</bdi>
        </b>
        {props.marks}
      </span>
      {props.children && <small className="app-note">{props.children}</small>}
    </div>
  );
}

/** The foot of a form that everybody may read and some may change. */
export function SaveOrReadOnly(props: { canManage: boolean; busy: boolean; isSaved: boolean }) {
  const { s } = useSettingsText();
  if (!props.canManage) return <p className="app-note">{s('readOnly')}</p>;
  return <SaveButton busy={props.busy} isSaved={props.isSaved} />;
}
