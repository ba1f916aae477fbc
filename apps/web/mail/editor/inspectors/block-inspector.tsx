/*
 * Edits one block of the mail: first the fields that suit its type, then padding where the block
 * has that key, then the frame, the phone overrides, and visibility with deletion. The shown
 * values come from the `block` prop, and edits go to the store as patches under the block's id.
 * Typed edits pass `true` as a third argument to `updateBlock`, chosen ones leave it out, and the
 * frame passes on its own flag.
 */
import type { ComponentType } from 'react';
import type { BlockType, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import { USUAL_PADDING } from '#rules/mail/design/block-looks.ts';
import type { BlockFieldsProps } from './block-fields.tsx';
import { BoxEditor } from './box-editor.tsx';
import { ButtonFields, MenuFields, SocialFields } from './button-social-and-menu-fields.tsx';
import { DividerFields, HtmlFields, SpacerFields } from './divider-spacer-and-html-fields.tsx';
import { MobileOverrideEditor } from './mobile-override-editor.tsx';
import { ImageFields, LogoFields } from './picture-fields.tsx';
import { FooterFields, HeadingFields, TextFields, UnsubscribeFields } from './text-fields.tsx';
import { VisibilityField } from './visibility-field.tsx';

/**
 * The mapped type demands an entry for every `BlockType`, and one whose props fit that type, so a
 * new block type doesn't compile until it has its fields here.
 */
const FIELDS: { [Type in BlockType]: ComponentType<BlockFieldsProps<Type>> } = {
  heading: HeadingFields,
  text: TextFields,
  image: ImageFields,
  button: ButtonFields,
  divider: DividerFields,
  spacer: SpacerFields,
  social: SocialFields,
  logo: LogoFields,
  menu: MenuFields,
  html: HtmlFields,
  footer: FooterFields,
  unsubscribe: UnsubscribeFields,
};

export function BlockInspector({
  block,
  isProtected,
}: {
  block: EmailBlock;
  isProtected: boolean;
}) {
  const { id, type } = block;
  const { t } = useEditorText();
  const { updateBlock, deleteBlock } = mailBuilderStore.getState();
  // Looking up by a union gives a union of components, which TypeScript can't match with `block`.
  // The cast holds because `type` was read from the same block that is passed on.
  const Fields = FIELDS[type] as ComponentType<BlockFieldsProps>;
  return (
    <>
      <Fields
        block={block}
        onType={(patch) => updateBlock(id, patch, true)}
        onChoose={(patch) => updateBlock(id, patch)}
      />
      {'padding' in block && (
        <PropertyPaddingInput
          value={block.padding}
          onChange={(padding) => updateBlock(id, { padding })}
          fallback={USUAL_PADDING[type]}
        />
      )}
      <BoxEditor value={block.box} onChange={(box, merge) => updateBlock(id, { box }, merge)} />
      <MobileOverrideEditor
        block={block}
        isProtected={isProtected}
        onChange={(mobile) => updateBlock(id, { mobile })}
      />
      <VisibilityField
        hidden={block.hidden}
        isProtected={isProtected}
        onChange={(hidden) => updateBlock(id, { hidden })}
        deleteLabel={t('bDeleteBlock')}
        onDelete={() => deleteBlock(id)}
      />
    </>
  );
}
