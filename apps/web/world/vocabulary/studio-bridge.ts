// The template and character studios run in a frame of the operators' console and talk to it
// through window messages. The first console that is heard is the only one from then on.
import { LOOPBACK_HOSTS } from '#contracts/loopback-hosts.ts';
import { parseUrl } from '#core/browser/safe-address.ts';

export interface StudioMessage {
  type: `studio:${string}`;
  [field: string]: unknown;
}

let pinnedOrigin: string | null = null;

/** Until the console has spoken, nothing leaves but "studio:ready", which tells nothing. */
export function postStudioMessage(message: StudioMessage): void {
  if (window.parent === window) return;
  const target = pinnedOrigin ?? (message.type === 'studio:ready' ? '*' : null);
  if (target) window.parent.postMessage(message, target);
}

export function listenStudioMessages(handler: (message: StudioMessage) => void): () => void {
  const listener = ({ source, origin, data }: MessageEvent<unknown>) => {
    if (source !== window.parent || !isConsoleOrigin(origin, window.location)) return;
    if ((pinnedOrigin ?? origin) !== origin || !isStudioMessage(data)) return;
    pinnedOrigin = origin;
    handler(data);
  };
  window.addEventListener('message', listener);
  return () => window.removeEventListener('message', listener);
}

/** Waits without a time limit: giving up would report a save as failed that may yet succeed. */
export function requestStudioReply(
  message: StudioMessage,
  match: (reply: StudioMessage) => boolean,
): Promise<StudioMessage> {
  return new Promise((resolve) => {
    const stop = listenStudioMessages((reply) => {
      if (!match(reply)) return;
      stop();
      resolve(reply);
    });
    postStudioMessage(message);
  });
}

function isConsoleOrigin(origin: string, page: Location): boolean {
  if (LOOPBACK_HOSTS.includes(page.hostname)) {
    return LOOPBACK_HOSTS.includes(parseUrl(origin)?.hostname ?? '');
  }
  return origin === `${page.protocol}//admin.${page.hostname.replace(/^app\./, '')}`;
}

function isStudioMessage(data: unknown): data is StudioMessage {
  if (typeof data !== 'object' || data === null || !('type' in data)) return false;
  return typeof data.type === 'string' && data.type.startsWith('studio:');
}
