import { useState } from 'react';
import { useAction } from '#core/async/use-action.ts';

export type AdminAction = ReturnType<typeof useAdminAction>;

/** For lists with actions in their rows. `busy` is the key of the one that runs. */
export function useAdminAction(reload: () => void) {
  const { run, busyKey, error } = useAction({ reload });
  const [notice, setNotice] = useState<string | null>(null);

  async function act(key: string, action: () => Promise<unknown>): Promise<void> {
    setNotice(null);
    await run(action, { key });
  }

  return { busy: busyKey, error, notice, setNotice, act };
}
