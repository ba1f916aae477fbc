import type { Area } from '#service/frame/area.ts';
import { meRoutes } from './me-routes.ts';
import { sessionRoutes } from './session-routes.ts';

export const accountsArea: Area = {
  name: 'accounts',
  mount({ api }) {
    api.route('/', sessionRoutes());
    api.route('/product/me', meRoutes());
  },
};
