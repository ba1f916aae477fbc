/*
 * Edits the colours, the button style and the font of a brand without holding any state. Each
 * field shows a value of the brand it is given and reports just the part that changed, which the
 * parent merges into its draft.
 */
import { MAIL_FONT_STACKS } from '#contracts/mail/mail-fonts.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useSettingsText } from '#mail/settings/settings-texts.ts';

interface BrandLookProps {
  brand: MailBrand;
  onChange(changes: Partial<MailBrand>): void;
}

/** Colours, buttons and font. */
export function BrandLook({ brand, onChange }: BrandLookProps) {
  const { t } = useSettingsText();
  // buttonStyle is one nested object shared by two fields, so both copy it whole before they
  // replace their own key. Reporting { radius: 12 } alone would lose the text colour.
  const { primaryColor, secondaryColor, buttonStyle, fontStack } = brand;
  // A brand may hold a font stack that is not on offer. It is then put in front, as the select
  // would otherwise have no option for its value: with stacks A and B, a brand set to C gets C, A,
  // B, and one set to B gets A, B.
  const fonts = MAIL_FONT_STACKS.includes(fontStack)
    ? MAIL_FONT_STACKS
    : [fontStack, ...MAIL_FONT_STACKS];
  return (
    <>
      <div className="mail-brand-colours">
        <ColourField
          label={t('primaryColor')}
          value={primaryColor}
          onChange={(colour) => onChange({ primaryColor: colour })}
        />
        <ColourField
          label={t('secondaryColor')}
          value={secondaryColor}
          onChange={(colour) => onChange({ secondaryColor: colour })}
        />
        <ColourField
          label={t('buttonTextColor')}
          value={buttonStyle.textColor}
          onChange={(textColor) => onChange({ buttonStyle: { ...buttonStyle, textColor } })}
        />
      </div>
      <Field label={t('buttonRadius')}>
        <NumberInput
          required
          decimal
          percent="never"
          min={0}
          max={64}
          value={buttonStyle.radius}
          onChange={(radius) => onChange({ buttonStyle: { ...buttonStyle, radius } })}
        />
      </Field>
      <Field label={t('font')}>
        <Select
          value={fontStack}
          onChange={(font) => onChange({ fontStack: font })}
          options={fonts.map((font) => ({ value: font, label: font }))}
        />
      </Field>
    </>
  );
}

interface ColourFieldProps {
  label: string;
  value: string;
  onChange(colour: string): void;
}

/**
 * The browser's colour input shows a swatch without its code, so the value is written beside it,
 * left to right even on an Arabic page.
 */
function ColourField({ label, value, onChange }: ColourFieldProps) {
  return (
    <Field label={label}>
      <span className="mail-brand-colour">
        <TextInput type="color" value={value} onChange={onChange} />
        <bdi dir="ltr">{value}</bdi>
      </span>
    </Field>
  );
}
