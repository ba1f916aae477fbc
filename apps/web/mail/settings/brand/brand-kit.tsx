/*
 * Loads the brand, lets it be edited as one draft and sends it back cleaned of stray blanks and
 * empty links. The loaded record seeds a versioned form; the name, the logo, the look and the
 * links all report partial changes through the form's change. The preview is drawn from the same
 * draft, so it follows edits before they are saved. On saving, the draft goes through brandToSave
 * and travels with the version that the form hands over.
 */
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { LinkInput } from '#core/kit/forms/link-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { useSettingsApi } from '#mail/settings/settings-api.ts';
import { SettingsFormView } from '#mail/settings/settings-form.tsx';
import { useSettingsText } from '#mail/settings/settings-texts.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { BrandLook } from './brand-look.tsx';
import { LogoField } from './logo-field.tsx';
import { SocialLinksField } from './social-links-field.tsx';

export function BrandKit() {
  const api = useSettingsApi();
  const brand = useResource(() => api.brand(), [api]);
  return (
    <ResourceView resource={brand} keep>
      {(loaded) => <BrandKitForm loaded={loaded} reload={brand.reload} />}
    </ResourceView>
  );
}

function BrandKitForm({ loaded, reload }: { loaded: MailBrand; reload(): void }) {
  const { t } = useSettingsText();
  const api = useSettingsApi();
  // The logo field takes this as its own disabled flag, besides the editable that the form view
  // gets.
  const editable = useMay()('marketing.update');
  const form = useVersionedForm({
    values: loaded,
    version: loaded.version,
    keptAs: 'mail-brand',
    isSettings: true,
    loaded,
    // The version stands after the spread, so the one the form passes is the one that is sent;
    // brandToSave itself picks none.
    save: (values, version) => api.saveBrand({ ...brandToSave(values), version }),
    reload,
  });
  const { values, change } = form;
  return (
    <SettingsFormView form={form} editable={editable}>
      <Card title={t('brandIdentity')}>
        <div className="app-form">
          <Field label={t('companyName')}>
            <TextInput
              dir="auto"
              maxLength={180}
              value={values.companyName}
              onChange={(companyName) => change({ companyName })}
            />
          </Field>
          <LogoField brand={values} onChange={change} disabled={!editable} />
          <BrandLook brand={values} onChange={change} />
          <BrandPreview brand={values} />
        </div>
      </Card>
      <Card title={t('brandDetails')}>
        <div className="app-form">
          <Field label={t('website')}>
            <LinkInput
              type="url"
              maxLength={MAX_WEB_ADDRESS_LENGTH}
              value={values.website ?? ''}
              onChange={(website) => change({ website })}
            />
          </Field>
          <SocialLinksField
            links={values.socialLinks}
            onChange={(socialLinks) => change({ socialLinks })}
          />
        </div>
      </Card>
    </SettingsFormView>
  );
}

/**
 * Builds the record field by field, so a new brand field is not sent until it is named here. The
 * address has no input on this form, yet it is sent along so that a save carries the loaded one.
 * An address of two blanks for the website trims to an empty string, which || turns into null.
 * Links are trimmed before the filter, since a url of one blank would otherwise pass it: urls ' a
 * ' and ' ' leave a single link with 'a'.
 */
function brandToSave({ logoUrl, website, socialLinks, ...brand }: MailBrand): MailBrand {
  return {
    ...fieldsOf(brand, 'logoMediaId', 'primaryColor', 'secondaryColor', 'buttonStyle', 'fontStack'),
    companyName: brand.companyName.trim(),
    address: brand.address.trim(),
    logoUrl: logoUrl?.trim() || null,
    website: website?.trim() || null,
    socialLinks: socialLinks
      .map(({ network, url }) => ({ network, url: url.trim() }))
      .filter(({ url }) => url),
  };
}

/** How mail with this brand begins. */
function BrandPreview({ brand }: { brand: MailBrand }) {
  const { t } = useSettingsText();
  const { companyName, primaryColor, secondaryColor, buttonStyle, fontStack } = brand;
  const { textColor, radius } = buttonStyle;
  // Hidden from screen readers, as it repeats what the fields above already say. React reads a
  // plain number for borderRadius as pixels, so a radius of 8 becomes 8px.
  return (
    <div className="mail-brand-preview" aria-hidden="true" style={{ fontFamily: fontStack }}>
      <strong style={{ color: primaryColor }}>{companyName || t('companyName')}</strong>
      <span style={{ background: secondaryColor, color: textColor, borderRadius: radius }}>
        {t('sampleButton')}
      </span>
    </div>
  );
}
