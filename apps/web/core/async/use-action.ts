import { useCallback, useEffect, useRef, useState } from 'react';
import type { Unread } from '#contracts/calls.ts';
import type { Language } from '#contracts/language.ts';
import { settleSent } from '#core/browser/entered.ts';
import {
  type DisplayableError,
  describeApiError,
  withWhatIsInTheWay,
} from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { lookAgainAfter } from '#core/resources/look-again.ts';
import { type ApiError, isRefusal } from '#core/service/api-error.ts';
import { mayBeDone } from '#core/service/retry-keys.ts';
import { isSessionEnd, onInterruptionEnd } from '#core/session/interruption.ts';
import { useLatest } from './use-latest.ts';
import { useSteadyCallback } from './use-steady-callback.ts';

export type ActionRunner = ReturnType<typeof useAction>;

export interface RunnerOptions {
  afterSuccess?: () => void;
  /**
   * After a success, after a refusal, since a colleague has often changed or removed what is shown,
   * and after a lost answer, since it may have been done.
   */
  reload?: () => void;
  /** After a refusal only, where the answer of a success is all that is needed. */
  onConflict?: (refusal: ApiError) => void;
  /** For what fails when the page has gone, and shows no error any more. */
  onLateFailure?: (failure: unknown) => void;
  /** An area's own words for its failures. */
  describe?: (failure: unknown, language: Language) => DisplayableError;
  /** How long a notice stays; without it, until the next run. */
  noticeMs?: number;
}

export interface RunOptions<Result = unknown> {
  /** Names the row or button that is busy. */
  key?: string;
  onDone?: (result: Result) => void;
  notice?: string;
}

/** What came of it, or `true` where that is nothing: only a failure gives `undefined`. */
export type Done<Result> = Result extends Unread | null | undefined ? true : Result;

export function done<Result>(result: Result): Done<Result> {
  return (result ?? true) as Done<Result>;
}

type Outcome =
  | { state: 'idle' }
  | { state: 'busy'; key: string | null }
  | { state: 'failed'; failure: unknown }
  | { state: 'succeeded'; notice: string | null };

/**
 * Runs what a person asks for and holds how it went. `run` never rejects: a failure becomes
 * `error`, and `if (await run(…))` asks whether it worked, also of a call that answers nothing.
 * Where runs overlap, the newest is shown, unless one fails.
 */
export function useAction({
  afterSuccess,
  reload,
  onConflict,
  onLateFailure,
  describe = describeApiError,
  noticeMs,
}: RunnerOptions = {}) {
  const language = useLanguage();
  const [outcome, setOutcome] = useState<Outcome>({ state: 'idle' });
  const [ownError, setOwnError] = useState<DisplayableError | null>(null);
  const setError = useCallback((error: DisplayableError | null) => {
    setOwnError(error);
    setOutcome((current) => (current.state === 'busy' ? current : { state: 'idle' }));
  }, []);
  const clear = useCallback(() => setError(null), [setError]);
  const setNotice = useCallback((notice: string) => {
    setOutcome((current) => (current.state === 'busy' ? current : { state: 'succeeded', notice }));
  }, []);
  const latest = useLatest();
  const failLate = useSteadyCallback((failure: unknown) => onLateFailure?.(failure));
  // Empty once the page is gone: a late success must not navigate or reload for it.
  const page = useRef<Pick<RunnerOptions, 'afterSuccess' | 'reload' | 'onConflict'> | null>(null);

  useEffect(() => {
    page.current = { afterSuccess, reload, onConflict };
    return () => {
      page.current = null;
    };
  }, [afterSuccess, reload, onConflict]);

  useEffect(() => {
    if (outcome.state !== 'succeeded' || noticeMs === undefined) return;
    const timer = setTimeout(clear, noticeMs);
    return () => clearTimeout(timer);
  }, [outcome, noticeMs, clear]);

  useEffect(() => {
    if (outcome.state !== 'failed' || !isSessionEnd(outcome.failure)) return;
    return onInterruptionEnd(clear);
  }, [outcome, clear]);

  const run = useCallback(
    async <Result>(
      action: () => Promise<Result>,
      options: RunOptions<Result> = {},
    ): Promise<Done<Result> | undefined> => {
      const signal = latest.begin();
      setOwnError(null);
      setOutcome({ state: 'busy', key: options.key ?? null });
      try {
        const result = await action();
        settleSent(true);
        if (!signal.aborted) setOutcome({ state: 'succeeded', notice: options.notice ?? null });
        if (page.current) options.onDone?.(result);
        page.current?.afterSuccess?.();
        page.current?.reload?.();
        return done(result);
      } catch (failure) {
        // Also when overtaken: what failed must not pass for done.
        latest.cancel();
        settleSent(false);
        setOutcome({ state: 'failed', failure });
        if (!page.current) failLate(failure);
        if (isRefusal(failure) || mayBeDone(failure)) page.current?.reload?.();
        // After it, so that what it loads again stays in sight meanwhile.
        lookAgainAfter(failure);
        if (isRefusal(failure)) page.current?.onConflict?.(failure);
        return undefined;
      }
    },
    [latest, failLate],
  );

  return {
    run,
    /** Forgets how the last run went. One that still runs stays busy. */
    clear,
    /** Shows what the page itself refuses, until the next run. */
    setError,
    /** Shows what went well, where only the answer tells it, or no run has brought it about. */
    setNotice,
    busy: outcome.state === 'busy',
    busyKey: outcome.state === 'busy' ? outcome.key : null,
    error:
      ownError ??
      (outcome.state === 'failed'
        ? withWhatIsInTheWay(describe(outcome.failure, language), outcome.failure, language)
        : null),
    /** What was thrown, for callers that decide by its code. */
    failure: outcome.state === 'failed' ? outcome.failure : null,
    notice: outcome.state === 'succeeded' ? outcome.notice : null,
  };
}
