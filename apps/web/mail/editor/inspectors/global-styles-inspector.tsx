/*
 * Edits the settings that hold for the whole mail: width, colours, type, direction, language and
 * the usual look of buttons. They are read from the store through a selector, and every change
 * goes back as a patch through `updateSettings`, so the fields show what the store holds. Changes
 * to the button settings are first laid over the current ones. Without a loaded document nothing
 * is shown.
 */
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertySelect } from '#mail/editor/fields/choice-inputs.tsx';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import {
  PropertyColorInput,
  PropertyNumberInput,
  PropertyTextInput,
} from '#mail/editor/fields/property-inputs.tsx';
import { useReadOnly } from '#mail/editor/use-read-only.ts';

/**
 * Pairs a setting with the text of its label, in the order the fields appear. `as const` keeps the
 * names literal, so that `settings[name]` and `t(label)` are checked; a further colour needs just
 * a line here.
 */
const COLOURS = [
  ['pageBackground', 'bPageBackground'],
  ['contentBackground', 'bContentBackground'],
  ['textColor', 'bTextColor'],
  ['headingColor', 'bHeadingColor'],
  ['linkColor', 'bLinkColor'],
] as const;

/** The look of the whole mail. */
export function GlobalStylesInspector() {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  // Subscribes to the settings alone. `updateSettings` is taken from `getState()` instead, as an
  // action needs no subscription.
  const settings = mailBuilderStore(({ document }) => document?.settings);
  const { updateSettings } = mailBuilderStore.getState();
  // Must stay below the hooks: React needs the same hooks on every render, also on the one in
  // which a document first appears.
  if (!settings) return null;
  const change = (patch: Partial<EmailDocumentSettings>) => updateSettings(patch);
  const { button } = settings;
  // The button settings are one nested entry, so a patch has to carry all of them. A new radius of
  // 8 sends `{ button: { ...button, radius: 8 } }`; sending the radius alone would leave the other
  // entries out of the patch.
  const changeButton = (patch: Partial<typeof button>) =>
    change({ button: { ...button, ...patch } });
  // A disabled fieldset disables the native form controls within it, the nested button group
  // included, so read-only needs no handling per field. Any language other than `ar` is shown as
  // `en`, but is only overwritten when someone chooses. In the button group an emptied colour or
  // number falls back to its current value, so those settings don't become unset.
  return (
    <fieldset className="mail-inspector-fields" disabled={readOnly} aria-label={t('bStylesGlobal')}>
      <PropertyNumberInput
        label={t('bContentWidth')}
        value={settings.contentWidth}
        onChange={(contentWidth) => change({ contentWidth })}
        min={320}
        max={800}
        unit="px"
      />
      {COLOURS.map(([name, label]) => (
        <PropertyColorInput
          key={name}
          label={t(label)}
          value={settings[name]}
          onChange={(colour) => change({ [name]: colour })}
        />
      ))}
      <PropertyTextInput
        label={t('bFontFamily')}
        dir="ltr"
        value={settings.fontFamily}
        onChange={(fontFamily) => change({ fontFamily })}
        maxLength={200}
      />
      <PropertyNumberInput
        label={t('bBaseFontSize')}
        value={settings.fontSize}
        onChange={(fontSize) => change({ fontSize })}
        min={10}
        max={32}
        unit="px"
      />
      <PropertyNumberInput
        label={t('bLineHeight')}
        value={settings.lineHeight}
        onChange={(lineHeight) => change({ lineHeight })}
        min={1}
        max={2.5}
        step={0.1}
      />
      <PropertySelect
        label={t('bDirection')}
        value={settings.direction}
        options={[
          ['ltr', t('bDirectionLtr')],
          ['rtl', t('bDirectionRtl')],
        ]}
        onChange={(direction) => change({ direction })}
      />
      <PropertySelect
        label={t('bLanguage')}
        value={settings.language === 'ar' ? 'ar' : 'en'}
        options={[
          ['en', t('bAiLangEn')],
          ['ar', t('bAiLangAr')],
        ]}
        onChange={(language) => change({ language })}
      />
      <fieldset className="mail-field-group">
        <legend>{t('bButtonDefaults')}</legend>
        <PropertyColorInput
          label={t('bBackground')}
          value={button.background}
          onChange={(background = button.background) => changeButton({ background })}
        />
        <PropertyColorInput
          label={t('bColor')}
          value={button.color}
          onChange={(color = button.color) => changeButton({ color })}
        />
        <PropertyNumberInput
          label={t('bRadius')}
          value={button.radius}
          onChange={(radius = button.radius) => changeButton({ radius })}
          max={64}
          unit="px"
        />
        <PropertyNumberInput
          label={t('bFontSize')}
          value={button.fontSize}
          onChange={(fontSize = button.fontSize) => changeButton({ fontSize })}
          max={48}
          unit="px"
        />
        <PropertyPaddingInput
          label={t('bInnerPadding')}
          value={button.padding}
          onChange={(padding) => changeButton({ padding })}
        />
      </fieldset>
    </fieldset>
  );
}
