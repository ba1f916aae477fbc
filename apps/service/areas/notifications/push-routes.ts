/*
 * Lets a signed-in account register and drop push endpoints, and fetch the news waiting to be
 * pushed. Endpoints belong to the account, while the news is gathered company by company and
 * merged into one short list. Fetching marks nothing as read, so the same items come again until
 * they are read or drop out for another reason.
 */
import { Hono } from 'hono';
import { z } from 'zod';
import { isUrgentNews } from '#rules/notifications/notification-kinds.ts';
import { isQuietFor } from '#service/areas/chat/quiet-now.ts';
import { membershipsOf } from '#service/directory/members.ts';
import type { AccountContext } from '#service/frame/context.ts';
import { type AccountEnv, signedIn } from '#service/frame/route.ts';
import { newestFirst } from '#service/records/listing.ts';
import { channelsFor } from './chosen-channels.ts';
import { isUnread, newsOpenTo } from './notifications.ts';
import { subscriptionsIn } from './push-channel.ts';

const MAX_PENDING = 5;

const EndpointBody = z.object({ endpoint: z.url() });
const SubscriptionBody = EndpointBody.extend({
  keys: z.object({ p256dh: z.string(), auth: z.string() }),
});

export function pushRoutes() {
  const routes = new Hono<AccountEnv>().use(signedIn);

  routes.get('/pending', (c) => c.json({ items: pendingPushes(c.var) }));

  routes.post('/subscriptions', async (c) => {
    // The keys must be present for the body to pass, but only the endpoint is kept.
    const { endpoint } = SubscriptionBody.parse(await c.req.json());
    subscriptionsIn(c.var).save({ id: endpoint, accountId: c.var.account.id });
    return c.json({ subscribed: true });
  });

  routes.post('/subscriptions/remove', async (c) => {
    const { endpoint } = EndpointBody.parse(await c.req.json());
    const subscriptions = subscriptionsIn(c.var);
    // An endpoint that is unknown or held by another account is left alone. The answer is the same
    // either way, so a removal can be repeated.
    if (subscriptions.find(endpoint)?.accountId === c.var.account.id)
      subscriptions.remove(endpoint);
    return c.json({ subscribed: false });
  });

  return routes;
}

/** The newest unread notifications of all the caller's companies that they want pushed. */
function pendingPushes(caller: AccountContext) {
  const { id } = caller.account;
  const pending = membershipsOf(caller, id).flatMap(({ company }) => {
    // The account alone names no company. With the id added, the calls below read this
    // membership's records and choices.
    const scope = { ...caller, organizationId: company.id };
    const isQuiet = isQuietFor(scope, id);
    return newsOpenTo(scope, id)
      .filter(isUnread)
      .filter(({ kind }) => channelsFor(scope, id, kind).push)
      .filter(({ kind }) => !isQuiet || isUrgentNews(kind))
      .map(({ title, link, created_at: createdAt }) => {
        // Links are stored relative to the company's home, so news without one opens the home
        // itself.
        const path = `/app/${company.slug}/${link ?? ''}`;
        return { company: company.name, title, path, createdAt };
      });
  });
  // The cut follows the merge: of four items from one company and three from another, the newest
  // five of all seven remain.
  return newestFirst(pending, (push) => push.createdAt).slice(0, MAX_PENDING);
}
