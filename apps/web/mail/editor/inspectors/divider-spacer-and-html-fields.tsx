/*
 * Edits the divider, spacer and HTML blocks, each with a few fields that report their changes
 * through `onType`.
 */
import { BLOCK_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { CodeEditor } from '#mail/editor/code/lazy-code-editor.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyNumberInput } from '#mail/editor/fields/property-inputs.tsx';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { type BlockFieldsProps, ColourField } from './block-fields.tsx';

export function DividerFields(props: BlockFieldsProps<'divider'>) {
  const { block, onType } = props;
  const { t } = useEditorText();
  // Thickness and width are optional: emptied, they are passed on as `undefined`. A width lies
  // between 10 and 100 %.
  return (
    <>
      <ColourField {...props} />
      <PropertyNumberInput
        label={t('bThickness')}
        value={block.thickness}
        onChange={(thickness) => onType({ thickness })}
        max={20}
        unit="px"
        optional
      />
      <PropertyNumberInput
        label={t('bWidth')}
        value={block.width}
        onChange={(width) => onType({ width })}
        min={10}
        max={100}
        unit="%"
        optional
      />
    </>
  );
}

export function SpacerFields({ block, onType }: BlockFieldsProps<'spacer'>) {
  const { t } = useEditorText();
  // A spacer needs a height, so an emptied field gives 24 through the parameter's default. A 0 is
  // not `undefined` and would pass as it is.
  return (
    <PropertyNumberInput
      label={t('bHeight')}
      value={block.height}
      onChange={(height = 24) => onType({ height })}
      max={240}
      unit="px"
    />
  );
}

export function HtmlFields({ block, onType }: BlockFieldsProps<'html'>) {
  const { t } = useEditorText();
  // Code beyond the limit is cut off at the end before it is stored, whether typed or pasted.
  // `useReadOnly` is a hook even inside the markup: it must run on every render, so don't move it
  // into a condition.
  return (
    <fieldset className="mail-field-group">
      <legend>{t('bHtmlCode')}</legend>
      <CodeEditor
        className="mail-code-block"
        label={t('bHtmlCode')}
        value={block.html}
        onChange={(html) => onType({ html: html.slice(0, BLOCK_LENGTHS.html) })}
        readOnly={useReadOnly()}
      />
      <small className="app-note">{t('bHtmlHint')}</small>
    </fieldset>
  );
}
