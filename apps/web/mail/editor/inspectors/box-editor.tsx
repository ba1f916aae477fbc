/*
 * Edits the optional frame of a block: margin, border, radius and background. Each field reports a
 * part, which is laid over the current box, cleaned of unset entries and handed on as a whole new
 * box. The border fields hang on the width: without a border there is neither colour nor style to
 * edit.
 */
import type { BlockBox } from '#contracts/mail/design/email-blocks.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertySelect } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import { PropertyColorInput, PropertyNumberInput } from '#mail/editor/fields/property-inputs.tsx';
import { LINE_COLOUR as LINE } from '#rules/mail/design/block-looks.ts';
import { withoutEmptyEntries } from './override-rules.ts';

interface BoxEditorProps {
  /**
   * `undefined` means the block has no frame, both here and in what `onChange` reports.
   */
  value: BlockBox | undefined;
  /** `merge` is for colours, of which a drag reports every point. */
  onChange(box: BlockBox | undefined, merge?: boolean): void;
}

/** The frame around a block. Without an entry left there is none. */
export function BoxEditor({ value: box = {}, onChange }: BoxEditorProps) {
  const { t } = useEditorText();
  const { border } = box;
  // Cleaning looks at the top entries of the box only. With `{ radius: 8 }`, an emptied radius
  // gives `{ radius: undefined }`, then no entries, so `undefined` is reported. A radius of 0 is
  // neither unset nor false and stays.
  const change = (patch: Partial<BlockBox>, merge = false) =>
    onChange(withoutEmptyEntries({ ...box, ...patch }), merge);
  // A width of 0 or an emptied one removes the whole border, colour and style included. A first
  // width of 2 gives `{ width: 2, color: LINE }`, so a border has a colour from the start.
  return (
    <details className="mail-more-fields">
      <summary>{t('stBox')}</summary>
      <PropertyPaddingInput
        label={t('stMargin')}
        value={box.margin}
        onChange={(margin) => change({ margin })}
      />
      <PropertyNumberInput
        label={t('stBorderWidth')}
        value={border?.width}
        onChange={(width) =>
          change({ border: width ? { ...border, width, color: border?.color ?? LINE } : undefined })
        }
        max={20}
        unit="px"
        optional
      />
      {border && (
        <>
          <PropertyColorInput
            label={t('stBorderColor')}
            value={border.color}
            onChange={(color = LINE) => change({ border: { ...border, color } }, true)}
          />
          <PropertySelect
            label={t('stBorderStyle')}
            value={border.style ?? 'solid'}
            options={[
              ['solid', t('stBorderSolid')],
              ['dashed', t('stBorderDashed')],
              ['dotted', t('stBorderDotted')],
            ]}
            onChange={(style) => change({ border: { ...border, style } })}
          />
        </>
      )}
      <PropertyNumberInput
        label={t('stBoxRadius')}
        value={box.radius}
        onChange={(radius) => change({ radius })}
        max={64}
        unit="px"
        optional
      />
      <PropertyColorInput
        label={t('stBoxBackground')}
        value={box.background}
        onChange={(background) => change({ background }, true)}
        optional
      />
    </details>
  );
}
