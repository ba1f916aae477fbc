import { deepLinkPath, parseDeepLink, sanitizeRoute } from '#contracts/desktop/deep-link.ts';
import { DESKTOP_SCHEME } from '#contracts/desktop/desktop.ts';
import type { Log } from '#desktop/main/log.ts';
import type { MainWindow } from '#desktop/main/window/main-window.ts';

export function findDeepLink(args: readonly string[]): string | undefined {
  return args.find((argument) => argument.startsWith(`${DESKTOP_SCHEME}://`));
}

/** Brings a link to the page, or keeps the newest one until the page is there. */
export class DeepLinks {
  readonly #window: MainWindow;
  readonly #log: Log;
  #pendingPath: string | null = null;

  constructor(window: MainWindow, log: Log) {
    this.#window = window;
    this.#log = log;
  }

  open(raw: string): void {
    const link = parseDeepLink(raw);
    if (!link) {
      this.#log.warn('deep-link', 'refused');
      return;
    }
    // A "company" called "api" would lead the window to the service's bare answers.
    const path = sanitizeRoute(deepLinkPath(link));
    if (!path) return;
    this.#log.info('deep-link', 'open', { kind: link.kind });
    if (this.#window.isPageReady) this.#window.emit({ type: 'navigate', path });
    else this.#pendingPath = path;
  }

  takePendingPath(): string | null {
    const path = this.#pendingPath;
    this.#pendingPath = null;
    return path;
  }
}
