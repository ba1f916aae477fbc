import { Hono } from 'hono';
import { z } from 'zod';
import { accountsIn } from '#service/directory/accounts.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forbidden, Refusal } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { sessionsIn } from '#service/frame/sessions.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { LocalPath } from '#service/web/local-path.ts';

interface HandOff {
  sessionId: string;
  path: string;
}

const StartBody = z.object({ path: LocalPath });
const CodeBody = z.object({ code: z.string() });

const codes = defineTokens<HandOff>('hand-off', { lifetimeMs: 2 * MINUTE_MS });

/** Opens a route of the desktop application in the ordinary browser, already signed in. */
export function handOffRoutes() {
  const routes = new Hono<PublicEnv>();

  routes.post('/', signedIn, async (c) => {
    if (c.var.session.client !== 'desktop') throw forbidden();
    const { path } = StartBody.parse(await c.req.json());
    const code = codes.issue(c.var, { sessionId: c.var.session.id, path });
    return c.json({ url: `${c.var.origin}/desktop/continue#code=${code}` });
  });

  routes.post('/preview', forAnybody, async (c) => {
    const { code } = CodeBody.parse(await c.req.json());
    const { name, email } = stillValid(c.var, codes.peek(c.var, code)).account;
    return c.json({ name, email });
  });

  routes.post('/redeem', forAnybody, async (c) => {
    const { code } = CodeBody.parse(await c.req.json());
    const { account, path } = stillValid(c.var, codes.take(c.var, code));
    signInAs(c, account.id);
    return c.json({ path });
  });

  return routes;
}

/** A code does not outlive the session that asked for it. */
function stillValid(context: ServiceContext, handOff: HandOff | undefined) {
  const session = handOff && sessionsIn(context).find(handOff.sessionId);
  if (!session) throw new Refusal(400, 'HANDOFF_EXPIRED', 'This link is used or too old.');
  return { account: accountsIn(context).get(session.accountId), path: handOff.path };
}
