/*
 * Forwards an API call of the page to the service and prepares the answer for the page. On the way
 * out, headers are filtered and the session's access token is added; a 401 can lead to one renewal
 * and one more sending. On the way back, newly issued tokens go to the desktop session, some
 * headers are removed and redirects are rewritten. Nothing is kept here between calls.
 */
import { DESKTOP_SESSION_HEADER } from '#contracts/desktop/desktop-session.ts';
import type { ErrorEnvelope } from '#contracts/error-envelope.ts';
import type { Log } from '#desktop/main/log.ts';
import { WITHOUT_BODY } from '#desktop/runtime/runtime.ts';
import type { Remote } from './remote.ts';
import { holdOrStream } from './request-body.ts';
import { type DesktopAuth, LOGOUT_PATH } from './session.ts';
import { parseSessionHeader } from './tokens.ts';

const HOP_BY_HOP = [
  'connection',
  'keep-alive',
  'transfer-encoding',
  'upgrade',
  'proxy-connection',
  'te',
  'trailer',
];
const NOT_FOR_SERVICE = [...HOP_BY_HOP, 'referer', 'host', 'content-length'];
const NOT_FOR_PAGE = [...HOP_BY_HOP, 'set-cookie', DESKTOP_SESSION_HEADER];

const UNREACHABLE: ErrorEnvelope = {
  error: {
    code: 'NETWORK_UNAVAILABLE',
    message: 'Velkari cannot reach the network.',
    requestId: '',
  },
};

interface Parts {
  remote: Remote;
  auth: DesktopAuth;
  log: Log;
  onUpdateRequired(): void;
}

/** Sends a call of the page on to the service. Credentials go out here and are taken in here. */
export async function forwardApi(request: Request, url: URL, parts: Parts): Promise<Response> {
  const { remote, auth, log, onUpdateRequired } = parts;
  const method = request.method.toUpperCase();
  // A failed sending becomes a 503 of our own instead of a rejection, so that the steps below
  // still run, among them the local sign-out.
  const answer = await sendWithSession(request, url.pathname + url.search, parts).catch((error) => {
    const isGivenUp = request.signal.aborted;
    if (!isGivenUp) log.warn('proxy', 'API unreachable', { path: url.pathname, error });
    return Response.json(UNREACHABLE, { status: 503 });
  });

  const issued = parseSessionHeader(answer.headers.get(DESKTOP_SESSION_HEADER));
  // The page gets its answer only after the tokens are adopted, so a call that it makes next
  // cannot overtake them.
  if (issued) await auth.adopt(issued);
  // Also without a network: the page shows the person as signed out, and a restart must agree.
  if (method === 'POST' && url.pathname === LOGOUT_PATH) auth.clear('signed out in the app');
  if (answer.status === 426) onUpdateRequired();

  const headers = without(answer.headers, NOT_FOR_PAGE);
  rewriteLocation(headers, remote.url(url.pathname));
  const { status, statusText } = answer;
  // The `Response` constructor throws when a status such as 204 or 304 is given a body.
  const hasBody = method !== 'HEAD' && !WITHOUT_BODY.includes(status);
  return new Response(hasBody ? answer.body : null, { status, statusText, headers });
}

async function sendWithSession(request: Request, path: string, { remote, auth }: Parts) {
  const method = request.method.toUpperCase();
  const headers = without(request.headers, NOT_FOR_SERVICE);
  const onlyReads = method === 'GET' || method === 'HEAD';
  const body = onlyReads || !request.body ? undefined : await holdOrStream(request.body);
  const send = (bearer: string | null) => {
    if (bearer) headers.set('authorization', `Bearer ${bearer}`);
    return remote.send(path, { method, headers, body, signal: request.signal });
  };

  // A guest's page brings its own credential.
  const token = headers.has('authorization') ? null : await auth.accessToken();
  const answer = await send(token);
  // The first sending uses up a stream, so among calls that write only those with a held body may
  // go again. A DELETE without a body leaves `body` undefined and is not repeated.
  const mayReplay = onlyReads || Buffer.isBuffer(body);
  if (answer.status !== 401 || !token || !mayReplay) return answer;
  const renewed = await auth.afterUnauthorized(token);
  if (!renewed) return answer;
  // The first answer will not be read, and cancelling its body frees the connection.
  await answer.body?.cancel();
  return send(renewed);
}

/** A redirect within the service becomes a path, which the page follows through us again. */
function rewriteLocation(headers: Headers, calledUrl: string): void {
  const location = headers.get('location');
  if (location === null) return;
  const target = URL.parse(location, calledUrl);
  // A location that cannot be parsed is dropped; one on another origin stays as the service sent
  // it.
  if (!target) headers.delete('location');
  else if (target.origin === new URL(calledUrl).origin) {
    // On its own, a path that begins with two slashes would name another host.
    const path = target.pathname.replace(/^\/\//, '/.//');
    headers.set('location', path + target.search + target.hash);
  }
}

/**
 * Iterating `Headers` yields names in lower case, so the lists must be written that way to match.
 */
function without(headers: Headers, names: string[]): Headers {
  return new Headers([...headers].filter(([name]) => !names.includes(name)));
}
