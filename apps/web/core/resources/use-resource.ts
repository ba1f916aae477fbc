import {
  type DependencyList,
  useCallback,
  useEffect,
  useEffectEvent,
  useReducer,
  useRef,
  useState,
} from 'react';
import type { Language } from '#contracts/language.ts';
import { pause } from '#core/async/pause.ts';
import { followPage, isSomethingEntered } from '#core/browser/entered.ts';
import {
  classifyApiError,
  type DisplayableError,
  describeApiError,
  type FailureOutcome,
  type NotEnabledReason,
  notEnabledReason,
} from '#core/errors/errors.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError, isRefusal } from '#core/service/api-error.ts';
import {
  isSessionEnd,
  onInterruptionEnd,
  tellFrame,
  tellWithdrawn,
} from '#core/session/interruption.ts';
import { onLookAgain } from './look-again.ts';

/** While a menu is open, or something entered waits to be sent. */
const LOOK_AGAIN_MS = 100;
const ASKED_FOR = { isQuiet: false };
const WITHDRAWN = { state: 'ready', error: null, reason: null, isStale: true } as const;

interface Outcome<Value> {
  state: 'ready' | FailureOutcome;
  data: Value | null;
  error: DisplayableError | null;
  reason: NotEnabledReason | null;
  /**
   * A reload got no answer or was refused, and `data` is what was loaded before. The state is still
   * "ready" where the frame says why.
   */
  isStale: boolean;
  /** The frame says why for the whole page, so that no part has to. */
  isSaidByFrame?: boolean;
}

export interface ResourceState<Value> extends Omit<Outcome<Value>, 'state'> {
  state: 'loading' | Outcome<Value>['state'];
  /** Loading again what `data` already holds, as opposed to something else, such as another company. */
  isRefreshing: boolean;
  reload(): void;
}

export interface Resource<Value> extends ResourceState<Value> {
  /** Shows at once what an action has changed. Does nothing while nothing is loaded. */
  set(update: (data: Value) => Value): void;
}

/** Nobody asked for a quiet one: until it has answered, and when it fails, all stays as it is. */
interface Revision {
  isQuiet: boolean;
}

/** What a run was started with: when any of it differs, a newer run is under way. */
interface Run {
  load: unknown;
  language: Language;
  revision: Revision;
}

/**
 * Loads when first shown, when the dependencies or the language change, on `reload`, and quietly
 * when a new day has begun or a change got no answer. An area's own words for its failures come from
 * `describe`.
 */
