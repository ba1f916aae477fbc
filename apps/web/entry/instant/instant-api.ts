/*
 * Gathers the requests of the trial before sign-up, from the templates to the finished claim. They
 * all pass through instantRequest, which puts the path under "product/instant/", sends the
 * sandbox's token as the bearer where one is given, and reads the answer or its failure in one
 * place. Starting a sandbox, listing templates and fetching a snapshot work without a token;
 * reading, changing and claiming a sandbox need one.
 */
import type {
  ClaimedCompany,
  ClaimRequest,
  InstantEvent,
  InstantTemplate,
  Sandbox,
  SandboxPatch,
  StartedSandbox,
} from '#contracts/accounts/instant.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { Language } from '#contracts/language.ts';
import { readAnswer } from '#core/service/api-error.ts';
import { bearerFetch } from '#core/service/guest-requests.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { sandboxToken } from './sandbox-token.ts';

interface InstantCall {
  token?: string;
  method?: string;
  body?: object;
  credentials?: RequestCredentials;
  headers?: Record<string, string>;
}

/**
 * The token is split off to become the bearer. Everything else goes on untouched, so an option
 * that a call leaves out is left to bearerFetch.
 */
async function instantRequest<Answer>(
  path: string,
  { token, ...call }: InstantCall = {},
): Promise<Answer> {
  return readAnswer(await bearerFetch(`product/instant/${path}`, { bearer: token, ...call }));
}

export const instantApi = {
  templates: () => instantRequest<{ items: InstantTemplate[] }>('templates'),
  snapshot: (key: string) =>
    instantRequest<{ snapshot: WorldDocument }>(encoded`templates/${key}/snapshot`),
  start: (name: string, language: Language) =>
    instantRequest<StartedSandbox>('start', { body: { name, language } }),
  get: (token: string) => instantRequest<Sandbox>('sandbox', { token }),
  update: (token: string, patch: SandboxPatch) =>
    instantRequest<Sandbox>('sandbox', { token, method: 'PUT', body: patch }),
  claimToken: (token: string) =>
    instantRequest<{ claimToken: string }>('sandbox/claim-token', { token, body: {} }),
  /** The only call with cookies: its answer opens the new owner's session. */
  claim: (body: ClaimRequest) =>
    instantRequest<ClaimedCompany>('claim', {
      body,
      credentials: 'include',
      // The company's mails follow the page that its founder reads, not the browser.
      headers: { 'Accept-Language': document.documentElement.lang },
    }),

  /** Never fails: a usage figure is not worth troubling anybody for. */
  async event(event: InstantEvent, properties: object = {}): Promise<void> {
    // The token is read at the moment of the event. Without a sandbox it is simply missing, and
    // the event is still sent.
    const call = { token: sandboxToken.get(), body: { event, properties } };
    // Callers start events without waiting for them, so a rejection that got out would go
    // unhandled.
    await instantRequest('events', call).catch(() => undefined);
  },
};
