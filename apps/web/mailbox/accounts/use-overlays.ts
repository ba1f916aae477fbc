import { useState } from 'react';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';

/** A list's one open drawer or dialog, and the runner whose notice follows its success. */
export function useOverlays<Overlay extends { kind: string }>(list: { reload(): void }) {
  const action = useMailboxAction();
  const [overlay, setOverlay] = useState<Overlay | null>(null);

  function open(next: Overlay | null) {
    action.clear();
    setOverlay(next);
  }

  function finish(notice: string) {
    // A late answer must not close another form that was opened meanwhile.
    setOverlay((shown) => (shown === overlay ? null : shown));
    action.setNotice(notice);
    list.reload();
  }

  async function runAndFinish(task: () => Promise<unknown>, notice: string) {
    if (await action.run(task)) finish(notice);
  }

  return { action, overlay, open, close: () => open(null), finish, runAndFinish };
}

export type Overlays<Overlay extends { kind: string }> = ReturnType<typeof useOverlays<Overlay>>;
