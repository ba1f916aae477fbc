/*
 * Edits what a phone shows differently for one block: hiding, alignment, text size, padding, width
 * and height, each offered only where it applies to the block's type, save for hiding. Changes are
 * laid over the present overrides and cleaned, so an override that no longer holds anything is
 * reported as `undefined`.
 */
import type { BlockMobileOverride, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyAlignInput } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import { PropertyNumberInput } from '#mail/editor/fields/property-inputs.tsx';
import { BLOCK_FIELD_SUPPORT } from '#rules/mail/design/block-rules.ts';
import { MobileFold } from './mobile-fold.tsx';
import { withoutEmptyEntries } from './override-rules.ts';

interface MobileOverrideEditorProps {
  block: EmailBlock;
  isProtected: boolean;
  onChange(mobile: BlockMobileOverride | undefined): void;
}

export function MobileOverrideEditor({ block, isProtected, onChange }: MobileOverrideEditorProps) {
  const { t } = useEditorText();
  // The empty default only spares the fields below a check. `MobileFold` and the reset button look
  // at `block.mobile` itself, since they must tell an absent override from a present one.
  const { type, mobile = {} } = block;
  const has = (field: keyof typeof BLOCK_FIELD_SUPPORT) =>
    BLOCK_FIELD_SUPPORT[field].includes(type);
  // Switching off the only entry removes the override: `{ hidden: true }` with `{ hidden: false }`
  // leaves nothing, as `false` is dropped like `undefined`. A number 0 is kept.
  const change = (patch: BlockMobileOverride) =>
    onChange(withoutEmptyEntries({ ...mobile, ...patch }));
  const size = { max: 1200, unit: 'px', optional: true } as const;
  // Height is offered for spacers and for images with a crop, so it disappears once the crop is
  // switched off. Reset reports `undefined` directly and thus drops all overrides at once.
  return (
    <MobileFold
      mobile={block.mobile}
      isProtected={isProtected}
      onHide={(hidden) => change({ hidden })}
    >
      {has('align') && (
        <PropertyAlignInput value={mobile.align} onChange={(align) => change({ align })} />
      )}
      {has('fontSize') && (
        <PropertyNumberInput
          label={t('bFontSize')}
          value={mobile.fontSize}
          onChange={(fontSize) => change({ fontSize })}
          max={96}
          unit="px"
          optional
        />
      )}
      {has('padding') && (
        <PropertyPaddingInput value={mobile.padding} onChange={(padding) => change({ padding })} />
      )}
      {(type === 'image' || type === 'logo') && (
        <PropertyNumberInput
          label={t('stMobileWidth')}
          value={mobile.width}
          onChange={(width) => change({ width })}
          {...size}
        />
      )}
      {(type === 'spacer' || (type === 'image' && block.crop)) && (
        <PropertyNumberInput
          label={t('stMobileHeight')}
          value={mobile.height}
          onChange={(height) => change({ height })}
          {...size}
        />
      )}
      {block.mobile && (
        <Button size="sm" onClick={() => onChange(undefined)}>
          {t('stMobileReset')}
        </Button>
      )}
    </MobileFold>
  );
}
