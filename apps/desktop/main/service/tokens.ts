import { z } from 'zod';
import type { IssuedTokens } from '#contracts/desktop/desktop-session.ts';

export const TOKEN_PATH = '/api/v1/product/desktop/token';

const MAX_LIFETIME_S = 86_400;
const SESSION_HEADER_FORM = /^[\w-]{1,1024}$/;

// The letters in front are the service's own; a refresh token has one more of them.
const AccessToken = z.string().regex(/^[a-z]{3}_[\w-]{43}$/);
export const RefreshToken = z.string().regex(/^[a-z]{4}_[\w-]{43}$/);

const Issued = z.object({
  accessToken: AccessToken,
  refreshToken: RefreshToken,
  expiresIn: z.number().positive().max(MAX_LIFETIME_S),
});

export function parseIssued(value: unknown): IssuedTokens | null {
  return Issued.safeParse(value).data ?? null;
}

export function parseSessionHeader(header: string | null): IssuedTokens | null {
  if (!header || !SESSION_HEADER_FORM.test(header)) return null;
  try {
    return parseIssued(JSON.parse(Buffer.from(header, 'base64url').toString()));
  } catch {
    return null; // It was no JSON.
  }
}
