import { useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { describeSettingsFailure } from '#support/settings/settings-texts.ts';

export const NOTICE_MS = 4000;

export type AdminAction = ReturnType<typeof useAdminAction>;

/** `busy` is the key of the action that runs. `run` never rejects: it tells whether it worked. */
export function useAdminAction() {
  const runner = useAction({ describe: describeSettingsFailure, noticeMs: NOTICE_MS });
  const [ownError, setOwnError] = useState<DisplayableError | null>(null);

  async function run(key: string, action: () => Promise<unknown>, notice?: string) {
    setOwnError(null);
    const outcome = await runner.run(() => action().then(() => true), { key, notice });
    return outcome === true;
  }

  function setError(error: DisplayableError | null) {
    if (!runner.busy) runner.clear();
    setOwnError(error);
  }

  return {
    busy: runner.busyKey,
    error: ownError ?? runner.error,
    notice: runner.notice,
    run,
    setError,
    clear: () => setError(null),
  };
}
