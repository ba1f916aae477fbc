/*
 * Sends the requests of people who have no company session, such as office guests, chat visitors
 * and readers of a public office page. `bearerFetch` builds the request, and the wrappers around
 * it choose a path and turn the answer into data or a rejection. Tokens come in with each call,
 * since nothing is remembered here. A body makes a request a POST unless a method is given.
 * `guestLiveApi` enters and registers under `withRetryKey`, which supplies the idempotency key.
 */
import type { VoiceAnswer, VoiceOffer } from '#contracts/assistant/voice.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { EventRegistration } from '#contracts/visitors/office-events.ts';
import type { OfficeInsideView } from '#contracts/visitors/office-inside.ts';
import type {
  ChallengeSolution,
  EventGrant,
  HandoffRequest,
  OfficeEntry,
  OfficeHandoff,
  OfficeView,
} from '#contracts/visitors/public-office-calls.ts';
import type { EntryRequest } from '#contracts/visitors/visit-calls.ts';
import type {
  EventRegistered,
  GuestVisitView,
  VisitContact,
  VisitProgress,
} from '#contracts/visitors/visits.ts';
import { VISITOR_MARK_HEADER } from '#contracts/visitors/visits.ts';
import { expectSuccess, readAnswer } from './api-error.ts';
import { API_BASE } from './http-client.ts';
import { withRetryKey } from './retry-keys.ts';

interface BearerCall {
  bearer?: string;
  body?: unknown;
  method?: string;
  credentials?: RequestCredentials;
  idempotencyKey?: string;
  signal?: AbortSignal;
  /** Goes on when the page is left. */
  keepalive?: boolean;
  headers?: Record<string, string>;
}

/** A call of somebody without a company session: a token instead of cookies, and no CSRF header. */
export function bearerFetch(path: string, call: BearerCall): Promise<Response> {
  // Cookies stay out unless a caller asks for them by `credentials`.
  const { bearer, body, credentials = 'omit', idempotencyKey, signal, keepalive } = call;
  const hasBody = body !== undefined;
  // A copy, so that the headers added below do not end up in the caller's object.
  const headers = { ...call.headers };
  // Only undefined leaves the header out; an empty token still sends one. `publicLiveFetch` turns
  // an empty token into undefined for this reason.
  if (bearer !== undefined) headers.Authorization = `Bearer ${bearer}`;
  if (hasBody) headers['Content-Type'] = 'application/json';
  if (idempotencyKey) headers['Idempotency-Key'] = idempotencyKey;
  const method = call.method ?? (hasBody ? 'POST' : 'GET');
  // The path is appended to `/api/v1/` as it stands, so it needs its parts encoded and no leading
  // slash. A refusal resolves like a success, and whoever calls must check it. Without a body
  // `JSON.stringify` gives undefined, which lets a GET through.
  return fetch(API_BASE + path, {
    method,
    headers,
    credentials,
    signal,
    keepalive,
    body: JSON.stringify(body),
  });
}

export async function guestLiveFetch<Answer = unknown>(
  guestToken: string,
  path: string,
  body?: unknown,
): Promise<Answer> {
  return readAnswer(await bearerFetch(`live/guest/${path}`, { bearer: guestToken, body }));
}

async function publicLiveFetch<Answer = unknown>(
  path: string,
  body?: unknown,
  bearer?: string,
): Promise<Answer> {
  // With an empty token the call goes out as an anonymous one.
  return readAnswer(await bearerFetch(path, { bearer: bearer || undefined, body }));
}

/** Null for a successful answer that is not JSON. */
export async function visitRequest<Answer = unknown>(
  visitorToken: string,
  path: string,
  body?: unknown,
  method?: string,
): Promise<Answer | null> {
  const call = { bearer: visitorToken, body, method };
  // Stands before the `catch` below, so a refusal still rejects with its code and only an
  // unreadable success becomes null.
  const answer = await expectSuccess(await bearerFetch(`communications/visit/${path}`, call));
  return readAnswer<Answer>(answer).catch(() => null);
}