export function useResource<Value>(
  loader: () => Promise<Value>,
  dependencies: DependencyList,
  describe = describeApiError,
): Resource<Value> {
  // Wrapped, so that new dependencies give a new function even when `loader` stays the same.
  const load = useCallback(() => loader(), dependencies);
  const language = useLanguage();
  const [revision, loadAgain] = useReducer((_: Revision, next: Revision) => next, ASKED_FOR);
  const reload = useCallback(() => loadAgain({ ...ASKED_FOR }), []);
  const [last, setLast] = useState<(Run & { outcome: Outcome<Value> }) | null>(null);
  const settled = useRef(last);
  const explain = useEffectEvent(describe);

  useEffect(() => {
    const run = new AbortController();
    const settle = async (outcomeAfter: (before?: Outcome<Value>) => Outcome<Value>) => {
      if (settled.current?.load === load) await untilMenuCloses(run.signal);
      if (run.signal.aborted) return;
      const before = settled.current?.load === load ? settled.current.outcome : undefined;
      settled.current = { load, language, revision, outcome: outcomeAfter(before) };
      setLast(settled.current);
    };
    void (async () => {
      try {
        const answer = await load();
        const shown = settled.current?.load === load ? settled.current.outcome.data : null;
        if (isRightWithdrawn(shown, answer) && isSomethingEntered()) {
          tellWithdrawn();
          await settle((before) => ({ ...WITHDRAWN, data: before?.data ?? null }));
          await untilLetGo(run.signal);
        }
        await settle((before) => {
          const data = revision.isQuiet ? keptIfEqual(before?.data, answer) : answer;
          return { state: 'ready', data, error: null, reason: null, isStale: false };
        });
      } catch (failure) {
        const failed = (before?: Outcome<Value>) => {
          if (!revision.isQuiet || !before)
            return failedOutcome(failure, explain(failure, language), before);
          tellFrame(failure);
          return { ...before, isStale: hasData(before) };
        };
        await settle(failed);
        if (!isAboutRecord(failure) || !isSomethingEntered()) return;
        await untilLetGo(run.signal);
        await settle(failed);
      }
    })();
    return () => run.abort();
  }, [load, language, revision]);

  const set = useCallback((update: (data: Value) => Value) => {
    const shown = settled.current;
    if (!shown || !hasData(shown.outcome)) return;
    const data = update(shown.outcome.data as Value);
    settled.current = { ...shown, outcome: { ...shown.outcome, data } };
    setLast(settled.current);
  }, []);

  const catchUp = useEffectEvent(() => {
    if (last?.outcome.isStale || last?.outcome.state === 'error') reload();
  });
  useEffect(() => onInterruptionEnd(() => catchUp()), []);
  useEffect(() => onLookAgain(() => loadAgain({ isQuiet: true })), []);
  useEffect(followPage, []);

  const isSameSubject = last?.load === load;
  const isShown = last?.revision === revision || revision.isQuiet;
  if (isSameSubject && last.language === language && isShown) {
    return { ...last.outcome, isRefreshing: false, reload, set };
  }
  return {
    state: 'loading',
    data: last?.outcome.data ?? null,
    error: null,
    reason: null,
    isRefreshing: isSameSubject && hasData(last.outcome),
    isStale: false,
    reload,
    set,
  };
}

/** What is shown keeps its identity, so that nothing that hangs on it begins anew. */
function keptIfEqual<Value>(shown: Value | null | undefined, answer: Value): Value {
  return shown && JSON.stringify(shown) === JSON.stringify(answer) ? shown : answer;
}

function hasData({ state, isStale }: Outcome<unknown>): boolean {
  return state === 'ready' || isStale;
}

function failedOutcome<Value>(
  failure: unknown,
  described: DisplayableError,
  before?: Outcome<Value>,
): Outcome<Value> {
  const isGone = isAboutRecord(failure) && !isSomethingEntered();
  const isStale = !!before && hasData(before) && !isGone;
  if (isStale && tellFrame(failure)) {
    return { state: 'ready', data: before.data, error: null, reason: null, isStale };
  }
  const isOffline = !(failure instanceof ApiError) && !navigator.onLine;
  const isSaidByFrame = (isOffline || isSessionEnd(failure)) && tellFrame(failure);
  const state = classifyApiError(failure);
  const error = state === 'error' ? described : null;
  const data = isStale ? before.data : null;
  return { state, data, error, reason: notEnabledReason(failure), isStale, isSaidByFrame };
}

/** Such as "not found". A lost connection, session or right says nothing about what is shown. */
function isAboutRecord(failure: unknown): boolean {
  return isRefusal(failure) && classifyApiError(failure) === 'error';
}

/** Answers tell what one may do beside what they give: `canManage`, or several as `can`. */
function rightsIn(answer: unknown): Record<string, boolean | undefined> {
  const { canManage, can } = Object(answer) as { canManage?: boolean; can?: object };
  return { canManage, ...can };
}

function isRightWithdrawn(shown: unknown, answer: unknown): boolean {
  const given = rightsIn(answer);
  return Object.entries(rightsIn(shown)).some(([right, isHeld]) => isHeld && !given[right]);
}

/** A form may not go with what somebody has entered in it: the service says why it is not saved. */
async function untilLetGo(signal: AbortSignal): Promise<void> {
  while (!signal.aborted && isSomethingEntered()) await pause(LOOK_AGAIN_MS, signal);
}

/** The row whose menu is open may not go, nor its neighbours take its place. */
async function untilMenuCloses(signal: AbortSignal): Promise<void> {
  while (!signal.aborted && document.querySelector('[role="menu"]'))
    await pause(LOOK_AGAIN_MS, signal);
}
