import type { Area } from '#service/frame/area.ts';
import { serveEmailChange } from './email-routes.ts';
import { meRoutes } from './me-routes.ts';
import { resetRoutes } from './reset-routes.ts';
import { dressSamplePeople } from './sample-looks.ts';
import { serveSecurity } from './security-routes.ts';
import { serveSession } from './session-routes.ts';

export const accountsArea: Area = {
  name: 'accounts',
  mount({ api }) {
    serveSession(api);
    api.route('/product/auth/password', resetRoutes());
    serveSecurity(api.basePath('/product'));
    serveEmailChange(api.basePath('/product'));
    api.route('/product/me', meRoutes());
  },
  addSample: dressSamplePeople,
};
