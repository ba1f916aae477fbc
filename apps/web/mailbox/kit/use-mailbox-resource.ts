import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react';
import { untilMenuCloses } from '#core/async/until-menu-closes.ts';
import {
  classifyApiError,
  type DisplayableError,
  type FailureOutcome,
  type NotEnabledReason,
  notEnabledReason,
} from '#core/errors/errors.tsx';
import { onInterruptionEnd, tellFrame } from '#core/session/interruption.ts';
import { mailboxErrorMessage, useMailboxText } from '#mailbox/mailbox-texts.ts';

interface Loaded<Value> {
  state: 'loading' | 'ready' | FailureOutcome;
  data: Value | null;
  error?: DisplayableError;
  reason?: NotEnabledReason;
}

export interface MailboxResource<Value> extends Loaded<Value> {
  /** A silent run leaves what is shown standing, also when it fails. */
  reload(silent?: boolean): void;
  /** Patches the answer, if there is one. */
  set(update: (data: Value) => Value): void;
}

/** A run for other inputs or another language is as silent as the latest `reload` was. */
export function useMailboxResource<Value>(
  loader: () => Promise<Value>,
  inputs: DependencyList,
): MailboxResource<Value> {
  const load = useCallback(() => loader(), inputs);
  const { language } = useMailboxText();
  const [request, setRequest] = useState({ n: 0, silent: false });
  const [loaded, setLoaded] = useState<Loaded<Value>>({ state: 'loading', data: null });

  useEffect(() => {
    const run = new AbortController();
    if (!request.silent) setLoaded(({ data }) => ({ state: 'loading', data }));
    load().then(
      async (data) => {
        if (request.silent) await untilMenuCloses(run.signal);
        if (!run.signal.aborted) setLoaded({ state: 'ready', data });
      },
      (failure: unknown) => {
        if (run.signal.aborted) return;
        const state = classifyApiError(failure);
        const error = state === 'error' ? mailboxErrorMessage(failure, language) : undefined;
        const failed = { state, data: null, error, reason: notEnabledReason(failure) ?? undefined };
        if (request.silent) tellFrame(failure);
        // A silent run that overtook the first one has nothing to leave standing.
        setLoaded((was) => (request.silent && was.state !== 'loading' ? was : failed));
      },
    );
    return () => run.abort();
  }, [load, request, language]);

  const reload = useCallback((silent = false) => setRequest(({ n }) => ({ n: n + 1, silent })), []);
  useEffect(() => onInterruptionEnd(() => reload(true)), [reload]);
  const set = useCallback((update: (data: Value) => Value) => {
    setLoaded((was) => (was.data === null ? was : { ...was, data: update(was.data) }));
  }, []);
  return { ...loaded, reload, set };
}

/** Silently, each time `count` is another than before. */
export function useReloadOnChange(count: number, reload: (silent: boolean) => void): void {
  const seen = useRef(count);
  useEffect(() => {
    if (seen.current !== count) reload(true);
    seen.current = count;
  }, [count, reload]);
}
