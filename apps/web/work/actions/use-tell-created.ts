import { useCallback } from 'react';
import type { WorkTask } from '#contracts/work/work.ts';
import { useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { showUndoToast } from './work-toast.tsx';

/** Where the dialog only closes: the page beneath may not show the new task, nor does it speak. */
export function useTellCreated() {
  const { w } = useWorkText();
  const goToWork = useWorkNavigate();
  return useCallback(
    ({ id, name }: WorkTask) => {
      const open = { label: w('wkOpen'), run: () => goToWork(`tasks/${id}`) };
      showUndoToast(w('wkQuickAdded', { name }), undefined, open);
    },
    [goToWork, w],
  );
}
