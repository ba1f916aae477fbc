import { useState } from 'react';
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';

export type AdminAction = ReturnType<typeof useAdminAction>;

/** For lists with actions in their rows. `busy` is the key of the one that runs. */
export function useAdminAction(reload: () => void, describe?: RunnerOptions['describe']) {
  const { run, busyKey, error, clear } = useAction({ reload, describe });
  const [notice, setNotice] = useState<string | null>(null);

  async function act<Result>(
    key: string,
    action: () => Promise<Result>,
    onDone?: (result: Result) => void,
  ): Promise<void> {
    setNotice(null);
    await run(action, { key, onDone });
  }

  return { busy: busyKey, error, notice, setNotice, clear, act };
}
