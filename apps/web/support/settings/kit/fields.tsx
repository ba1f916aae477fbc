import type { ComponentProps, ReactNode } from 'react';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { FieldProblem, type Problem } from './lines.tsx';
import type { Named } from './settings-lookups.ts';

export const SettingsSwitch = Toggle;

interface Labelled {
  label: string;
  hint?: ReactNode;
  problem?: Problem;
}

/** The problem stands outside the label, or it would become part of the field's name. */
export function SettingsField({ problem, ...field }: Labelled & { children: ReactNode }) {
  return (
    <div className="sups-field">
      <Field {...field} />
      <FieldProblem message={problem} />
    </div>
  );
}

type TextFieldProps = Labelled & Omit<ComponentProps<typeof TextInput>, 'problem'>;

export function TextField({ label, hint, problem, ...input }: TextFieldProps) {
  return (
    <SettingsField {...{ label, hint, problem }}>
      <TextInput aria-invalid={Boolean(problem)} {...input} />
    </SettingsField>
  );
}

type LongTextFieldProps = Labelled & ComponentProps<typeof TextArea>;

export function LongTextField({ label, hint, problem, ...area }: LongTextFieldProps) {
  return (
    <SettingsField {...{ label, hint, problem }}>
      <TextArea aria-invalid={Boolean(problem)} rows={2} {...area} />
    </SettingsField>
  );
}

interface NumberFieldProps extends Labelled {
  value: number;
  /** Gets NaN for an empty field: the form's rule then speaks. */
  onChange(value: number): void;
  decimal?: boolean;
}

export function NumberField(props: NumberFieldProps) {
  const { label, hint, problem, value, onChange, decimal } = props;
  return (
    <SettingsField {...{ label, hint, problem }}>
      <NumberInput
        decimal={decimal}
        aria-invalid={Boolean(problem)}
        value={Number.isNaN(value) ? null : value}
        onChange={(number) => onChange(number ?? Number.NaN)}
      />
    </SettingsField>
  );
}

interface MemberPickerProps {
  label: string;
  hint?: string;
  members: readonly Named[];
  selected: readonly string[];
  onChange(ids: string[]): void;
  disabled?: boolean;
  /** Stands beside each selected member. */
  extra?(id: string): ReactNode;
}

export function MemberPicker({ members, selected, extra, ...list }: MemberPickerProps) {
  const { sa } = useSupportAdminText();
  const options = members.map(({ id, name }) => ({ value: id, label: name }));
  return (
    <CheckList
      {...list}
      options={options}
      value={selected}
      beside={extra}
      empty={sa('noMembers')}
    />
  );
}
