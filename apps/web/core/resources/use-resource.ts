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
import { ApiError } from '#core/service/api-error.ts';

interface Outcome<Value> {
  state: 'ready' | FailureOutcome;
  data: Value | null;
  error: DisplayableError | null;
  reason: NotEnabledReason | null;
  /** A reload got no answer: the state is "error", and `data` is what was loaded before. */
  isStale: boolean;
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
    const settle = (outcomeAfter: (before?: Outcome<Value>) => Outcome<Value>) => {
      if (run.signal.aborted) return;
      setLast((was) => {
        const before = was?.load === load ? was.outcome : undefined;
        return { load, language, revision, outcome: outcomeAfter(before) };
      });
    };
    void (async () => {
      try {
        const data = await load();
        settle(() => ({ state: 'ready', data, error: null, reason: null, isStale: false }));
      } catch (failure) {
        settle((before) => failedOutcome(failure, language, before));
      }
    })();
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
    isRefreshing: isSameSubject && hasData(last.outcome),
    isStale: false,
    reload,
  };
}

function hasData({ state, isStale }: Outcome<unknown>): boolean {
  return state === 'ready' || isStale;
}

function failedOutcome<Value>(
  failure: unknown,
  language: Language,
  before?: Outcome<Value>,
): Outcome<Value> {
  const state = classifyApiError(failure);
  const error = state === 'error' ? describeApiError(failure, language) : null;
  const isStale = state === 'error' && isUnanswered(failure) && !!before && hasData(before);
  const data = isStale ? before.data : null;
  return { state, data, error, reason: notEnabledReason(failure), isStale };
}

/** Nothing was said about the record itself, as "not found" would. */
export function isUnanswered(failure: unknown): boolean {
  return !(failure instanceof ApiError) || failure.status >= 500 || failure.status === 429;
}
