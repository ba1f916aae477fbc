/*
 * Restores one archived task at the version its owner last saw, and reports success or failure in
 * the shared toast.
 */
import { ArchiveRestore } from 'lucide-react';
import type { WorkTask } from '#contracts/work/work.ts';
import { useAction } from '#core/async/use-action.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { showFailureToast, showUndoToast } from './work-toast.tsx';

interface RestoreButtonProps {
  task: Pick<WorkTask, 'id' | 'name' | 'version'>;
  onChanged(): void;
}

/** Brings an archived task back into the lists. */
export function RestoreButton({ task: { id, name, version }, onChanged }: RestoreButtonProps) {
  const { w } = useWorkText();
  const api = useWorkApi();
  const { run, busy } = useAction();

  async function restore() {
    try {
      await api.restoreTask(id, version);
      // No undo is passed, so this toast only tells.
      showUndoToast(w('wkRestored', { name }));
      onChanged();
    } catch (failure) {
      // A failure does not call `onChanged` by itself. It becomes the toast's reload offer, and
      // only for an outdated or missing task.
      showFailureToast(failure, onChanged);
    }
  }

  return (
    <SecondaryButton
      size="sm"
      icon={<ArchiveRestore />}
      disabled={busy}
      onClick={() => run(restore)}
    >
      {w('wkRestore')}
    </SecondaryButton>
  );
}
