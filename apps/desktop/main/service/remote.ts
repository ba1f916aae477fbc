import { DESKTOP_CLIENT_HEADER, DESKTOP_CLIENT_VALUE } from '#contracts/desktop/desktop.ts';
import { isRecord } from '#desktop/main/files.ts';
import type { ApplicationInfo, ServiceFetch, ServiceRequest } from '#desktop/runtime/runtime.ts';

const DEFAULT_TIMEOUT_MS = 20_000;
const MAX_HOST_LENGTH = 60;
const PLATFORM_NAMES: Record<string, string> = { darwin: 'macOS', win32: 'Windows' };

type Device = Pick<ApplicationInfo, 'version' | 'platform' | 'hostName'>;

interface Call {
  /** With a body the call is a POST. */
  json?: object;
  token?: string;
  timeoutMs?: number;
}

export interface RemoteAnswer {
  ok: boolean;
  status: number;
  /** Null unless the answer is a JSON object. */
  body: Record<string, unknown> | null;
}

/** The one road from the desktop process to the service. */
export class Remote {
  readonly origin: string;
  readonly #desktopHeaders: Record<string, string>;
  readonly #fetch: ServiceFetch;

  constructor(origin: string, device: Device, fetch: ServiceFetch) {
    this.origin = origin;
    this.#fetch = fetch;
    this.#desktopHeaders = {
      [DESKTOP_CLIENT_HEADER]: DESKTOP_CLIENT_VALUE,
      'x-velkari-desktop-version': device.version,
      'x-velkari-device': deviceLabel(device),
    };
  }

  url(pathAndQuery: string): string {
    return new URL(pathAndQuery, this.origin).href;
  }

  /** Under the desktop's name, whatever the caller's headers claim; redirects are not followed. */
  send(pathAndQuery: string, request: Omit<ServiceRequest, 'redirect'>): Promise<Response> {
    const headers = new Headers(request.headers);
    for (const [name, value] of Object.entries(this.#desktopHeaders)) headers.set(name, value);
    headers.delete('cookie');
    headers.delete('origin');
    return this.#exchange(pathAndQuery, { ...request, headers, redirect: 'manual' });
  }

  /** A call of the desktop process's own. Rejects when no answer comes in time. */
  async call(path: string, { json, token, timeoutMs }: Call = {}): Promise<RemoteAnswer> {
    const headers = new Headers();
    if (json) headers.set('content-type', 'application/json');
    if (token) headers.set('authorization', `Bearer ${token}`);
    const answer = await this.send(path, {
      method: json ? 'POST' : 'GET',
      headers,
      body: json && JSON.stringify(json),
      signal: AbortSignal.timeout(timeoutMs ?? DEFAULT_TIMEOUT_MS),
    });
    const body: unknown = await answer.json().catch(() => null);
    return { ok: answer.ok, status: answer.status, body: isRecord(body) ? body : null };
  }

  /** Public content may lie behind a redirect to anywhere, so the request tells nothing of us. */
  fetchPublic(pathAndQuery: string, headers: Headers, signal: AbortSignal): Promise<Response> {
    return this.#exchange(pathAndQuery, { method: 'GET', headers, signal, redirect: 'follow' });
  }

  /** The body comes decompressed: headers that describe the compressed one would break readers. */
  async #exchange(pathAndQuery: string, request: ServiceRequest): Promise<Response> {
    const answer = await this.#fetch(this.url(pathAndQuery), request);
    if (!answer.headers.has('content-encoding')) return answer;
    const headers = new Headers(answer.headers);
    headers.delete('content-encoding');
    headers.delete('content-length');
    const { body, status, statusText } = answer;
    return new Response(body, { status, statusText, headers });
  }
}

/** A header holds single bytes only: letters beyond Latin-1 travel percent-encoded. */
export function deviceLabel({ platform, hostName }: Omit<Device, 'version'>): string {
  const letters = [...hostName.replace(/[^\p{L}\p{N} ._-]/gu, '')].slice(0, MAX_HOST_LENGTH);
  const host = letters.map((letter) => (letter > 'ÿ' ? encodeURIComponent(letter) : letter));
  const product = `Velkari for ${PLATFORM_NAMES[platform] ?? 'Linux'}`;
  return host.length > 0 ? `${product} · ${host.join('')}` : product;
}
