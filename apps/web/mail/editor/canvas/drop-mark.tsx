/** Where something would land. */
export function DropMark({ kind, label }: { kind: 'block' | 'section'; label: string }) {
  // The kind is passed on as an attribute; the caller translates the label.
  return (
    <div className="mail-drop-mark" data-kind={kind}>
      <span>{label}</span>
    </div>
  );
}