/**
 * A missing or empty mark adds no header at all.
 */
const markedBy = (mark: string | undefined): Record<string, string> =>
  mark ? { [VISITOR_MARK_HEADER]: mark } : {};

export const guestLiveApi = {
  world: (token: string) => guestLiveFetch<GuestVisitView>(token, 'world'),
  /**
   * With the cookies: the host is told when the guest is somebody who is signed in. A link may be
   * good for one use only, so that a try after a lost answer must not need a second.
   */
  enter: (bearer: string, body: EntryRequest, mark: string) =>
    withRetryKey(`enter/${bearer}`, JSON.stringify(body), async (idempotencyKey) => {
      const headers = markedBy(mark);
      // Without `as const` the credentials would widen to a plain string, which `BearerCall` does
      // not take.
      const call = { bearer, body, idempotencyKey, headers, credentials: 'same-origin' } as const;
      return readAnswer<GuestVisitView>(await bearerFetch('live/guest/enter', call));
    }),
  visitStatus: (token: string) => guestLiveFetch<VisitProgress>(token, 'visit'),
  directory: (token: string) => guestLiveFetch<VisitContact[]>(token, 'directory'),
  meeting: (token: string, meetingId: string) =>
    guestLiveFetch<{ link: string }>(token, 'meeting', { meetingId }),
  // The token is part of the name given to `withRetryKey`, so equal details sent with two
  // different links are told apart.
  register: (token: string, body: EventRegistration) =>
    withRetryKey(`register/${token}`, JSON.stringify(body), async (idempotencyKey) => {
      // Their mails follow the page that they read, not the browser.
      const headers = { 'Accept-Language': document.documentElement.lang };
      const call = { bearer: token, body, idempotencyKey, headers };
      return readAnswer<EventRegistered>(await bearerFetch('live/guest/register', call));
    }),
  // The empty object matters: without a body this would be a GET.
  leave: (token: string) => guestLiveFetch(token, 'leave', {}),
};

export const publicOfficeApi = {
  async view(slug: string, mark?: string): Promise<OfficeView> {
    const headers = markedBy(mark);
    return readAnswer(await bearerFetch(encoded`live/office/${slug}`, { headers }));
  },
  async enter(
    slug: string,
    name: string,
    challenge: ChallengeSolution,
    website = '',
    mark?: string,
  ): Promise<OfficeEntry> {
    // `JSON.stringify` leaves out undefined, so an empty `website` is not sent at all, while
    // `acceptTerms` goes with every entry.
    const answer = await bearerFetch(encoded`live/office/${slug}/enter`, {
      body: { name, acceptTerms: true, challenge, website: website || undefined },
      headers: markedBy(mark),
    });
    return readAnswer(answer);
  },
  inside: (token: string) => guestLiveFetch<OfficeInsideView>(token, 'office'),
  handoff: (token: string, body: HandoffRequest) =>
    guestLiveFetch<OfficeHandoff>(token, 'office/handoff', body),
  // Binds the token once for the three calls of a voice session; heartbeat and end need the
  // session's id as well.
  voice: (token: string) => ({
    start: ({ agentId, sdp, locale }: VoiceOffer) =>
      guestLiveFetch<VoiceAnswer>(token, 'ai/voice', { agentId, sdpOffer: sdp, locale }),
    heartbeat: (sessionId: string) =>
      guestLiveFetch(token, encoded`ai/voice/${sessionId}/heartbeat`, {}),
    end: (sessionId: string) => guestLiveFetch(token, encoded`ai/voice/${sessionId}/end`, {}),
  }),
  eventMedia: (token: string, eventId: string) =>
    publicLiveFetch<EventGrant>(encoded`communications/visit/events/${eventId}/media`, {}, token),
  // One call both raises and lowers the hand, by the value of `raised`.
  raiseHand: (token: string, eventId: string, raised: boolean) =>
    publicLiveFetch(encoded`communications/visit/events/${eventId}/hand`, { raised }, token),
};
