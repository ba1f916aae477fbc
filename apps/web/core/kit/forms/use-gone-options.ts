import { useRef } from 'react';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** The entry pages have selects too, and load no other texts of forms. */
const TEXTS = defineTexts({ gone: ['No longer available', 'لم يعد متاحًا'] });

export const useGoneText = () => useTexts(TEXTS);

/**
 * What was chosen and is offered no more, by the name that it had. A control without it would show
 * another choice than it holds, and what stands in the way could not be taken off.
 */
export function useGoneOptions<Value extends string>(
  options: readonly SelectOption<Value>[],
  chosen: readonly Value[],
): SelectOption<Value>[] {
  const t = useGoneText();
  const names = useRef(new Map<Value, string>());
  const offered = new Map(
    chosen.length > 0 ? options.map(({ value, label }) => [value, label]) : [],
  );
  return chosen.flatMap((value) => {
    const label = offered.get(value);
    if (label !== undefined) names.current.set(value, label);
    const name = names.current.get(value);
    if (label !== undefined || !name) return [];
    return { value, label: options.length > 0 ? `${name} — ${t('gone')}` : name };
  });
}
