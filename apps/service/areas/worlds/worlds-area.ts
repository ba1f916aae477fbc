/*
 * Mounts a company's world routes in two groups, together with the template routes, and answers
 * three catalog requests itself with empty lists.
 */
import type { Area } from '#service/frame/area.ts';
import { forAnybody } from '#service/frame/route.ts';
import { addSampleOffices } from './first-offices.ts';
import { serveTemplates } from './template-routes.ts';
import { publishingRoutes, readingRoutes } from './world-routes.ts';

export const worldsArea: Area = {
  name: 'worlds',
  edition: 2,
  mount(host) {
    // Both groups share the path `/worlds`, on different hosts: the tests read a snapshot under
    // `live/` and publish it without that prefix.
    host.liveCompany.route('/worlds', readingRoutes());
    host.company.route('/worlds', publishingRoutes());
    serveTemplates(host.company);
    // All furniture comes with the application's own packs; nobody publishes more here.
    host.api.get('/product/content/catalogs/assets', forAnybody, (c) => c.json({ items: [] }));
    host.api.get('/product/content/catalogs/avatars', forAnybody, (c) =>
      c.json({ version: 0, items: [] }),
    );
    host.api.get('/product/content/character-presets', forAnybody, (c) => c.json({ items: [] }));
  },
  addSample: addSampleOffices,
};
