import { type SetStateAction, useCallback, useState } from 'react';
import { create } from 'zustand';
import { useSessionStore } from '#core/session/session-store.ts';
import { useOptionalWorkspace } from '#core/session/workspace.tsx';

export const keptStore = create<Record<string, unknown>>(() => ({}));

export function useKeptPlace(key: string | undefined): string | undefined {
  const userId = useSessionStore(({ me }) => me?.user.id);
  const organizationId = useOptionalWorkspace()?.organizationId;
  return key && [userId, organizationId, key].join('/');
}

/**
 * `useState` for what somebody writes and has not saved yet: it is still there after a look at
 * another tab, page or record, until it is set back to `undefined`. The key names record and field,
 * such as "task/7/name"; without one it is ordinary state.
 */
export function useKeptState<Value>(key: string | undefined) {
  const place = useKeptPlace(key);
  const [local, setLocal] = useState<Value>();
  const kept = keptStore((all) => (place ? all[place] : undefined)) as Value | undefined;

  const setKept = useCallback(
    (next: SetStateAction<Value | undefined>) => {
      if (!place) return setLocal(next);
      keptStore.setState((all) => {
        const now = all[place] as Value | undefined;
        return { [place]: next instanceof Function ? next(now) : next };
      });
    },
    [place],
  );
  return [place ? kept : local, setKept] as const;
}
