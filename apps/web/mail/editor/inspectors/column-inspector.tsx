/*
 * Edits one column: its width beside others, background, padding and vertical alignment. The width
 * has its own store action, `setColumnWidth`, while the rest are patches through `updateColumn`.
 */
import type { EmailColumn } from '#contracts/mail/design/email-document.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertySelect } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import { PropertyColorInput, PropertyNumberInput } from '#mail/editor/fields/property-inputs.tsx';

interface ColumnInspectorProps {
  column: EmailColumn;
  /** How many columns its section has. */
  siblings: number;
}

export function ColumnInspector({ column, siblings }: ColumnInspectorProps) {
  // An unset alignment reads as top, and choosing top below stores `undefined` again, so the usual
  // case leaves no value behind.
  const { id, width, background, padding, valign = 'top' } = column;
  const { t } = useEditorText();
  const { updateColumn, setColumnWidth } = mailBuilderStore.getState();
  // A lone column gets no width field. With others, the maximum leaves 10 % for each of them, the
  // same as the minimum here: two columns allow up to 90, three up to 80. An emptied width, or 0,
  // is ignored and doesn't reach the store.
  return (
    <>
      {siblings > 1 && (
        <>
          <PropertyNumberInput
            label={t('bColumnWidth')}
            value={width}
            onChange={(wanted) => wanted && setColumnWidth(id, wanted)}
            min={10}
            max={100 - (siblings - 1) * 10}
            unit="%"
          />
          <small className="app-note">{t('bColumnWidthHint')}</small>
        </>
      )}
      <PropertyColorInput
        label={t('bBackground')}
        value={background}
        onChange={(colour) => updateColumn(id, { background: colour })}
        optional
      />
      <PropertyPaddingInput
        value={padding}
        onChange={(sides) => updateColumn(id, { padding: sides })}
      />
      <PropertySelect
        label={t('bValign')}
        value={valign}
        options={[
          ['top', t('bValignTop')],
          ['middle', t('bValignMiddle')],
          ['bottom', t('bValignBottom')],
        ]}
        onChange={(place) => updateColumn(id, { valign: place === 'top' ? undefined : place })}
      />
    </>
  );
}
