import { useCallback, useEffect, useState } from 'react';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import { useAction } from '#core/async/use-action.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { useLanguage } from '#core/preferences/preferences.ts';

/** A tab's list and what is done to it. An action stays busy until the list has been read again. */
export function useTabList<List>(fetchList: () => Promise<List>) {
  const language = useLanguage();
  const [list, setList] = useState<List | null>(null);
  const { run, busy, failure } = useAction();
  const latest = useLatest();

  const reload = useCallback(async () => {
    const signal = latest.begin();
    const answer = await fetchList();
    if (!signal.aborted) setList(answer);
  }, [fetchList, latest]);

  useEffect(() => {
    void run(reload);
    return () => setList(null);
  }, [run, reload]);

  const act = (request: () => Promise<unknown>) => void run(() => request().then(reload));
  const notice = failure ? describeCommunicationsError(failure, 'member', language) : null;
  return { list, reload, act, busy, failure, notice };
}
