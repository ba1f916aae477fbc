/*
 * Answers the addresses that a mail carries: its tracking picture, its followed links and, through
 * serveLeaving, the ways out. The token in the path leads findMail to the mail, and what the
 * reader did is recorded before the answer goes out.
 */
import type { AreaHost } from '#service/frame/area.ts';
import { notFound } from '#service/frame/refusals.ts';
import { forAnybody } from '#service/frame/route.ts';
import { recordMailEvent } from './mail-events.ts';
import { findMail } from './tracking.ts';
import { serveLeaving } from './unsubscribe-routes.ts';

const PICTURE = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64');

/** What readers do with a mail: they open it, follow its links, and leave. */
export function serveDelivery({ local }: AreaHost): void {
  local.get('/mail/opened/:token', forAnybody, (c) => {
    const own = findMail(c.var, c.req.param('token'));
    if (own?.mail.tracking.opens) recordMailEvent(own.company, own.mail.id, { type: 'opened' });
    return c.body(PICTURE, 200, { 'Content-Type': 'image/gif' });
  });

  local.get('/mail/link/:token', forAnybody, (c) => {
    const own = findMail(c.var, c.req.param('token'));
    // `to` is a place in the links stored with the mail, so a redirect leads only to one of those.
    // Without `to` the place is NaN, which finds nothing and ends in notFound.
    const link = own?.mail.links[Number(c.req.query('to'))];
    if (!own || !link) throw notFound();
    recordMailEvent(own.company, own.mail.id, { type: 'clicked', detail: link });
    return c.redirect(link);
  });

  serveLeaving(local);
}
