/*
 * Puts the integrations area together: it guards the three groups of paths with the module check,
 * then has each part add its routes.
 */
import type { Area } from '#service/frame/area.ts';
import { requiresModule } from '#service/frame/route.ts';
import { serveConnections } from './connection-routes.ts';
import { serveDrives } from './drives/drive-routes.ts';
import { serveGithub } from './github/github-routes.ts';
import { addSampleIntegrations } from './sample-integrations.ts';

export const integrationsArea: Area = {
  name: 'integrations',
  mount(host) {
    // A part with a new path prefix needs an entry here to get the module check.
    for (const part of ['connections', 'external-files', 'github']) {
      host.company.use(`/integrations/${part}/*`, requiresModule('module.integrations'));
    }
    serveConnections(host);
    serveDrives(host);
    serveGithub(host);
  },
  addSample: addSampleIntegrations,
};
