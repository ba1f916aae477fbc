/*
 * Fits the shared form controls to the assistant's admin forms: named records become check list
 * options, a number input gets its label and hint, and a text key becomes an error line.
 */
import { type AiTextKey, useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import type { Named } from '#contracts/assistant/ai-employees.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { Field } from '#core/kit/page/fields.tsx';

const FILTER_ABOVE = 8;

interface AiCheckListProps {
  label: string;
  items: readonly Named[];
  selected: readonly string[];
  onChange(ids: string[]): void;
  empty?: string;
}

/**
 * The options carry ids as values, so selected must hold ids, and onChange hands ids back. The
 * label, the handler and the empty text pass through unchanged.
 */
export function AiCheckList({ items, selected, ...list }: AiCheckListProps) {
  return (
    <CheckList
      {...list}
      options={items.map(({ id, name }) => ({ value: id, label: name }))}
      value={selected}
      filterAbove={FILTER_ABOVE}
    />
  );
}

interface AiNumberFieldProps {
  label: string;
  value: number;
  onChange(value: number): void;
  min: number;
  max: number;
  hint?: string;
  disabled?: boolean;
}

export function AiNumberField({ label, hint, ...input }: AiNumberFieldProps) {
  return (
    <Field label={label} hint={hint}>
      <NumberInput required {...input} />
    </Field>
  );
}

/**
 * Takes a text key and not a finished sentence, and draws nothing for undefined, so callers need
 * no condition of their own.
 */
export function ProblemLine({ problem }: { problem: AiTextKey | undefined }) {
  const { tx } = useAiEmployeeText();
  return problem ? <InlineError error={{ message: tx(problem) }} /> : null;
}
