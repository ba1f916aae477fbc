/*
 * Draws a small sample of a brand, its name in the primary colour and a button in the secondary
 * one, purely from the brand it is given; a translated placeholder stands in while the name is
 * empty.
 */
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { useSettingsText } from '#mail/settings/settings-texts.ts';

/** How mail with this brand begins. */
export function BrandPreview({ brand }: { brand: MailBrand }) {
  const { t } = useSettingsText();
  const { companyName, primaryColor, secondaryColor, buttonStyle, fontStack } = brand;
  const { textColor, radius } = buttonStyle;
  return (
    <div className="mail-brand-preview" aria-hidden="true" style={{ fontFamily: fontStack }}>
      <strong style={{ color: primaryColor }}>{companyName || t('companyName')}</strong>
      <span style={{ background: secondaryColor, color: textColor, borderRadius: radius }}>
        {t('sampleButton')}
      </span>
    </div>
  );
}
