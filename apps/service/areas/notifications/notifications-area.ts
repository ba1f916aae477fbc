/*
 * Puts the notifications area together: the digest job, the routes for preferences, routing, the
 * list and push, and a listener that withdraws news when a member changes.
 */
import type { Area } from '#service/frame/area.ts';
import { dailyDigest } from './digest.ts';
import { serveNotifications } from './notification-routes.ts';
import { withdrawNewsOfAbsence } from './notifications.ts';
import { servePreferences } from './preference-routes.ts';
import { pushRoutes } from './push-routes.ts';
import { serveRouting } from './routing-routes.ts';

export const notificationsArea: Area = {
  name: 'notifications',
  jobs: [dailyDigest],
  mount(host) {
    const { api, company } = host;
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      // Put off by a zero delay, so it is a step of its own and not part of handling the event.
      host.clock.after(0, () => withdrawNewsOfAbsence({ ...host, organizationId }, accountId));
    });
    servePreferences(company);
    serveRouting(company);
    serveNotifications(company);
    api.route('/product/push', pushRoutes());
  },
};
