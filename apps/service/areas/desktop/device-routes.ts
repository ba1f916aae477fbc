/*
 * Lists the caller's open desktop sessions and ends one of them on request. Both calls read the
 * same session store and accept only sessions of the caller's account whose client is 'desktop',
 * so a browser session is neither listed nor ended here. The list is worked out afresh on each
 * call, with the latest activity first.
 */
import { unescape as unescapeLeniently } from 'node:querystring';
import { DESKTOP_CALLS } from '#contracts/desktop/desktop-calls.ts';
import type { DesktopDevice } from '#contracts/desktop/desktop-session.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { signedIn } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { endSession, findOpenSession, sessionsIn } from '#service/frame/sessions.ts';

/** The caller's own sign-ins with the desktop application. */
export function serveDevices(api: AreaHost['api']): void {
  const serve = serving(api, DESKTOP_CALLS);

  serve('GET product/desktop/devices', signedIn, (c) => {
    const items = sessionsIn(c.var)
      .where({ accountId: c.var.account.id, client: 'desktop' })
      .filter(({ id }) => findOpenSession(c.var, id))
      .map(({ id, device, createdAt }): DesktopDevice => {
        const current = id === c.var.session.id;
        // The session making this call is active now, whatever its record says. Another one
        // without a seenAt counts from its creation.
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
    return { items };
  });

  // One that is gone already counts as signed out: the first answer may have been lost.
  serve('DELETE product/desktop/devices/:id', signedIn, (c, { id }) => {
    // Found by id alone, so that somebody else's session is refused while an unknown id still
    // answers ok.
    const session = sessionsIn(c.var).find(id);
    if (session && (session.accountId !== c.var.account.id || session.client !== 'desktop')) {
      throw forbidden();
    }
    if (session) endSession(c.var, session);
    return { ok: true as const };
  });
}

/** Letters that no header can carry arrive percent-encoded. */
function readable(label: string | null | undefined): string | null {
  // The lenient decoder does not throw on a malformed escape: 'Caf%C3%A9' becomes 'Café' and
  // '100%' stays as it is. An empty label becomes null.
  return label ? unescapeLeniently(label) : null;
}
