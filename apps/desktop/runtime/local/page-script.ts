import { IPC } from '#contracts/desktop/bridge.ts';
import type { AppInfo, DesktopEvent } from '#contracts/desktop/desktop.ts';
import { installBridge, type Transport } from '#desktop/bridge/bridge.ts';

export const BINDING = '__velkariSend';
export const RECEIVER = '__velkariReceive';

export interface FromPage {
  kind: 'request' | 'message' | 'capture' | 'navigate' | 'focus' | 'fullscreen';
  /** Present when the page waits for an answer. */
  id?: number;
  channel?: string;
  args: unknown[];
}

export type ToPage =
  { id: number; value?: unknown; error?: string } | { channel: string; value: unknown };

/** Runs in every frame before the frame's own scripts. */
export function pageScript(info: AppInfo): string {
  const json = JSON.stringify;
  return `{
    const __name = (value) => value; // tsx names functions through this helper.
    const post = (${connect})(globalThis.${BINDING}, ${json(RECEIVER)});
    (${keepPass})();
    (${watchPage})(post.send);
    if (window === top) (${installBridge})(${json(info)}, ${json(IPC)}, post.transport);
  }`;
}

type Send = <Answer>(message: FromPage) => Promise<Answer>;

// The functions below travel as text, like the bridge: they can use nothing around them.

function connect(binding: (text: string) => void, receiver: string) {
  const waiting = new Map<number, (answer: { value?: unknown; error?: string }) => void>();
  const subscribers = new Map<string, (event: DesktopEvent) => void>();
  let lastId = 0;
  Reflect.set(globalThis, receiver, (message: ToPage) => {
    if ('channel' in message)
      return subscribers.get(message.channel)?.(message.value as DesktopEvent);
    waiting.get(message.id)?.(message);
    waiting.delete(message.id);
  });

  const send: Send = (message) =>
    new Promise((resolve, reject) => {
      const id = ++lastId;
      waiting.set(id, ({ value, error }) =>
        error === undefined ? resolve(value as never) : reject(new Error(error)),
      );
      binding(JSON.stringify({ ...message, id }));
    });
  const transport: Transport = {
    invoke: (channel, ...args) => send({ kind: 'request', channel, args }),
    send: (channel, ...args) => binding(JSON.stringify({ kind: 'message', channel, args })),
    subscribe: (channel, listener) => subscribers.set(channel, listener),
  };
  return { send, transport };
}

/** The page server's pass is a cookie, which "omit" would leave out. There is no other one. */
function keepPass(): void {
  const send = fetch;
  globalThis.fetch = (input, init) => {
    const wish = init?.credentials ?? (input instanceof Request && input.credentials);
    return send(input, wish === 'omit' ? { ...init, credentials: 'same-origin' } : init);
  };
}

function watchPage(send: Send): void {
  const devices = navigator.mediaDevices;
  if (devices) {
    const capture = devices.getDisplayMedia.bind(devices);
    devices.getDisplayMedia = async (options) => {
      const args = [Boolean(options?.audio)];
      const grant = await send<{ withAudio: boolean } | null>({ kind: 'capture', args });
      if (!grant) throw new DOMException('Permission denied', 'NotAllowedError');
      return capture({ ...options, audio: grant.withAudio });
    };
  }
  if (window !== top) return;

  // Makes the browser ask before it closes the window, which gives the shell its say. The page's
  // own event only asks whether anything is unsaved, which this does not answer.
  addEventListener('beforeunload', (event) => event.isTrusted && event.preventDefault());
  addEventListener('focus', () => send({ kind: 'focus', args: [true] }));
  addEventListener('blur', () => send({ kind: 'focus', args: [false] }));
  addEventListener('fullscreenchange', () => {
    void send({ kind: 'fullscreen', args: [document.fullscreenElement !== null] });
  });
  // An address such as "mailto:" makes no request that could be held back.
  navigation.addEventListener('navigate', (event) => {
    const { url } = event.destination;
    if (event.downloadRequest !== null || /^https?:/.test(url)) return;
    event.preventDefault();
    void send({ kind: 'navigate', args: [url] });
  });
}
