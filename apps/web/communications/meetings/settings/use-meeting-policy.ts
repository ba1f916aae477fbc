import { useRef } from 'react';
import { communicationsApi } from '#communications/meetings/communications-api.ts';
import type { MeetingPolicy } from '#contracts/communications/meeting-policy.ts';
import { overColleagues } from '#core/async/over-colleagues.ts';
import { useAction } from '#core/async/use-action.ts';
import { isOvertaken, overtaken } from '#core/kit/forms/edits.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useMeetingPolicy() {
  const { organizationId } = useWorkspace();
  const api = communicationsApi(organizationId);
  const status = useResource(() => api.status(), [organizationId]);
  const { run, busy, notice, error, failure } = useAction({ reload: status.reload });
  const saving = useRef<Promise<unknown>>(undefined);
  /** May stand there before it was loaded again, and is no colleague's. */
  const sent = useRef<Partial<MeetingPolicy>>({});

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
    const mayReplace = [shown, sent.current];
    sent.current = { ...sent.current, ...changes };
    // The policy travels whole: the one on the screen would undo what a colleague saved since.
    const post = async () => {
      const { policy, policyVersion } = await api.status();
      const newest = policy ?? shown;
      if (isOvertaken({ changes, mayReplace }, newest)) throw overtaken();
      await api.savePolicy({ ...newest, ...changes }, { seen: { version: policyVersion } });
    };
    return run(() => overColleagues(post), { notice: 'saved' });
  }

  const atRest = notice ? 'saved' : 'idle';
  const isTheirs = hasCode(failure, 'VERSION_CONFLICT');
  return { status, save, state: busy ? 'saving' : atRest, error, isTheirs } as const;
}
