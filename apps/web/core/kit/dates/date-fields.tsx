// biome-ignore-all lint/a11y/useSemanticElements: a fieldset would bring its own layout
import { useState } from 'react';
import type { Language } from '#contracts/language.ts';
import type { ControlSize } from '#core/kit/overlay/buttons.tsx';
import { type SelectOption, SelectOptions } from '#core/kit/overlay/select-options.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import { useRootAttribute } from '#core/kit/styles/use-root-attribute.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import {
  composeDate,
  type DateBounds,
  type DateParts,
  datePartOf,
  daysOffered,
  shownParts,
  timesOffered,
  yearsOffered,
} from './date-choices.ts';
import '#core/kit/overlay/fields.css';
import './date-fields.css';

/**
 * Fills in the time when a date is chosen before any time, so that a chosen date goes out with a
 * time attached.
 */
const DEFAULT_TIME = '09:00';

const PART_NAMES = defineTexts({
  day: ['day', 'اليوم'],
  month: ['month', 'الشهر'],
  year: ['year', 'السنة'],
});

interface FieldProps {
  /** YYYY-MM-DD, HH:MM or YYYY-MM-DDTHH:MM; empty for no value. */
  value: string;
  onChange(value: string): void;
  label: string;
  disabled?: boolean;
}

interface TimeSelectProps extends FieldProps {
  required?: boolean;
  /** In minutes. */
  step?: number;
  size?: ControlSize;
  className?: string;
}

/**
 * The empty option is there only while there is no value, so a time can be changed here but not
 * cleared. `rest` hands `disabled` and `required` to the select.
 */
export function TimeSelect({
  value,
  onChange,
  label,
  step = 15,
  size = 'sm',
  className,
  ...rest
}: TimeSelectProps) {
  return (
    <select
      className={classNames('app-select vk-time', size === 'sm' && 'app-select-sm', className)}
      dir="ltr"
      aria-label={label}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      {...rest}
    >
      {!value && <option value="">--:--</option>}
      <SelectOptions options={timesOffered(value, step).map(plainOption)} />
    </select>
  );
}

export function DateSelect({
  value,
  onChange,
  label,
  disabled,
  ...bounds
}: FieldProps & DateBounds) {
  // A root language such as "ar-AE" counts as Arabic; whatever does not start with "ar" falls back
  // to English.
  const language = useRootAttribute('lang').startsWith('ar') ? 'ar' : 'en';
  const now = new Date();
  // Without a value the selects stand at "—", but these parts still decide which days and years
  // are listed.
  const shown = shownParts(value, now, bounds);
  // Keys pass over other months, and over "—". Until the group is left, the 31st is still meant.
  const [meant, setMeant] = useState<{ parts: DateParts; date: string } | null>(null);

  function choose(part: keyof DateParts, chosen: string) {
    // What was meant counts only while the value is still the date made from it; a value set from
    // outside wins. From 2025-01-31, passing to February gives 2025-02-28 but keeps day 31 in
    // mind, so going on to March gives 2025-03-31 and not the 28th.
    const known = meant?.date === value ? meant.parts : shown;
    // Choosing "—" adds no part here, so the parts known before are kept and the next choice
    // brings back a whole date.
    const parts = { ...known, ...(chosen && { [part]: Number(chosen) }) };
    // "—" in one of the three selects empties the whole date, as a date with a part missing cannot
    // be handed on.
    const date = chosen && composeDate(parts, bounds);
    setMeant({ parts, date });
    onChange(date);
  }

  const list = (part: keyof DateParts, options: SelectOption[]) => (
    <select
      className="app-select"
      dir={part === 'month' ? undefined : 'ltr'}
      aria-label={`${label} · ${PART_NAMES.text(language, part)}`}
      disabled={disabled}
      value={value ? shown[part] : ''}
      onChange={({ target }) => choose(part, target.value)}
    >
      <option value="">—</option>
      <SelectOptions options={options} />
    </select>
  );

  // In React, blur bubbles up from the selects, so moving from day to month arrives here too; only
  // focus that leaves the group forgets what was meant.
  return (
    <div
      className="vk-date"
      role="group"
      aria-label={label}
      onBlur={({ currentTarget, relatedTarget }) =>
        currentTarget.contains(relatedTarget) || setMeant(null)
      }
    >
      {list('day', daysOffered(shown).map(plainOption))}
      {list('month', monthOptions(language))}
      {list('year', yearsOffered(shown.year, bounds, now).map(plainOption))}
    </div>
  );
}

export function DateTimeSelect({
  value,
  onChange,
  step,
  min,
  max,
  ...common
}: FieldProps & DateBounds & { step?: number }) {
  const date = datePartOf(value);
  // In YYYY-MM-DDTHH:MM the time begins after the T, at index 11. An empty value gives an empty
  // time.
  const time = value.slice(11, 16);
  // Clearing the date hands on an empty text, which drops the time as well.
  const changeDate = (next: string) => onChange(next && `${next}T${time || DEFAULT_TIME}`);
  const changeTime = (next: string) =>
    onChange(`${date || datePartOf(new Date().toISOString())}T${next}`);
  return (
    <div className="vk-datetime">
      <DateSelect {...common} value={date} onChange={changeDate} min={min} max={max} />
      <TimeSelect {...common} value={time} onChange={changeTime} size="md" step={step} />
    </div>
  );
}

function plainOption(value: string | number): SelectOption {
  return { value: String(value), label: String(value) };
}

function monthOptions(language: Language): SelectOption[] {
  const names = new Intl.DateTimeFormat(language, { month: 'long' });
  // Values count months from 1, as the date's text does, while `Date` counts them from 0: index 1
  // gives value "2" and the name of February.
  return Array.from({ length: 12 }, (_, index) => ({
    value: String(index + 1),
    label: names.format(new Date(2000, index, 15)),
  }));
}
