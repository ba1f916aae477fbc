/*
 * Puts the admin routes into the service: company, roles and offices need only the company host,
 * while branding takes the whole host because guests read it too.
 */
import type { Area } from '#service/frame/area.ts';
import { serveBranding } from './branding-routes.ts';
import { serveCompany } from './company-routes.ts';
import { serveOffices } from './office-routes.ts';
import { serveRoles } from './role-routes.ts';
import { addSampleConsole } from './sample-console.ts';

export const adminArea: Area = {
  name: 'admin',
  edition: 2,
  mount(host) {
    serveCompany(host.company);
    serveRoles(host.company);
    serveOffices(host.company);
    serveBranding(host);
  },
  addSample: addSampleConsole,
};
