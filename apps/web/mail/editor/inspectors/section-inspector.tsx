/*
 * Edits one section: its background, picture, padding, values for mobile, visibility and deletion.
 * The section comes in through props and is not copied into local state; each field sends a small
 * patch to the store, and the new value returns with the next render. The mobile fields work one
 * level deeper, merging their patch into the whole override before handing it up as a single
 * `mobile` value. `isProtected` is decided by the caller and passed on to the mobile and
 * visibility fields.
 */
import type { EmailSection, SectionMobileOverride } from '#contracts/mail/design/email-document.ts';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import { PropertyColorInput, PropertyTextInput } from '#mail/editor/fields/property-inputs.tsx';
import { MobileFold } from './mobile-fold.tsx';
import { withoutEmptyEntries } from './override-rules.ts';
import { VisibilityField } from './visibility-field.tsx';

interface SectionInspectorProps {
  section: EmailSection;
  isProtected: boolean;
}

export function SectionInspector({ section, isProtected }: SectionInspectorProps) {
  const { t } = useEditorText();
  // The selector subscribes to this one setting, so other edits to the document do not rerender
  // the inspector through it. It is the colour handed to the field as fallback where the section
  // has none of its own.
  const usual = mailBuilderStore(({ document }) => document?.settings.contentBackground);
  const { updateSection, deleteSection } = mailBuilderStore.getState();
  // A patch names just the fields that change. Emptied optional values go in as `undefined`, not
  // as an empty string or false, so "not set" has one form in the document.
  const change = (patch: Partial<EmailSection>) => updateSection(section.id, patch);
  return (
    <>
      <PropertyColorInput
        label={t('bSectionBackground')}
        value={section.background}
        fallback={usual}
        onChange={(background) => change({ background })}
        optional
      />
      <PropertyTextInput
        label={t('bBackgroundImage')}
        dir="ltr"
        value={section.backgroundImage ?? ''}
        onChange={(address) => change({ backgroundImage: address || undefined })}
        maxLength={MAX_WEB_ADDRESS_LENGTH}
      />
      <CheckField
        label={t('bFullWidthBackground')}
        checked={section.fullWidth === true}
        onChange={(fullWidth) => change({ fullWidth: fullWidth || undefined })}
      />
      <PropertyPaddingInput value={section.padding} onChange={(padding) => change({ padding })} />
      <SectionMobileFields
        mobile={section.mobile}
        isProtected={isProtected}
        onChange={(mobile) => change({ mobile })}
      />
      <VisibilityField
        hidden={section.hidden}
        isProtected={isProtected}
        onChange={(hidden) => change({ hidden })}
        deleteLabel={t('bDeleteSection')}
        onDelete={() => deleteSection(section.id)}
      />
    </>
  );
}

interface SectionMobileFieldsProps {
  mobile: SectionMobileOverride | undefined;
  isProtected: boolean;
  /**
   * Receives the complete override and not a patch, since the section replaces its `mobile` value
   * as a whole.
   */
  onChange(mobile: SectionMobileOverride | undefined): void;
}

function SectionMobileFields({ mobile, isProtected, onChange }: SectionMobileFieldsProps) {
  const { t } = useEditorText();
  // The spread keeps the other entries, and an `undefined` in the patch still overwrites. Clearing
  // the colour of an override with padding and background gives the same padding and `background:
  // undefined`, which `withoutEmptyEntries` then gets to tidy. A missing `mobile` spreads as
  // nothing, so the first entry needs no special case.
  const change = (patch: SectionMobileOverride) =>
    onChange(withoutEmptyEntries({ ...mobile, ...patch }));
  return (
    <MobileFold mobile={mobile} isProtected={isProtected} onHide={(hidden) => change({ hidden })}>
      <PropertyPaddingInput value={mobile?.padding} onChange={(padding) => change({ padding })} />
      <PropertyColorInput
        label={t('bSectionBackground')}
        value={mobile?.background}
        onChange={(background) => change({ background })}
        optional
      />
    </MobileFold>
  );
}
