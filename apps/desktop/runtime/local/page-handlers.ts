/*
 * Keeps the shell's handlers until a page calls them: the methods store, and the window's side
 * reads the fields directly. Registering a channel again replaces its earlier handler.
 */
import type {
  CaptureRequest,
  ChannelHandler,
  PageHost,
  SessionRules,
} from '#desktop/runtime/runtime.ts';

/** Holds what the shell has installed on the pages' partition, for a window to call. */
export class PageHandlers implements Omit<PageHost, 'createWindow'> {
  readonly requests = new Map<string, ChannelHandler>();
  readonly messages = new Map<string, ChannelHandler>();
  rules: SessionRules | null = null;
  /**
   * Until `serve` is called, requests get this empty 503.
   */
  answer = async (_request: Request) => new Response(null, { status: 503 });
  /**
   * Null refuses the capture at once, where silence would leave the page waiting.
   */
  capture = (request: CaptureRequest) => request.answer(null);

  serve(handler: (request: Request) => Promise<Response>): void {
    this.answer = handler;
  }

  guard(rules: SessionRules): void {
    this.rules = rules;
  }

  onCaptureRequest(handler: (request: CaptureRequest) => void): void {
    this.capture = handler;
  }

  onRequest(channel: string, handler: ChannelHandler): void {
    this.requests.set(channel, handler);
  }

  onMessage(channel: string, handler: ChannelHandler): void {
    this.messages.set(channel, handler);
  }
}
