import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react';
import type { Language } from '#contracts/language.ts';
import type { ChangeEvent } from '#contracts/support/support.ts';
import { classifyApiError, describeApiError, notEnabledReason } from '#core/errors/errors.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { isUnanswered, type ResourceState } from '#core/resources/use-resource.ts';
import { useSupportChanges } from './stream-hooks.ts';

const SUPPORT_RELOAD_DELAY_MS = 250;
/** A busy desk never pauses, and must be shown all the same. */
const LONGEST_WAIT_MS = 2000;
const RETRY_AFTER_MS = 5000;

type Outcome<Value> = Pick<ResourceState<Value>, 'state' | 'data' | 'error' | 'reason'>;

export interface SupportResource<Value> extends Outcome<Value> {
  /** A silent reload shows no loading, and leaves the data standing when it fails. */
  reload(silent?: boolean): void;
}

interface Settled<Value> {
  load: unknown;
  trigger: unknown;
  outcome: Outcome<Value>;
}

/** With a `filter`, it reloads silently after the changes that the filter accepts. */
export function useSupportResource<Value>(
  loader: () => Promise<Value>,
  dependencies: DependencyList,
  filter?: (change: ChangeEvent) => boolean,
): SupportResource<Value> {
  const load = useCallback(() => loader(), dependencies);
  const language = usePreferences((preferences) => preferences.language);
  const [trigger, setTrigger] = useState({ silent: false });
  const [last, setLast] = useState<Settled<Value> | null>(null);
  const reload = useCallback((silent = false) => setTrigger({ silent }), []);

  useEffect(() => {
    const run = new AbortController();
    let retry: ReturnType<typeof setTimeout> | undefined;
    void Promise.allSettled([load()]).then(([result]) => {
      if (run.signal.aborted) return;
      setLast((was) => {
        const kept = trigger.silent && was?.load === load ? was.outcome : undefined;
        return { load, trigger, outcome: outcomeOf(result, language, kept) };
      });
      // The change that asked for it is not told again.
      if (trigger.silent && result.status === 'rejected' && isUnanswered(result.reason))
        retry = setTimeout(() => reload(true), RETRY_AFTER_MS);
    });
    return () => {
      run.abort();
      clearTimeout(retry);
    };
  }, [load, language, trigger, reload]);

  useReloadAfterChanges(reload, filter);

  if (last?.load === load && (last.trigger === trigger || trigger.silent))
    return { ...last.outcome, reload };
  return { state: 'loading', data: last?.outcome.data ?? null, error: null, reason: null, reload };
}

function outcomeOf<Value>(
  result: PromiseSettledResult<Value>,
  language: Language,
  kept?: Outcome<Value>,
): Outcome<Value> {
  if (result.status === 'fulfilled')
    return { state: 'ready', data: result.value, error: null, reason: null };
  const state = classifyApiError(result.reason);
  if (state === 'error' && kept?.state === 'ready') return kept;
  const error = state === 'error' ? describeApiError(result.reason, language) : null;
  return { state, data: null, error, reason: notEnabledReason(result.reason) };
}

function useReloadAfterChanges(
  reload: (silent: boolean) => void,
  filter?: (change: ChangeEvent) => boolean,
): void {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const firstAt = useRef<number | null>(null);
  useSupportChanges((change) => {
    if (!filter?.(change)) return;
    clearTimeout(timer.current);
    firstAt.current ??= Date.now();
    const delayMs = Math.min(
      SUPPORT_RELOAD_DELAY_MS,
      firstAt.current + LONGEST_WAIT_MS - Date.now(),
    );
    timer.current = setTimeout(() => {
      firstAt.current = null;
      reload(true);
    }, delayMs);
  }, filter !== undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
}
