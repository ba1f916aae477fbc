/*
 * Holds the fields for alignment, colour and letter size that the inspectors of several kinds of
 * block can share. Each shows the block's own value and sends back a patch of that one property.
 * Colour and size report through onType, alignment through onChoose, and that choice decides how
 * undo groups the changes. Nothing here writes to the store.
 */
import type { Alignment, BlockOf, BlockType } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import type { BlockPatch } from '#mail/design/store/block-operations.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyAlignInput } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyColorInput, PropertyNumberInput } from '#mail/editor/fields/property-inputs.tsx';
import { LINE_COLOUR, QUIET_COLOUR } from '#rules/mail/design/block-looks.ts';

/** What the fields of one kind of block are given. */
export interface BlockFieldsProps<Type extends BlockType = BlockType> {
  block: BlockOf<Type>;
  /** A run of these is one step of undo. */
  onType(patch: BlockPatch): void;
  /** Each of these is a step of its own. */
  onChoose(patch: BlockPatch): void;
}

/**
 * Lets the fields read these three values from a block without first asking for its kind; each may
 * be absent.
 */
type Lettered = BlockFieldsProps & {
  block: {
    align?: Alignment | undefined;
    color?: string | undefined;
    fontSize?: number | undefined;
  };
};

export function AlignField({ block, onChoose }: Pick<Lettered, 'block' | 'onChoose'>) {
  return <PropertyAlignInput value={block.align} onChange={(align) => onChoose({ align })} />;
}

export function ColourField({ block, onType }: Pick<Lettered, 'block' | 'onType'>) {
  const { t } = useEditorText();
  // Needed only for the fallback colour, which is left out while no document is there.
  const settings = mailBuilderStore(({ document }) => document?.settings);
  return (
    <PropertyColorInput
      label={t('bColor')}
      value={block.color}
      fallback={settings && usualColour(block.type, settings)}
      onChange={(color) => onType({ color })}
      optional
    />
  );
}

/** What a block is drawn with that has no colour of its own. */
function usualColour(type: BlockType, settings: EmailDocumentSettings): string {
  if (type === 'heading') return settings.headingColor;
  if (type === 'button') return settings.button.color;
  if (type === 'social' || type === 'menu') return settings.linkColor;
  if (type === 'divider') return LINE_COLOUR;
  // Kinds not named above end here: a footer gets the quiet colour, a text the text colour of the
  // settings.
  return type === 'text' ? settings.textColor : QUIET_COLOUR;
}

/**
 * The caller sets the upper limit; small print stops at 48.
 */
export function FontSizeField({
  block,
  onType,
  max,
}: Pick<Lettered, 'block' | 'onType'> & { max: number }) {
  const { t } = useEditorText();
  return (
    <PropertyNumberInput
      label={t('bFontSize')}
      value={block.fontSize}
      onChange={(fontSize) => onType({ fontSize })}
      max={max}
      unit="px"
      optional
    />
  );
}

/** The look that menus and small print share. */
export function SmallPrintFields(props: Lettered) {
  // Each field takes from the shared props only the callback it needs.
  return (
    <>
      <AlignField {...props} />
      <ColourField {...props} />
      <FontSizeField {...props} max={48} />
    </>
  );
}
