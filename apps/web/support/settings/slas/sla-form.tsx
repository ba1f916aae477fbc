/*
 * Drawer form for creating or changing an SLA policy. `useRecordForm` holds the values, starting
 * from the record or from `NEW_SLA`, and takes its checks from `useSlaProblems`. Both targets are
 * stored in minutes, and `DurationField` alone deals with hours and days. The problems found are
 * keyed like the values, so each one reaches its own field.
 */
import type { SlaPolicy } from '#contracts/support/desk-setup.ts';
import type { SlaValues } from '#contracts/support/setup-calls.ts';
import { SETUP_RANGES } from '#contracts/support/support-limits.ts';
import { TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { NumberField, SettingsSwitch } from '#support/settings/kit/fields.tsx';
import { DescriptionField, NameField } from '#support/settings/kit/records/name-fields.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  startingValues,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import type { Named } from '#support/settings/kit/settings-lookups.ts';
import { useFieldProblems } from '#support/settings/kit/use-field-problems.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { DurationField } from './duration-field.tsx';
import { MINUTES_IN } from './duration-rules.ts';

/**
 * A new policy asks for a response within 60 minutes and a resolution within 1440, which already
 * passes the rule that resolution may not come before response. The name is empty on purpose, so
 * that one has to be given.
 */
const NEW_SLA: SlaValues = {
  name: '',
  description: '',
  responseMinutes: MINUTES_IN.hours,
  resolutionMinutes: MINUTES_IN.days,
  priority: null,
  useBusinessHours: false,
  businessHoursId: null,
  pauseWhenWaiting: true,
  warningPercent: 80,
  isDefault: false,
};

export function SlaForm({
  hours,
  ...props
}: RecordFormProps<SlaPolicy> & { hours: readonly Named[] }) {
  const { sa } = useSupportAdminText();
  const form = useRecordForm(props, {
    calls: useSupportApi().slas,
    initial: startingValues(NEW_SLA, props.record),
    problemsOf: useSlaProblems(),
    // Only the name is trimmed; everything else goes out as it stands in the form.
    bodyOf: (values): SlaValues => ({ ...values, name: values.name.trim() }),
  });
  const { values, field, change } = form;
  // Switches take `checked` where other fields take `value`, so only `onChange` is borrowed from
  // `field`.
  const toggle = (key: 'useBusinessHours' | 'pauseWhenWaiting' | 'isDefault') => ({
    checked: values[key],
    onChange: field(key).onChange,
  });
  // The priority select hands back a plain id or null. Finding it among `TICKET_PRIORITIES` gives
  // it the right type, and null stands for any priority. The select for business hours is drawn
  // only while its switch is on.
  return (
    <RecordDrawer title={sa(props.record ? 'editSla' : 'newSla')} form={form}>
      <NameField {...field('name')} />
      <DescriptionField {...field('description')} />
      <DurationField
        label={sa('responseTarget')}
        hint={sa('responseTargetHint')}
        {...field('responseMinutes')}
      />
      <DurationField
        label={sa('resolutionTarget')}
        hint={sa('resolutionTargetHint')}
        {...field('resolutionMinutes')}
      />
      <RecordSelect
        label={sa('priority')}
        hint={sa('slaPriorityHint')}
        options={TICKET_PRIORITIES.map((id) => ({ id, name: sa(`pr_${id}`) }))}
        placeholder={sa('anyPriority')}
        value={values.priority}
        onChange={(id) => change({ priority: TICKET_PRIORITIES.find((one) => one === id) ?? null })}
      />
      <SettingsSwitch
        label={sa('useBusinessHours')}
        hint={sa('useBusinessHoursHint')}
        {...toggle('useBusinessHours')}
      />
      {values.useBusinessHours && (
        <RecordSelect
          label={sa('businessHours')}
          hint={hours.length === 0 && sa('noHoursYet')}
          options={hours}
          {...field('businessHoursId')}
        />
      )}
      <SettingsSwitch
        label={sa('pauseWhenWaiting')}
        hint={sa('pauseWhenWaitingHint')}
        {...toggle('pauseWhenWaiting')}
      />
      <NumberField
        label={sa('warningPercent')}
        hint={sa('warningPercentHint')}
        {...field('warningPercent')}
      />
      <SettingsSwitch
        label={sa('isDefaultSla')}
        hint={sa('isDefaultSlaHint')}
        {...toggle('isDefault')}
      />
    </RecordDrawer>
  );
}

function useSlaProblems() {
  const { sa } = useSupportAdminText();
  const { required, inRange } = useFieldProblems();
  // Returns one entry for each checked field, and a falsy entry means no problem.
  return (sla: SlaValues) => {
    // Shared by both targets. The limits are in minutes but the message names days, so a limit of
    // 14400 would read as 10.
    const target = (key: 'responseMinutes' | 'resolutionMinutes') => {
      const max = sa('nDays', { n: SETUP_RANGES[key].max / MINUTES_IN.days });
      return !isWholeIn(sla[key], SETUP_RANGES[key]) && sa('durationProblem', { max });
    };
    const responseMinutes = target('responseMinutes');
    // The targets are compared only if the response target is valid by itself, so one mistake is
    // not reported twice. A response of 120 with a resolution of 60 is too soon; equal targets
    // pass.
    const isTooSoon = !responseMinutes && sla.resolutionMinutes < sla.responseMinutes;
    // For the resolution, a value out of range is reported before one that is too soon. Business
    // hours are demanded only when the policy uses them, since the select is hidden otherwise.
    return {
      name: required(sla.name),
      responseMinutes,
      resolutionMinutes:
        target('resolutionMinutes') || (isTooSoon && sa('resolutionBeforeResponse')),
      businessHoursId: sla.useBusinessHours && !sla.businessHoursId && sa('chooseBusinessHours'),
      warningPercent: inRange('warningPercent', sla.warningPercent),
    };
  };
}
