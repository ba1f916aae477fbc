import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';

interface Message {
  id?: number;
  result?: unknown;
  error?: { message: string };
  method?: string;
  params?: unknown;
}

/** One end of the DevTools protocol: the browser, or the page in it. */
export interface DevToolsSession {
  send<Result = void>(method: string, params?: object): Promise<Result>;
  on<Params>(event: string, listener: (params: Params) => void): void;
}

/** The DevTools protocol over the browser's pipe: no port that another program could open. */
export class DevToolsPipe {
  readonly #toBrowser: Writable;
  readonly #events = new EventEmitter();
  readonly #waiting = new Map<number, (answer: Message) => void>();
  #lastId = 0;
  #isOpen = true;

  constructor(toBrowser: Writable, fromBrowser: Readable) {
    this.#toBrowser = toBrowser;
    let unfinished = '';
    fromBrowser.setEncoding('utf8').on('data', (text: string) => {
      const messages = (unfinished + text).split('\0');
      unfinished = messages.pop() ?? '';
      for (const message of messages) this.#receive(JSON.parse(message));
    });
    for (const stream of [toBrowser, fromBrowser]) {
      stream.on('error', () => this.#close()).on('close', () => this.#close());
    }
  }

  /** Without an id it is the browser's own. Events are told apart by name: there is one page. */
  session(sessionId?: string): DevToolsSession {
    return {
      send: (method, params) => this.#send({ method, params, sessionId }),
      on: (event, listener) => this.#events.on(event, listener),
    };
  }

  #send<Result>(command: { method: string; params?: object; sessionId?: string }) {
    return new Promise<Result>((resolve, reject) => {
      if (!this.#isOpen) return reject(new Error('The browser has ended.'));
      const id = ++this.#lastId;
      this.#waiting.set(id, ({ result, error }) => {
        if (error) reject(new Error(`${command.method}: ${error.message}`));
        else resolve(result as Result);
      });
      this.#toBrowser.write(`${JSON.stringify({ id, ...command })}\0`);
    });
  }

  #receive(message: Message): void {
    if (message.method) this.#events.emit(message.method, message.params);
    if (message.id === undefined) return;
    this.#waiting.get(message.id)?.(message);
    this.#waiting.delete(message.id);
  }

  #close(): void {
    this.#isOpen = false;
    for (const answer of this.#waiting.values())
      answer({ error: { message: 'The browser has ended.' } });
    this.#waiting.clear();
  }
}

/** For a command that can lose a race with a navigation, a crash or the end, and is then moot. */
export function ifStillThere(command: Promise<unknown>): void {
  command.catch(() => undefined);
}
