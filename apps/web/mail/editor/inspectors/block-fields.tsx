import type { Alignment, BlockOf, BlockType } from '#contracts/mail/email-blocks.ts';
import type { BlockPatch } from '#mail/design/store/block-operations.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyAlignInput } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyColorInput, PropertyNumberInput } from '#mail/editor/fields/property-inputs.tsx';

/** What the fields of one kind of block are given. */
export interface BlockFieldsProps<Type extends BlockType = BlockType> {
  block: BlockOf<Type>;
  /** A run of these is one step of undo. */
  onType(patch: BlockPatch): void;
  /** Each of these is a step of its own. */
  onChoose(patch: BlockPatch): void;
}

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
  return (
    <PropertyColorInput
      label={t('bColor')}
      value={block.color}
      onChange={(color) => onType({ color })}
      optional
    />
  );
}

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
  return (
    <>
      <AlignField {...props} />
      <ColourField {...props} />
      <FontSizeField {...props} max={48} />
    </>
  );
}
