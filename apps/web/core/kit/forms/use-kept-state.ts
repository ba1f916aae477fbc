import { type SetStateAction, useCallback, useState } from 'react';
import { create } from 'zustand';
import { useSessionStore } from '#core/session/session-store.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';

const useKept = create<Record<string, unknown>>(() => ({}));

/**
 * `useState` for what somebody writes and has not saved yet: it is still there after a look at
 * another tab, page or record, until it is set back to `undefined`. The key names record and field,
 * such as "task/7/name"; without one it is ordinary state.
 */
export function useKeptState<Value>(key: string | undefined) {
  const userId = useSessionStore(({ me }) => me?.user.id);
  const organizationId = useOptionalWorkspace()?.organizationId;
  const place = key && [userId, organizationId, key].join('/');
  const [local, setLocal] = useState<Value>();
  const kept = useKept((all) => (place ? all[place] : undefined)) as Value | undefined;

  const setKept = useCallback(
    (next: SetStateAction<Value | undefined>) => {
      if (!place) return setLocal(next);
      useKept.setState((all) => {
        const now = all[place] as Value | undefined;
        return { [place]: next instanceof Function ? next(now) : next };
      });
    },
    [place],
  );
  return [place ? kept : local, setKept] as const;
}
