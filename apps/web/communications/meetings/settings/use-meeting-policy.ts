import { useRef } from 'react';
import { communicationsApi } from '#communications/meetings/communications-api.ts';
import type { MeetingPolicy } from '#contracts/communications/meeting-policy.ts';
import { useAction } from '#core/async/use-action.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useMeetingPolicy() {
  const { organizationId } = useWorkspace();
  const api = communicationsApi(organizationId);
  const status = useResource(() => api.status(), [organizationId]);
  const { run, busy, notice, error } = useAction({ reload: status.reload });
  const saving = useRef<Promise<unknown>>(undefined);

  /**
   * One after the other: pressing a switch leaves the number beside it, which is saved first.
   * When that fails, nothing follows, so that its error stays.
   */
  async function save(changes: Partial<MeetingPolicy>): Promise<void> {
    const before = saving.current;
    const own = (async () => (!before || (await before)) && store(changes))();
    saving.current = own;
    await own;
    if (saving.current === own) saving.current = undefined;
  }

  async function store(changes: Partial<MeetingPolicy>) {
    const shown = status.data?.policy;
    if (!shown) return;
    // The policy travels whole: the one on the screen would undo what a colleague saved since.
    const post = async () =>
      api.savePolicy({ ...((await api.status()).policy ?? shown), ...changes });
    return run(post, { notice: 'saved' });
  }

  const atRest = notice ? 'saved' : 'idle';
  return { status, save, state: busy ? 'saving' : atRest, error } as const;
}
