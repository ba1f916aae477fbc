import { type DependencyList, useCallback, useEffect, useReducer, useState } from 'react';
import type { Language } from '#contracts/language.ts';
import {
  classifyApiError,
  type DisplayableError,
  describeApiError,
  type FailureOutcome,
  type NotEnabledReason,
  notEnabledReason,
} from '#core/errors/errors.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';

interface Outcome<Value> {
  state: 'ready' | FailureOutcome;
  data: Value | null;
  error: DisplayableError | null;
  reason: NotEnabledReason | null;
}

export interface ResourceState<Value> extends Omit<Outcome<Value>, 'state'> {
  state: 'loading' | Outcome<Value>['state'];
  /** Loading again what `data` already holds, as opposed to something else, such as another company. */
  isRefreshing: boolean;
  reload(): void;
}

/** What a run was started with: when any of it differs, a newer run is under way. */
interface Run {
  load: unknown;
  language: Language;
  revision: number;
}

/** Loads when first shown, when the dependencies or the language change, and on `reload`. */
export function useResource<Value>(
  loader: () => Promise<Value>,
  dependencies: DependencyList,
): ResourceState<Value> {
  // Wrapped, so that new dependencies give a new function even when `loader` stays the same.
  const load = useCallback(() => loader(), dependencies);
  const language = usePreferences((preferences) => preferences.language);
  const [revision, reload] = useReducer((count: number) => count + 1, 0);
  const [last, setLast] = useState<(Run & { outcome: Outcome<Value> }) | null>(null);

  useEffect(() => {
    const run = new AbortController();
    void outcomeOf(load, language).then((outcome) => {
      if (!run.signal.aborted) setLast({ load, language, revision, outcome });
    });
    return () => run.abort();
  }, [load, language, revision]);

  const isSameSubject = last?.load === load;
  if (isSameSubject && last.language === language && last.revision === revision) {
    return { ...last.outcome, isRefreshing: false, reload };
  }
  return {
    state: 'loading',
    data: last?.outcome.data ?? null,
    error: null,
    reason: null,
    isRefreshing: isSameSubject && last.outcome.state === 'ready',
    reload,
  };
}

async function outcomeOf<Value>(
  load: () => Promise<Value>,
  language: Language,
): Promise<Outcome<Value>> {
  try {
    return { state: 'ready', data: await load(), error: null, reason: null };
  } catch (failure) {
    const state = classifyApiError(failure);
    const error = state === 'error' ? describeApiError(failure, language) : null;
    return { state, data: null, error, reason: notEnabledReason(failure) };
  }
}
