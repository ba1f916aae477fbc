/*
 * Provides the property fields of the four block types made of words: heading, text, footer and
 * unsubscribe. Each component reads its values from the block in its props and reports changes as
 * partial blocks, through `onType` for typed input and `onChoose` for picks and inserted
 * variables. Heading and unsubscribe hold plain text, while text and footer share a rich text
 * field that writes `html`. Length limits come from `BLOCK_LENGTHS` per block type, and smaller
 * fields are shared wherever two types have the same property.
 */
import { useRef } from 'react';
import { BLOCK_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { returnToWriting } from '#mail/editor/canvas/written-words.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertySelect, VariableInsertSelect } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyNumberInput, PropertyTextInput } from '#mail/editor/fields/property-inputs.tsx';
import { RichTextField } from '#mail/editor/fields/rich-text-field.tsx';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import {
  AlignField,
  type BlockFieldsProps,
  ColourField,
  FontSizeField,
  SmallPrintFields,
} from './block-fields.tsx';

/**
 * Serves both ways: it yields the options as strings, and the chosen string is matched against it
 * to get back the number that the block stores.
 */
const LEVELS = [1, 2, 3] as const;

export function HeadingFields(props: BlockFieldsProps<'heading'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  const area = useRef<HTMLTextAreaElement>(null);

  // Puts a variable where the member was writing. The canvas is tried first; otherwise the
  // selection in the panel's own text area decides.
  function insert(tag: string) {
    if (returnToWriting(block.id)) {
      // `insertText` goes through the browser's own editing at the caret, so the canvas sees it
      // like typed input. The return after it keeps the tag from being written a second time
      // through the store.
      document.execCommand('insertText', false, tag);
      return;
    }
    const { text } = block;
    // Without a mounted text area both ends fall back to the length of the text, so the tag is
    // appended. With "Hi you" and "you" selected, the range is 3 to 6: "Hi " stays, the tag
    // replaces "you", and nothing follows.
    const { selectionStart = text.length, selectionEnd = text.length } = area.current ?? {};
    const written = text.slice(0, selectionStart) + tag + text.slice(selectionEnd);
    // `maxLength` limits what a person types, not a value set from code, so the limit has to be
    // applied here as well.
    onChoose({ text: written.slice(0, BLOCK_LENGTHS.heading) });
  }

  return (
    <>
      <PropertyTextInput
        label={t('bTextField')}
        value={block.text}
        onChange={(text) => onType({ text })}
        maxLength={BLOCK_LENGTHS.heading}
        inputRef={area}
        multiline
      />
      <VariableInsertSelect onInsert={insert} />
      <PropertySelect
        label={t('bLevel')}
        value={`${block.level}`}
        options={LEVELS.map((level) => [`${level}`, `H${level}`])}
        onChange={(chosen) => onChoose({ level: LEVELS.find((level) => `${level}` === chosen) })}
      />
      <AlignField {...props} />
      <ColourField {...props} />
      <FontSizeField {...props} max={96} />
      <LineHeightField {...props} />
      <PropertySelect
        label={t('bFontWeight')}
        value={block.fontWeight ?? ''}
        options={[
          ['', t('bDefault')],
          ['normal', t('bWeightNormal')],
          ['bold', t('bWeightBold')],
        ]}
        onChange={(weight) => onChoose({ fontWeight: weight || undefined })}
      />
    </>
  );
}

export function TextFields(props: BlockFieldsProps<'text'>) {
  return (
    <>
      <RichField {...props} max={BLOCK_LENGTHS.text} />
      <AlignField {...props} />
      <ColourField {...props} />
      <FontSizeField {...props} max={72} />
      <LineHeightField {...props} />
    </>
  );
}

export function FooterFields(props: BlockFieldsProps<'footer'>) {
  const { t } = useEditorText();
  return (
    <>
      <RichField {...props} max={BLOCK_LENGTHS.footer} />
      <CheckField
        label={t('bShowAddress')}
        checked={props.block.showAddress}
        onChange={(showAddress) => props.onChoose({ showAddress })}
      />
      <SmallPrintFields {...props} />
    </>
  );
}

/**
 * The two texts differ when emptied: `text` stays an empty string, whereas `preferenceText` is
 * optional and is stored as `undefined`.
 */
export function UnsubscribeFields(props: BlockFieldsProps<'unsubscribe'>) {
  const { block, onType } = props;
  const { t } = useEditorText();
  return (
    <>
      <PropertyTextInput
        label={t('bTextField')}
        value={block.text}
        onChange={(text) => onType({ text })}
        maxLength={BLOCK_LENGTHS.unsubscribe}
      />
      <PropertyTextInput
        label={t('bPreferenceText')}
        hint={t('bPreferenceHint')}
        value={block.preferenceText ?? ''}
        onChange={(text) => onType({ preferenceText: text || undefined })}
        maxLength={BLOCK_LENGTHS.unsubscribe}
      />
      <SmallPrintFields {...props} />
    </>
  );
}

/** In the direction of the mail, not of the page. */
function RichField({ block, onType, max }: BlockFieldsProps<'text' | 'footer'> & { max: number }) {
  // The editor subscribes to the direction alone, and takes left to right as long as no document
  // is loaded.
  const dir = mailBuilderStore(({ document }) => document?.settings.direction ?? 'ltr');
  return (
    <RichTextField
      blockId={block.id}
      value={block.html}
      onChange={(html) => onType({ html: html.slice(0, max) })}
      dir={dir}
      readOnly={useReadOnly()}
    />
  );
}

/**
 * Shared by heading and text, the two block types here with a line height. The value is a number
 * from 0.8 to 3 in steps of 0.1, and it may be left unset.
 */
function LineHeightField({ block, onType }: BlockFieldsProps<'heading' | 'text'>) {
  const { t } = useEditorText();
  return (
    <PropertyNumberInput
      label={t('bLineHeight')}
      value={block.lineHeight}
      onChange={(lineHeight) => onType({ lineHeight })}
      min={0.8}
      max={3}
      step={0.1}
      optional
    />
  );
}
