import type { Area } from '#service/frame/area.ts';
import { instantRoutes } from './instant-routes.ts';

/** Trying Velkari without an account, and keeping what was tried. */
export const instantArea: Area = {
  name: 'instant',
  mount({ api }) {
    api.route('/product/instant', instantRoutes());
  },
};
