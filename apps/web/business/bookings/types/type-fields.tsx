/*
 * Gives the booking type editor its shared building blocks: a titled group, a labelled field that
 * can show a problem, and a text input for numbers. They read one TypeForm, in which draft holds
 * the values and problems holds a text key by field name. Edits go back through change as a
 * partial draft, so nothing here keeps state of its own.
 */
import type { ReactNode } from 'react';
import { type BookingsKey, useBookingsText } from '#business/bookings/booking-texts.ts';
import { Problem } from '#business/bookings/parts/booking-fields.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import type { BookingTypeDraft, TypeProblems } from './type-rules.ts';

export interface TypeForm {
  draft: BookingTypeDraft;
  problems: TypeProblems;
  change(changes: Partial<BookingTypeDraft>): void;
}

/**
 * A draft field whose name ends in Minutes is taken in by itself; other number fields must be
 * named here.
 */
type NumberName =
  'capacity' | 'maxAdvanceDays' | Extract<keyof BookingTypeDraft, `${string}Minutes`>;

export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="bk-group bk-type-section">
      <h3>{title}</h3>
      {children}
    </section>
  );
}

interface CheckedProps {
  form: TypeForm;
  name: keyof BookingTypeDraft;
  label: string;
  hint?: string | undefined;
  children: ReactNode;
}

export function Checked({ form, name, label, hint, children }: CheckedProps) {
  const { b } = useBookingsText();
  // A problem takes the place of the hint, so the two are not shown together.
  const problem = form.problems[name];
  return (
    <Field label={label} hint={problem ? <Problem>{b(problem)}</Problem> : hint}>
      {children}
    </Field>
  );
}

export function NumberField({
  form,
  name,
  label,
  hint,
}: {
  form: TypeForm;
  name: NumberName;
  label: BookingsKey;
  hint?: BookingsKey;
}) {
  const { b } = useBookingsText();
  return (
    <Checked form={form} name={name} label={b(label)} hint={hint && b(hint)}>
      <TextInput
        inputMode="decimal"
        aria-invalid={name in form.problems}
        value={form.draft[name]}
        onChange={(text) => form.change({ [name]: text })}
      />
    </Checked>
  );
}
