/*
 * Builds the labelled form fields that bookings screens share, and turns hosts and booking types
 * into select options. The field components wrap one control in a Field and take the label, value
 * and onChange of Chosen. They keep no state: the caller owns the value and passes it in again
 * after a change.
 */
import type { ReactNode } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import type { BookingTypeRecord } from '#contracts/bookings/booking-forms.ts';
import type { BookingHost, PageLanguage } from '#contracts/bookings/bookings.ts';
import { DateSelect, TimeSelect } from '#core/kit/dates/date-fields.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import './booking-parts.css';

interface Chosen<Value> {
  label: string;
  value: Value;
  onChange(value: Value): void;
}

interface ChoiceFieldProps<Value extends string> extends Chosen<Value> {
  values: readonly Value[];
  textOf(value: Value): string;
  hint?: string;
}

/**
 * The type parameter ties value, values and onChange together, so the caller gets back one of its
 * own values and not just a string. Options appear in the order of `values`.
 */
export function ChoiceField<Value extends string>({
  values,
  textOf,
  hint,
  ...select
}: ChoiceFieldProps<Value>) {
  return (
    <Field label={select.label} hint={hint}>
      <Select {...select} options={values.map((value) => ({ value, label: textOf(value) }))} />
    </Field>
  );
}

/**
 * `as const` keeps the entries as literal types, which lets them serve as text keys: 'ar' leads to
 * 'langAr'.
 */
export const LANGUAGE_KEYS = { auto: 'langAuto', en: 'langEn', ar: 'langAr' } as const;

export function PageLanguageField(field: Chosen<PageLanguage>) {
  const { b } = useBookingsText();
  return (
    <ChoiceField
      {...field}
      values={['auto', 'en', 'ar']}
      textOf={(language) => b(LANGUAGE_KEYS[language])}
    />
  );
}

export function ColorField({ label, value, onChange }: Chosen<string>) {
  return (
    <Field label={label}>
      <TextInput type="color" className="bk-color" value={value} onChange={onChange} />
    </Field>
  );
}

/**
 * The hint is taken out before the spread, so it goes to Field alone, while `min` travels on to
 * DateSelect.
 */
export function DayField({ hint, ...select }: Chosen<string> & { min?: string; hint?: string }) {
  return (
    <Field label={select.label} hint={hint}>
      <DateSelect {...select} />
    </Field>
  );
}

export function TimeField({ hint, ...select }: Chosen<string> & { hint?: string }) {
  return (
    <Field label={select.label} hint={hint}>
      <TimeSelect {...select} step={5} size="md" />
    </Field>
  );
}

/** A field's problem, in the place of its hint. */
export function Problem({ children }: { children: ReactNode }) {
  return <span className="bk-problem">{children}</span>;
}

/**
 * The user id is the value, so two hosts with one name but different ids stay separate options.
 */
export function hostOptions(hosts: readonly BookingHost[]) {
  return hosts.map(({ userId, name }) => ({ value: userId, label: name }));
}

export function typeOptions(types: readonly BookingTypeRecord[]) {
  return types.map(({ id, name }) => ({ value: id, label: name }));
}
