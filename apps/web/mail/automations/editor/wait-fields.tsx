/*
 * Edits a wait step, which lasts either a number of minutes or until a time of day. Whether until
 * is set decides which of the two is shown: WaitFields reads it, changes the mode through
 * withWaitMode and leaves a length of time to Duration. Minutes are what the step stores; the unit
 * lives only in Duration's state and is lost when that is unmounted.
 */
import { useState } from 'react';
import type { WaitStep } from '#contracts/mail/automations/automations.ts';
import { TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { countIn, UNIT_MINUTES, unitOf, type WaitUnit, withWaitMode } from './flow-rules.ts';

const TIME_STEP_MINUTES = 5;

interface WaitFieldsProps {
  step: WaitStep;
  onChange(step: WaitStep): void;
}

export function WaitFields({ step, onChange }: WaitFieldsProps) {
  const { t } = useAutomationText();
  // The changes below build the step from id and type plus either minutes or until, and do not
  // spread it. An until carried along with new minutes would make the form show the other mode.
  const { id, type, minutes, until } = step;
  return (
    <div className="mail-fields">
      <Field label={t('waitMode')}>
        <Select<'duration' | 'until'>
          actsAtOnce
          value={until === undefined ? 'duration' : 'until'}
          onChange={(mode) => onChange(withWaitMode(step, mode))}
          options={[
            { value: 'duration', label: t('waitMode_duration') },
            { value: 'until', label: t('waitMode_until') },
          ]}
        />
      </Field>
      {until === undefined ? (
        <Duration
          minutes={minutes}
          onChange={(changed) => onChange({ id, type, minutes: changed })}
        />
      ) : (
        <Field label={t('waitUntilTime')} hint={t('waitTimezoneNote')}>
          <TimeSelect
            size="md"
            label={t('waitUntilTime')}
            step={TIME_STEP_MINUTES}
            value={until}
            onChange={(time) => onChange({ id, type, until: time })}
          />
        </Field>
      )}
    </div>
  );
}

interface DurationProps {
  minutes: number;
  onChange(minutes: number): void;
}

/** Another unit keeps the number: two hours become two days. */
function Duration({ minutes, onChange }: DurationProps) {
  const { t } = useAutomationText();
  // Minutes alone do not tell the unit: 120 can be 2 hours or 120 minutes. unitOf picks one on
  // mounting, and from then on the user's choice holds. Working it out at each render could make
  // the unit jump while a number is being typed.
  const [unit, setUnit] = useState(() => unitOf(minutes));
  const count = countIn(unit, minutes);
  return (
    <>
      <Field label={t('waitFor')}>
        <NumberInput
          required
          min={1}
          value={count}
          onChange={(typed) => onChange(typed * UNIT_MINUTES[unit])}
        />
      </Field>
      <Field label={t('unit')}>
        <Select<WaitUnit>
          value={unit}
          onChange={(chosen) => {
            // count still belongs to the former unit. At 120 minutes shown in hours it is 2, so
            // choosing days sends 2 × 1440 = 2880 minutes. Both updates come from one event, and
            // React draws them together.
            setUnit(chosen);
            onChange(count * UNIT_MINUTES[chosen]);
          }}
          options={(['minutes', 'hours', 'days'] as const).map((value) => ({
            value,
            label: t(`unit_${value}`),
          }))}
        />
      </Field>
    </>
  );
}
