/*
 * Holds the parts that the settings cards share: a labelled number input, and the line with the
 * save button and its outcome. Importing it also loads the three stylesheets below.
 */
import type { ComponentProps, ReactNode } from 'react';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import '#sign/kit/sign-kit.css';
import '#sign/kit/sign-layout.css';
import './administration.css';

interface NumberFieldProps {
  label: string;
  hint?: string;
  value: number;
  onChange(value: number): void;
  min: number;
  max: number;
}

/**
 * The label and hint go to the Field, and the rest, limits included, to the input.
 */
export function NumberField({ label, hint, ...input }: NumberFieldProps) {
  return (
    <Field label={label} hint={hint}>
      <NumberInput required className="sign-number" {...input} />
    </Field>
  );
}

interface SaveLineProps {
  form: ComponentProps<typeof FormProblem>['form'] & { isSaved: boolean };
  saved: string;
  /** The button. */
  children: ReactNode;
}

/**
 * The status element stays in place while empty, since screen readers announce a change inside a
 * live region that already exists. An error suppresses the saved text.
 */
export function SaveLine({ form, saved, children }: SaveLineProps) {
  return (
    <>
      <FormProblem form={form} />
      <div className="sign-line">
        {children}
        <span className="app-note" role="status">
          {form.isSaved && !form.error && saved}
        </span>
      </div>
    </>
  );
}
