import { z } from 'zod';
import {
  ACCESS_TOKEN_PREFIX,
  type IssuedTokens,
  REFRESH_TOKEN_PREFIX,
} from '#contracts/desktop/desktop-session.ts';

export const TOKEN_PATH = '/api/v1/product/desktop/token';

const MAX_LIFETIME_S = 86_400;
const SESSION_HEADER_FORM = /^[\w-]{1,1024}$/;

const tokenWith = (prefix: string) => z.string().regex(new RegExp(`^${prefix}[\\w-]{43}$`));

export const RefreshToken = tokenWith(REFRESH_TOKEN_PREFIX);

const Issued = z.object({
  accessToken: tokenWith(ACCESS_TOKEN_PREFIX),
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
