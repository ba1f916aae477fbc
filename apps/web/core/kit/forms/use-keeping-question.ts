import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useFormText } from './form-texts.ts';
import { useConfirm } from './use-confirm.tsx';

/**
 * For settings that say how long something is kept: made shorter, they delete what is older. Where
 * one may type on while that is counted, `typed` is what was typed, and `again` saves it anew.
 */
export function useKeepingQuestion(typed?: unknown, again?: () => unknown) {
  const t = useFormText();
  const { ask, dialog } = useConfirm();
  const newest = useSteadyCallback(() => typed);
  const saveAgain = useSteadyCallback(() => again?.());

  /** `countOlder` may fail, or be unknown to the service: then the question names no number. */
  async function askFirst(
    countOlder: () => Promise<number>,
    save: () => unknown,
    onNo?: () => void,
  ) {
    const counted = newest();
    const count = await countOlder().catch(() => undefined);
    if (newest() !== counted) {
      saveAgain();
      return;
    }
    if (count === 0) {
      save();
      return;
    }
    const lead = count === undefined ? t('keepShorterLead') : t('keepShorterCount', { count });
    ask({ title: t('keepShorter'), lead, confirm: t('keepShorterYes'), danger: true }, save, onNo);
  }
  return { askFirst, dialog };
}
