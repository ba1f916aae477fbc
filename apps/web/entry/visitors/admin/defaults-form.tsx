import type { FormEvent } from 'react';
import type { VisitorSettings } from '#contracts/visitors/public-office.ts';
import type {
  VisitorAreaRecord,
  VisitorSettingsRecord,
} from '#contracts/visitors/visitor-records.ts';
import { VISITOR_PROFILE_FIELDS } from '#contracts/visitors/vocabulary.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { VISITOR_FIELD_LABELS } from '#entry/visitors/guest-texts.ts';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useCanManageVisitors, useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { FlashMessage } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { DefaultZonesField } from './default-zones-field.tsx';

const DEFAULT_VISIT_LENGTHS = [60, 120, 180, 240, 300, 360, 420, 480];

const PRIVACY_SWITCHES = [
  ['allowFileUploads', 'allowFiles'],
  ['showMemberTitles', 'showTitles'],
  ['showMemberDepartments', 'showDepartments'],
] as const;

type Defaults = Omit<VisitorSettings, 'version'>;

interface VisitorDefaultsFormProps {
  settings: VisitorSettingsRecord;
  zones: readonly VisitorAreaRecord[];
  reload(): void;
}

export function VisitorDefaultsForm({ settings, zones, reload }: VisitorDefaultsFormProps) {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const canManage = useCanManageVisitors();
  const { version, emergencyDisabledAt: _, ...loaded } = settings;
  const form = useVersionedForm<Defaults>({
    values: loaded,
    version,
    keptAs: 'visitor-defaults',
    isSettings: true,
    reload,
    save: (values, version) => visitors.saveSettings({ ...values, version }),
  });
  const { values, change } = form;

  function submit(event: FormEvent) {
    event.preventDefault();
    if (canManage && !form.busy) void form.save();
  }

  return (
    <Card title={v('officeDefaultsTitle')}>
      <form className="app-form" aria-label={v('settingsLead')} onSubmit={submit}>
        <fieldset className="vs-group vs-stack" disabled={!canManage}>
          <CheckField
            label={v('allowOffice')}
            checked={values.officeVisitorsEnabled}
            onChange={(officeVisitorsEnabled) => change({ officeVisitorsEnabled })}
          />
          <AdmissionFields values={values} change={change} />
          <div className="vs-field-row">
            <DefaultZonesField
              key={version}
              zones={zones}
              value={values.defaultZoneIds}
              onChange={(defaultZoneIds) => change({ defaultZoneIds })}
            />
            <ProfileFields values={values} change={change} />
          </div>
          <fieldset className="vs-group">
            <legend>{v('visitorDetailsTitle')}</legend>
            {PRIVACY_SWITCHES.map(([field, label]) => (
              <CheckField
                key={field}
                label={v(label)}
                checked={values[field]}
                onChange={(isOn) => change({ [field]: isOn })}
              />
            ))}
          </fieldset>
        </fieldset>
        <FlashMessage
          message={
            form.isSaved && !form.busy && !form.error && !form.hasConflict && v('settingsSaved')
          }
        />
        <FormProblem form={form} />
        {canManage ? <SaveButton busy={form.busy} /> : <p className="app-note">{v('readOnly')}</p>}
      </form>
    </Card>
  );
}

interface DefaultsPartProps {
  values: Defaults;
  change(changes: Partial<Defaults>): void;
}

function ProfileFields({ values, change }: DefaultsPartProps) {
  const { v } = useVisitorsText();
  return (
    <CheckList
      label={v('profileFields')}
      options={VISITOR_PROFILE_FIELDS.map((value) => ({
        value,
        label: v(VISITOR_FIELD_LABELS[value]),
      }))}
      value={values.profileFields}
      onChange={(profileFields) => change({ profileFields })}
    />
  );
}

function AdmissionFields({ values, change }: DefaultsPartProps) {
  const { v } = useVisitorsText();
  const { count } = useVisitorsFormat();
  // The service takes any length, so the stored one may be none of those on offer.
  const lengths = [...new Set([...DEFAULT_VISIT_LENGTHS, values.defaultVisitMinutes])].sort(
    (a, b) => a - b,
  );
  return (
    <div className="vs-field-row">
      <Field label={v('defaultDuration')}>
        <Select
          value={String(values.defaultVisitMinutes)}
          onChange={(minutes) => change({ defaultVisitMinutes: Number(minutes) })}
          options={lengths.map((minutes) => ({
            value: String(minutes),
            label: v('minutes', { n: count(minutes) }),
          }))}
        />
      </Field>
      <Field label={v('defaultApproval')}>
        <Select
          value={values.defaultApproval}
          onChange={(defaultApproval) => change({ defaultApproval })}
          options={[
            { value: 'host', label: v('approvalHost') },
            { value: 'automatic', label: v('approvalAutomatic') },
          ]}
        />
      </Field>
    </div>
  );
}
