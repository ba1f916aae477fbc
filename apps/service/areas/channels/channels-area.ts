/*
 * Ties the channels area together: its hub and destination routes, the job that delivers posts,
 * and its sample data.
 */
import type { Area } from '#service/frame/area.ts';
import { serveDestinations } from './destination-routes.ts';
import { serveHub } from './hub-routes.ts';
import { delivering } from './posting.ts';
import { addSampleChannels } from './sample-channels.ts';

export const channelsArea: Area = {
  name: 'channels',
  jobs: [delivering],
  mount({ company }) {
    serveHub(company);
    serveDestinations(company);
  },
  addSample: addSampleChannels,
};
