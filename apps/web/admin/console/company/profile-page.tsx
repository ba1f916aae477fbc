/*
 * Shows the company's profile as a form, with fixed details beside it. The loaded profile feeds
 * both, and its version goes back with each save. After a save the session is loaded again as
 * well, because the profile is also used outside this page. Those who may not manage the company
 * see the same fields, disabled.
 */
import { useMemo } from 'react';
import { SaveOrReadOnly } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { CompanyProfile } from '#contracts/company/admin.ts';
import type { Language } from '#contracts/language.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { labelOf, ORGANIZATION_STATUS_LABELS } from '#core/administration/label-maps.ts';
import { TimezoneSelect } from '#core/kit/dates/timezone-select.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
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
import { fieldsOf } from '#rules/records/fields-of.ts';
import { formatMediumDate, joinNames } from '#rules/texts/formats.ts';
import { regionOptions } from './region-rules.ts';

/**
 * DetailsCard looks the status up here without a fallback, so a new status needs a tone of its
 * own.
 */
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
            <CompanyProfileForm profile={loaded} reload={profile.reload} />
            <DetailsCard {...loaded} />
          </div>
        )}
      </ResourceView>
    </AdminPageFrame>
  );
}

/**
 * The form works on its own values and takes the profile as the starting point. canManage disables
 * each field and also decides whether the foot shows a save button or a note.
 */
function CompanyProfileForm({ profile, reload }: { profile: CompanyProfile; reload(): void }) {
  const { s, language } = useSettingsText();
  const api = productApi.admin(useWorkspace().organizationId);
  const { canManage } = profile;
  // The values of the region options are in upper case. A stored "ae" has to become "AE" to meet
  // its option, or regionOptions would add "ae" as an extra entry labelled with the bare code.
  const country = profile.country.toUpperCase();
  // The country is set apart from the copied fields so that the form holds the upper-case code and
  // not the stored spelling.
  const form = useVersionedForm({
    values: { ...fieldsOf(profile, 'name', 'locale', 'timezone'), country },
    version: profile.version,
    loaded: profile,
    keptAs: 'company',
    // Both steps are awaited, so the form's save lasts until the session is up to date. The name
    // is trimmed just for the request: " Acme " is sent as "Acme". The version tells the service
    // which state of the profile the changes were based on.
    async save(values, version) {
      await api.setProfile({ ...values, name: values.name.trim() }, { seen: { version } });
      // Must follow the request, since a session loaded before it could still hold the old
      // profile.
      await useSessionStore.getState().load();
    },
    reload,
  });
  // Takes the saved country and not the one being picked. A code that the platform does not name
  // thus stays in the list after another was chosen, and the user can go back to it.
  const regions = useRegionOptions(language, country);

  return (
    <Card>
      <Form className="st-stack" aria-label={s('pProfile')} onSend={form.save}>
        <Field label={s('companyName')}>
          <TextInput
            required
            minLength={2}
            maxLength={120}
            disabled={!canManage}
            {...form.field('name')}
          />
        </Field>
        <div className="st-pair">
          <Field label={s('language')}>
            <Select<Language>
              options={LANGUAGE_OPTIONS}
              disabled={!canManage}
              {...form.field('locale')}
            />
          </Field>
          <Field label={s('adCountry')}>
            <Select options={regions} disabled={!canManage} {...form.field('country')} />
          </Field>
        </div>
        <Field label={s('timezone')} hint={<OwnZones {...profile} />}>
          <TimezoneSelect label={s('timezone')} disabled={!canManage} {...form.field('timezone')} />
        </Field>
        <FormProblem form={form} />
        <SaveOrReadOnly canManage={canManage} busy={form.busy} isSaved={form.isSaved} />
      </Form>
    </Card>
  );
}

/** What did not follow when the company's time zone changed. */
function OwnZones({ ownZones = [] }: Pick<CompanyProfile, 'ownZones'>) {
  const { s, language } = useSettingsText();
  const labels = { booking: 'bookingHours', office: 'officeHours' } as const;
  // A booking entry named Sales in America/New_York becomes "Sales’s booking hours (America/New
  // York)". A kind other than booking or office is shown by its bare name.
  const named = ownZones.map(({ kind, name, timezone }) => {
    const label = kind === 'booking' || kind === 'office' ? s(labels[kind], { name }) : name;
    return `${label} (${timezone.replaceAll('_', ' ')})`;
  });
  // Without such hours there is no hint at all, instead of a sentence that ends after its colon.
  if (named.length === 0) return null;
  // The office label has no place for a name, so two public offices in Asia/Dubai give the same
  // words. The set keeps one of them and leaves the order as it was.
  return s('ownZones', { hours: joinNames([...new Set(named)], language) });
}

/**
 * regionOptions tries 26 × 26 = 676 codes and sorts the names, so the list is kept until the
 * language or the saved country changes.
 */
function useRegionOptions(language: Language, current: string) {
  return useMemo(() => regionOptions(language, current), [language, current]);
}

function DetailsCard({ status, createdAt, slug }: CompanyProfile) {
  const { s, language } = useSettingsText();
  // The address is the host of the service, with its port if it has an unusual one, then the slug.
  // It is isolated from left to right so that Arabic text around it cannot reorder its parts.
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
