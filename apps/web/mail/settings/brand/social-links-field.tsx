/*
 * Edits the brand's social links without holding them. A change, a removal and an addition each
 * hand a whole new array to onChange and leave the given one untouched, so the parent's draft is
 * not altered behind its back.
 */
import { Plus } from 'lucide-react';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { BRAND_SOCIAL_KINDS, type MailBrand } from '#contracts/mail/settings/brand.ts';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { LinkInput } from '#core/kit/forms/link-input.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useSettingsText } from '#mail/settings/settings-texts.ts';

/**
 * At twelve links the button for adding goes away, and it returns at eleven. A longer list is
 * still shown in full and can be shortened.
 */
const MOST_LINKS = 12;

type SocialLinks = MailBrand['socialLinks'];

interface SocialLinksFieldProps {
  links: SocialLinks;
  onChange(links: SocialLinks): void;
}

export function SocialLinksField({ links, onChange }: SocialLinksFieldProps) {
  const { t } = useSettingsText();
  // Replaces one link by its position and keeps its other fields. With two links, change(1, { url:
  // 'b' }) leaves the first as it is and gives the second the new url under its old network.
  const change = (index: number, changes: Partial<SocialLinks[number]>) =>
    onChange(links.map((link, at) => (at === index ? { ...link, ...changes } : link)));
  // A new link starts as a website with an empty url. If it is left blank, brandToSave drops it on
  // saving, so an unused row does no harm.
  return (
    <FieldGroup label={t('socialLinks')}>
      {links.map(({ network, url }, index) => (
        <div key={index} className="mail-brand-link">
          <Field label={t('network')}>
            <Select
              value={network}
              onChange={(chosen) => change(index, { network: chosen })}
              options={BRAND_SOCIAL_KINDS.map((kind) => ({
                value: kind,
                label: t(`network_${kind}`),
              }))}
            />
          </Field>
          <Field label={t('link')}>
            <LinkInput
              type="url"
              maxLength={MAX_WEB_ADDRESS_LENGTH}
              value={url}
              onChange={(typed) => change(index, { url: typed })}
            />
          </Field>
          <Button variant="danger" onClick={() => onChange(links.toSpliced(index, 1))}>
            {t('remove')}
          </Button>
        </div>
      ))}
      {links.length < MOST_LINKS && (
        <SecondaryButton
          size="sm"
          icon={<Plus />}
          onClick={() => onChange([...links, { network: 'website', url: '' }])}
        >
          {t('addLink')}
        </SecondaryButton>
      )}
    </FieldGroup>
  );
}
