import { useMemo } from 'react';
import { SaveOrReadOnly } from '#admin/console/console-parts.tsx';
import { useStoredForm } from '#admin/console/use-stored-form.ts';
import { Form } from '#admin/settings/form-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyProfile } from '#contracts/company/admin.ts';
import type { Language } from '#contracts/language.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { labelOf, ORGANIZATION_STATUS_LABELS } from '#core/administration/label-maps.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { TimezoneSelect } from '#core/kit/dates/timezone-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { LANGUAGE_OPTIONS } from '#core/texts/language-options.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { regionOptions } from './region-rules.ts';

const STATUS_TONES = { active: 'success', restricted: 'warning', suspended: 'danger' } as const;

export function CompanyProfilePage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const profile = useResource(() => productApi.admin(organizationId).profile(), [organizationId]);
  return (
    <AdminPageFrame path="company/profile" lead={s('profileLead')}>
      <ResourceView resource={profile} keep>
        {(loaded) => (
          <div className="ad-with-aside">
            <CompanyProfileForm profile={loaded} onSaved={profile.reload} />
            <DetailsCard {...loaded} />
          </div>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

function CompanyProfileForm({ profile, onSaved }: { profile: CompanyProfile; onSaved(): void }) {
  const { s, language } = useSettingsText();
  const api = productApi.admin(useWorkspace().organizationId);
  const { canManage } = profile;
  const stored = fieldsOf(profile);
  const fetchNewest = () => api.profile().then(fieldsOf);
  const { field, save, error, busy, isSaved } = useStoredForm(
    stored,
    fetchNewest,
    onSaved,
    'company',
  );
  const regions = useRegionOptions(language, stored.country);

  async function send(values: typeof stored) {
    await api.setProfile({ ...values, name: values.name.trim() });
    await useSessionStore.getState().load();
  }

  return (
    <Card>
      <Form aria-label={s('pProfile')} onSend={() => save(send)}>
        <Field label={s('companyName')}>
          <TextInput
            required
            minLength={2}
            maxLength={120}
            disabled={!canManage}
            {...field('name')}
          />
        </Field>
        <div className="st-pair">
          <Field label={s('language')}>
            <Select<Language>
              options={LANGUAGE_OPTIONS}
              disabled={!canManage}
              {...field('locale')}
            />
          </Field>
          <Field label={s('adCountry')}>
            <Select options={regions} disabled={!canManage} {...field('country')} />
          </Field>
        </div>
        <Field label={s('timezone')}>
          <TimezoneSelect label={s('timezone')} disabled={!canManage} {...field('timezone')} />
        </Field>
        <ErrorLine error={error} />
        <SaveOrReadOnly {...{ canManage, busy, isSaved }} />
      </Form>
    </Card>
  );
}

function fieldsOf({ name, locale, timezone, country }: CompanyProfile) {
  return { name, locale, timezone, country: country.toUpperCase() };
}

function useRegionOptions(language: Language, current: string) {
  return useMemo(() => regionOptions(language, current), [language, current]);
}

function DetailsCard({ status, createdAt, slug }: CompanyProfile) {
  const { s, language } = useSettingsText();
  const items = [
    {
      label: s('companyStatus'),
      value: (
        <Chip dot tone={STATUS_TONES[status]}>
          {labelOf(s, ORGANIZATION_STATUS_LABELS, status)}
        </Chip>
      ),
    },
    { label: s('createdAt'), value: formatMediumDate(createdAt, language) },
    {
      label: s('adAddress'),
      value: <bdi dir="ltr">{`${new URL(serviceOrigin()).host}/${slug}`}</bdi>,
    },
  ];
  return (
    <Card title={s('details')}>
      <KeyValueList items={items} />
    </Card>
  );
}
