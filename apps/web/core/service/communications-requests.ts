/*
 * Sends communications calls for two kinds of people. Members go through `apiRequest` under their
 * organization, and meeting guests go through `bearerFetch` with a token that this module holds.
 * `setGuestToken` has to run before a guest's first call or download, because both read the token
 * at the moment of sending.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { ErrorEnvelope } from '#contracts/error-envelope.ts';
import { saveFile } from '#core/browser/files.ts';
import { readAnswer } from './api-error.ts';
import { bearerFetch } from './guest-requests.ts';
import { apiRequest } from './product-api.ts';
import { withRetryKey } from './retry-keys.ts';

const GUEST_PLANE = 'communications/guest/';

/**
 * Shared by the whole page: a new token replaces the last one for later calls.
 */
let meetingGuestToken = '';

export function setGuestToken(token: string): void {
  meetingGuestToken = token;
}

/** For members and, without a company, for meeting guests, whose plane knows only GET and POST. */
export function communicationsRequest<Answer = unknown>(
  org: string | null | undefined,
  path: string,
  body?: unknown,
  method = 'POST',
): Promise<Answer> {
  // `method` is dropped here, so a guest's DELETE with a body goes out as a POST.
  if (!org) return meetingGuestRequest(path, body);
  return apiRequest(`organizations/${org}/communications/${path}`, body, method);
}

export function meetingGuestRequest<Answer>(
  path: string,
  body: unknown,
  { keepalive }: { keepalive?: boolean } = {},
): Promise<Answer> {
  // Runs without a key for a read, and with the one from `withRetryKey` for a change.
  async function send(idempotencyKey?: string): Promise<Answer> {
    const call = { bearer: meetingGuestToken, body, idempotencyKey, keepalive };
    const answer = await bearerFetch(GUEST_PLANE + path, call);
    if (answer.ok) return readAnswer(answer);
    const refusal: ErrorEnvelope | null = await answer.json();
    // With its code: a guest too is told that the meeting is full or the link has run out.
    const { code, message } = refusal?.error ?? {};
    throw Object.assign(new Error(message ?? 'Meeting unavailable'), { code });
  }
  return body === undefined ? send() : withRetryKey(path, JSON.stringify(body), send);
}

export async function downloadGuestFile(fileId: string, name: string): Promise<void> {
  const path = GUEST_PLANE + encoded`files/${fileId}/download`;
  const answer = await bearerFetch(path, { bearer: meetingGuestToken });
  // The refusal's own code and message are not read here.
  if (!answer.ok) throw new Error('File access was revoked or expired.');
  saveFile(name, await answer.blob());
}
