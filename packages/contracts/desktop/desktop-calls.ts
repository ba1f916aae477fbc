/*
 * Describes the calls for the desktop application's tokens, its devices and the handoff to a
 * browser, each with the body it takes and the type it answers.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type { DesktopDevice, IssuedTokens } from './desktop-session.ts';
import type { DesktopCompatibility } from './desktop-updates.ts';

const OneCode = z.object({ code: z.string() });

/**
 * The `grant_type` alone picks the shape: a refresh needs just its token, while a code must come
 * with its verifier.
 */
const TokenRequest = z.discriminatedUnion('grant_type', [
  z.object({ grant_type: z.literal('refresh_token'), refresh_token: z.string() }),
  z.object({
    grant_type: z.literal('authorization_code'),
    code: z.string(),
    code_verifier: z.string(),
  }),
]);

/** Of the desktop application, and of the browser that it opens. Their paths are whole. */
export const DESKTOP_CALLS = {
  'POST product/desktop/token': takes(TokenRequest).gives<
    IssuedTokens & {
      /** Of a new sign-in: where it was to lead. */
      next?: string | undefined;
    }
  >(),
  'GET product/desktop/compatibility': gives<DesktopCompatibility>(),

  'GET product/desktop/devices': gives<{ items: DesktopDevice[] }>(),
  'DELETE product/desktop/devices/:id': gives<Unread>(),

  'POST product/desktop/web-handoff': takes(z.object({ path: z.string() })).gives<{
    url: string;
  }>(),
  'POST product/desktop/web-handoff/preview': takes(OneCode).gives<{
    name: string;
    email: string;
  }>(),
  'POST product/desktop/web-handoff/redeem': takes(OneCode).gives<{ path?: string }>(),
};

/**
 * Taken from the table itself, so a call added there is part of the type at once.
 */
export type DesktopCalls = typeof DESKTOP_CALLS;
