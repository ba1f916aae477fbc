import { useFormText } from './form-texts.ts';
import { useConfirm } from './use-confirm.tsx';

/** For settings that say how long something is kept: made shorter, they delete what is older. */
export function useKeepingQuestion() {
  const t = useFormText();
  const { ask, dialog } = useConfirm();

  /** `countOlder` may fail, or be unknown to the service: then the question names no number. */
  async function askFirst(
    countOlder: () => Promise<number>,
    save: () => unknown,
    onNo?: () => void,
  ) {
    const count = await countOlder().catch(() => undefined);
    if (count === 0) {
      save();
      return;
    }
    const lead = count === undefined ? t('keepShorterLead') : t('keepShorterCount', { count });
    ask({ title: t('keepShorter'), lead, confirm: t('keepShorterYes'), danger: true }, save, onNo);
  }
  return { askFirst, dialog };
}
