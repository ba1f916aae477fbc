import type { Area } from '#service/frame/area.ts';
import { notificationRoutes } from './notification-routes.ts';
import { pushRoutes } from './push-routes.ts';

export const notificationsArea: Area = {
  name: 'notifications',
  mount({ api, company }) {
    company.route('/', notificationRoutes());
    api.route('/product/push', pushRoutes());
  },
};
