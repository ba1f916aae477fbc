import { SETUP_RANGES } from '#contracts/support/support-limits.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

/** The rules that most forms have. Each gives its sentence, or false while it holds. */
export function useFieldProblems() {
  const { sa } = useSupportAdminText();
  return {
    required: (text: string) => !text.trim() && sa('required'),
    inRange: (field: keyof typeof SETUP_RANGES, value: number) =>
      !isWholeIn(value, SETUP_RANGES[field]) && sa('rangeProblem', SETUP_RANGES[field]),
  };
}
