/*
 * Joins the sign-up, address and domain routes to the service. The company's own routes go on
 * `company`; sign-up and the two lookups go on `api`, and the lookups are open to anybody.
 */
import type { Area } from '#service/frame/area.ts';
import { forAnybody } from '#service/frame/route.ts';
import { resolvePath, serveAddress } from './address-routes.ts';
import { domainRoutes } from './domain-routes.ts';
import { addSampleDomain, resolveHost } from './domains.ts';
import { serveSignUp } from './sign-up-routes.ts';

export const companiesArea: Area = {
  name: 'companies',
  mount({ api, company }) {
    serveSignUp(api);
    serveAddress(company);
    company.route('/domains', domainRoutes());

    // A missing `path` is treated as empty and ends in a 404.
    api.get('/product/resolve', forAnybody, (c) =>
      c.json(resolvePath(c.var, c.req.query('path') ?? '')),
    );
    api.get('/product/resolve-host', forAnybody, (c) =>
      c.json(resolveHost(c.var, c.req.query('host') ?? '')),
    );
  },
  addSample: addSampleDomain,
};
