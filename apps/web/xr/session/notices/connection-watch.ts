import type { LiveConnection } from '#core/live/live-connection.ts';
import { type LiveState, useLiveStore } from '#core/live/live-store.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import type { Notices } from './notices.ts';

interface Parts {
  live: Pick<LiveConnection, 'attached' | 'isSignedOut' | 'retry'>;
  notices: Pick<Notices, 'show' | 'keep' | 'text'>;
  context: Pick<PanelContext, 't'>;
}

const RETRY_EVERY_MS = 15_000;

/**
 * Without its connection the office lets nobody move. The page says so and offers another attempt,
 * but the wearer sees nothing of it: they are told here, and the attempts go on by themselves.
 */
export class ConnectionWatch {
  readonly #parts: Parts;
  readonly #unsubscribe: () => void;
  readonly #retries: ReturnType<typeof setInterval>;
  #isLost = false;

  constructor(parts: Parts) {
    this.#parts = parts;
    this.#unsubscribe = useLiveStore.subscribe((now, before) => {
      // Why it failed may be known only a moment later.
      if (now.connection !== before.connection || now.error !== before.error) this.#follow(now);
    });
    this.#retries = setInterval(() => this.#retry(), RETRY_EVERY_MS);
    // Whoever enters wants to be among the others, also after having entered elsewhere meanwhile.
    if (useLiveStore.getState().connection === 'failed') parts.live.retry();
    this.#follow(useLiveStore.getState());
  }

  /** For somebody who tries to move: true when they cannot, and have been told why. */
  holdsUp(): boolean {
    const { live, notices, context } = this.#parts;
    if (!live.attached || useLiveStore.getState().connection === 'connected') return false;
    if (notices.text === null) notices.show(context.t(live.isSignedOut ? 'signedOut' : 'offline'));
    return true;
  }

  dispose(): void {
    clearInterval(this.#retries);
    this.#unsubscribe();
  }

  #follow({ connection, error }: LiveState): void {
    const { live, notices, context } = this.#parts;
    const wasLost = this.#isLost;
    const isDown = connection === 'reconnecting' || connection === 'failed';
    // Whoever joins anew, as after a publication, has lost nothing.
    this.#isLost = isDown || (wasLost && connection === 'connecting');
    const hasEnded = connection === 'failed' && !live.attached;
    const reason = hasEnded ? error : context.t(live.isSignedOut ? 'signedOut' : 'offline');
    notices.keep(this.#isLost ? reason : null);
    if (wasLost && connection === 'connected') notices.show(context.t('connected'));
  }

  #retry(): void {
    const { live } = this.#parts;
    if (useLiveStore.getState().connection === 'failed' && live.attached) live.retry();
  }
}
