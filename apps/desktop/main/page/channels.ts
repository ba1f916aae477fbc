import type { Log } from '#desktop/main/log.ts';
import type { MainWindow } from '#desktop/main/window/main-window.ts';
import type { PageHost, Sender } from '#desktop/runtime/runtime.ts';
import { isAppUrl } from './origins.ts';

type Handler = (...args: unknown[]) => unknown;

export interface Channels {
  /** A request: the page gets the handler's result or its failure. */
  handle(channel: string, handler: Handler): void;
  /** A message, which has no answer. */
  listen(channel: string, handler: Handler): void;
}

/** Handlers hear only the main frame of the main window, while it shows our own origin. */
export function trustedChannels(pages: PageHost, window: MainWindow, log: Log): Channels {
  const trustedSender = ({ contents, isMainFrame, frameUrl }: Sender) =>
    window.holds(contents) && isMainFrame && isAppUrl(frameUrl);
  return {
    handle(channel, handler) {
      pages.onRequest(channel, (sender, args) => {
        if (trustedSender(sender)) return handler(...args);
        log.warn('ipc', 'untrusted invoke refused', { channel });
        throw new Error('Refused');
      });
    },
    listen(channel, handler) {
      pages.onMessage(channel, (sender, args) => {
        if (trustedSender(sender)) handler(...args);
        else log.warn('ipc', 'untrusted message refused', { channel });
      });
    },
  };
}

export function textUpTo(value: unknown, maxLength: number): string | null {
  return typeof value === 'string' && value.length <= maxLength ? value : null;
}
