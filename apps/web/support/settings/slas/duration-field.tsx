/*
 * Edits a number of minutes as an amount and a unit. The pair is kept in local state, and each
 * change is reported to the parent as minutes.
 */
import { useState } from 'react';
import { Select } from '#core/kit/page/fields.tsx';
import { NumberField } from '#support/settings/kit/fields.tsx';
import { FieldProblem, type Problem } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { type Duration, splitDuration, toMinutes } from './duration-rules.ts';
import './duration-field.css';

interface DurationFieldProps {
  label: string;
  hint: string;
  /** In minutes. Read once: 60 typed as minutes must not turn into 1 hour under the hand. */
  value: number;
  onChange(minutes: number): void;
  problem: Problem;
}

export function DurationField({ label, hint, value, onChange, problem }: DurationFieldProps) {
  const { sa } = useSupportAdminText();
  // The initialiser runs on the first render only. To show another record's value, the field has
  // to be mounted anew, for instance with a different key.
  const [duration, setDuration] = useState(() => splitDuration(value));

  // A change of unit keeps the amount: 2 hours turned to days stays 2, and the parent hears 2880
  // instead of 120. An amount of 1.5 hours is reported as 90.
  function change(part: Partial<Duration>) {
    const next = { ...duration, ...part };
    setDuration(next);
    onChange(toMinutes(next));
  }

  return (
    <div className="sups-field">
      <div className="sups-duration">
        <NumberField
          decimal
          label={label}
          value={duration.amount}
          onChange={(amount) => change({ amount })}
        />
        <Select<Duration['unit']>
          label={`${label}: ${sa('unit')}`}
          options={[
            { value: 'minutes', label: sa('unitMinutes') },
            { value: 'hours', label: sa('unitHours') },
            { value: 'days', label: sa('unitDays') },
          ]}
          value={duration.unit}
          onChange={(unit) => change({ unit })}
        />
      </div>
      <small className="app-note">{hint}</small>
      <FieldProblem message={problem} />
    </div>
  );
}
