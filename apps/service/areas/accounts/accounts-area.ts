import type { Area } from '#service/frame/area.ts';
import { meRoutes } from './me-routes.ts';
import { resetRoutes } from './reset-routes.ts';
import { dressSamplePeople } from './sample-looks.ts';
import { sessionRoutes } from './session-routes.ts';

export const accountsArea: Area = {
  name: 'accounts',
  mount({ api }) {
    api.route('/', sessionRoutes());
    api.route('/product/auth/password', resetRoutes());
    api.route('/product/me', meRoutes());
  },
  addSample: dressSamplePeople,
};
