/*
 * Wraps the kit's inputs in labelled fields for the work dialogs. Each is controlled: the caller
 * owns the string and gets every edit through `onChange`. Names and descriptions are capped in the
 * input itself, at the limits that the contracts set.
 */
import type { ReactNode } from 'react';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { MAX_DESCRIPTION_LENGTH, MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import './work-fields.css';

interface ValueProps {
  value: string;
  onChange(value: string): void;
}

/** Side by side where there is room. */
export function FieldRow({ children }: { children: ReactNode }) {
  return <div className="wk-field-row">{children}</div>;
}

export function NameField({ label, ...input }: ValueProps & { label: string }) {
  return (
    <Field label={label}>
      <TextInput required maxLength={MAX_WORK_NAME_LENGTH} data-autofocus {...input} />
    </Field>
  );
}

export function DescriptionField(input: ValueProps) {
  const { t } = useText();
  return (
    <Field label={t('description')}>
      <TextArea maxLength={MAX_DESCRIPTION_LENGTH} {...input} />
    </Field>
  );
}

/** An empty `min` or `max` sets no bound. */
export function DayField({
  min,
  max,
  ...day
}: ValueProps & { label: string; min?: string; max?: string }) {
  // `day` keeps `label`, so the same text names both the field and the date input inside it.
  return (
    <Field label={day.label}>
      <DateSelect {...day} min={min || undefined} max={max || undefined} />
    </Field>
  );
}

interface AssigneeSelectProps extends ValueProps {
  assignees: AssigneeScope | null | undefined;
  label?: string;
}

/** Its value is a member's id. */
export function AssigneeSelect({ assignees, label, ...select }: AssigneeSelectProps) {
  const { t } = useText();
  // Null or undefined hides the whole field; a scope with no members still shows it, with no
  // options.
  if (!assignees) return null;
  // In this scope the option reads as "assign to me" rather than by name, and a hint goes with the
  // field.
  const isSelfOnly = assignees.scope === 'self';
  const title = label ?? t('assignee');
  const options = assignees.items.map(({ memberId, name }) => ({
    value: memberId,
    label: isSelfOnly ? t('assignToMe') : name,
  }));
  return (
    <Field label={title} hint={isSelfOnly && t('assigneeSelfOnly')}>
      <Select label={title} placeholder={t('unassigned')} options={options} {...select} />
    </Field>
  );
}
