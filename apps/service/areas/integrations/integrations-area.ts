import type { Area } from '#service/frame/area.ts';
import { requiresModule } from '#service/frame/route.ts';
import { mountConnections } from './connection-routes.ts';
import { mountDrives } from './drives/drive-routes.ts';
import { mountGithub } from './github/github-routes.ts';
import { addSampleIntegrations } from './sample-integrations.ts';

export const integrationsArea: Area = {
  name: 'integrations',
  mount(host) {
    for (const part of ['connections', 'external-files', 'github']) {
      host.company.use(`/integrations/${part}/*`, requiresModule('module.integrations'));
    }
    mountConnections(host);
    mountDrives(host);
    mountGithub(host);
  },
  addSample: addSampleIntegrations,
};
