import { unescape as unescapeLeniently } from 'node:querystring';
import { Hono } from 'hono';
import type { DesktopDevice } from '#contracts/desktop/desktop-session.ts';
import { timestamp } from '#service/frame/clock.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { type PublicEnv, signedIn } from '#service/frame/route.ts';
import { endSession, findOpenSession, sessionsIn } from '#service/frame/sessions.ts';

/** The caller's own sign-ins with the desktop application. */
export function deviceRoutes() {
  const routes = new Hono<PublicEnv>();

  routes.get('/', signedIn, (c) => {
    const items = sessionsIn(c.var)
      .where({ accountId: c.var.account.id, client: 'desktop' })
      .filter(({ id }) => findOpenSession(c.var, id))
      .map(({ id, device, createdAt }): DesktopDevice => {
        const current = id === c.var.session.id;
        const lastActiveAt = current ? timestamp(c.var.clock) : (device?.seenAt ?? createdAt);
        return {
          id,
          label: readable(device?.label),
          version: device?.version ?? null,
          lastActiveAt,
          current,
        };
      })
      .sort((one, other) => other.lastActiveAt.localeCompare(one.lastActiveAt));
    return c.json({ items });
  });

  // One that is gone already counts as signed out: the first answer may have been lost.
  routes.delete('/:id', signedIn, (c) => {
    const session = sessionsIn(c.var).find(c.req.param('id'));
    if (session && (session.accountId !== c.var.account.id || session.client !== 'desktop')) {
      throw forbidden();
    }
    if (session) endSession(c.var, session);
    return c.json({ ok: true });
  });

  return routes;
}

/** Letters that no header can carry arrive percent-encoded. */
function readable(label: string | null | undefined): string | null {
  return label ? unescapeLeniently(label) : null;
}
