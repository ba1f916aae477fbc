import type { ComponentProps, ReactNode } from 'react';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import '#sign/kit/sign-kit.css';
import '#sign/kit/sign-layout.css';
import './administration.css';

interface NumberFieldProps {
  label: string;
  hint?: string;
  value: number;
  /** Gets what was typed: each page reads it in its own way. */
  onText(text: string): void;
}

export function NumberField({ label, hint, value, onText }: NumberFieldProps) {
  return (
    <Field label={label} hint={hint}>
      <TextInput
        className="sign-number"
        dir="ltr"
        inputMode="numeric"
        value={String(value)}
        onChange={onText}
        // It is never empty, so typing has to replace what stands there.
        onFocus={({ target }) => target.select()}
      />
    </Field>
  );
}

interface SaveLineProps {
  form: ComponentProps<typeof FormProblem>['form'] & { isSaved: boolean };
  saved: string;
  /** The button. */
  children: ReactNode;
}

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
