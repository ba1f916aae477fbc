import { ApiError, hasCode } from '#core/service/api-error.ts';
import { onInterruptionEnd } from '#core/session/interruption.ts';
import { usePresenceMap } from './agent-presence.ts';
import { FIRST_HEARTBEAT, type HeartbeatOutcome, nextHeartbeat } from './heartbeat-rules.ts';

type SendBeat = () => Promise<{ status: string; chosenStatus: string | null }>;

/** Tells the service that one support agent is still there, from `start` until `dispose`. */
export class Heartbeat {
  readonly #key: string;
  readonly #send: SendBeat;
  readonly #life = new AbortController();
  #state = FIRST_HEARTBEAT;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #dueAt: number | null = null;
  #isInFlight = false;

  constructor(presenceKey: string, send: SendBeat) {
    this.#key = presenceKey;
    this.#send = send;
  }

  start(): void {
    const { signal } = this.#life;
    window.addEventListener('online', () => void this.#beat(), { signal });
    window.addEventListener('focus', () => this.#catchUp(), { signal });
    document.addEventListener('visibilitychange', () => this.#catchUp(), { signal });
    signal.addEventListener('abort', this.#followChoices());
    // Signed in again: customers need not wait for the next try.
    signal.addEventListener(
      'abort',
      onInterruptionEnd(() => void this.#beat()),
    );
    void this.#beat();
  }

  dispose(): void {
    this.#life.abort();
    this.#schedule(null);
  }

  /** The agent's own choice has just reached the service, which is as good as a beat. */
  #followChoices(): () => void {
    return usePresenceMap.subscribe((map, before) => {
      const entry = map[this.#key];
      if (entry === before[this.#key] || entry?.source !== 'choice') return;
      this.#advance({ kind: 'answered', chosenStatus: entry.chosenStatus });
    });
  }

  /** Browsers hold back the timers of pages in the background. */
  #catchUp(): void {
    const isOverdue = this.#dueAt !== null && Date.now() >= this.#dueAt;
    if (isOverdue && !document.hidden) void this.#beat();
  }

  async #beat(): Promise<void> {
    if (this.#isInFlight || this.#state.stopped) return;
    if (!navigator.onLine) return this.#schedule(null);

    this.#isInFlight = true;
    const [result] = await Promise.allSettled([this.#send()]);
    this.#isInFlight = false;
    if (this.#life.signal.aborted) return;

    if (result.status === 'fulfilled') this.#noteAnswer(result.value);
    else if (isRightLost(result.reason)) this.#advance({ kind: 'refused' });
    else this.#noteFailure();
  }

  #noteAnswer({ status, chosenStatus }: Awaited<ReturnType<SendBeat>>): void {
    usePresenceMap.setState({
      [this.#key]: { status, chosenStatus, lastOkAt: Date.now(), failing: false, source: 'beacon' },
    });
    this.#advance({ kind: 'answered', chosenStatus });
  }

  #noteFailure(): void {
    const entry = usePresenceMap.getState()[this.#key];
    if (entry) {
      usePresenceMap.setState({ [this.#key]: { ...entry, failing: true, source: 'beacon' } });
    }
    this.#advance({ kind: 'failed' });
  }

  #advance(outcome: HeartbeatOutcome): void {
    const { state, delayMs } = nextHeartbeat(this.#state, outcome);
    this.#state = state;
    this.#schedule(delayMs);
  }

  #schedule(delayMs: number | null): void {
    clearTimeout(this.#timer);
    this.#dueAt = delayMs === null ? null : Date.now() + delayMs;
    if (delayMs !== null) this.#timer = setTimeout(() => void this.#beat(), delayMs);
  }
}

/** Not a 401, nor another tab's new token: whoever signs in again over the page gets customers again. */
function isRightLost(failure: unknown): boolean {
  return failure instanceof ApiError && failure.status === 403 && !hasCode(failure, 'CSRF_INVALID');
}
