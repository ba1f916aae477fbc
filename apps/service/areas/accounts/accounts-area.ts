/*
 * Joins the account routes and their sample data into one area for the service to mount.
 */
import type { Area } from '#service/frame/area.ts';
import { serveEmailChange } from './email-change-routes.ts';
import { serveMe } from './me-routes.ts';
import { serveReset } from './reset-routes.ts';
import { dressSamplePeople } from './sample-looks.ts';
import { serveSecurity } from './security-routes.ts';
import { serveSession } from './session-routes.ts';

export const accountsArea: Area = {
  name: 'accounts',
  mount({ api }) {
    serveSession(api);
    serveReset(api);
    // The address-change routes name their paths without the product prefix, so they get it here;
    // serveMe writes it into its own paths.
    serveSecurity(api.basePath('/product'));
    serveEmailChange(api.basePath('/product'));
    serveMe(api);
  },
  addSample: dressSamplePeople,
};
