/*
 * Puts the guests area together for the service: routes for visitors and for members, the
 * `runningOut` job and the sample links.
 */
import type { Area } from '#service/frame/area.ts';
import { setAllowsGuests } from './guest-links.ts';
import { serveHosts } from './routes/host-routes.ts';
import { serveInvitations } from './routes/invitation-routes.ts';
import { serveVisitChats } from './routes/visit-chat-routes.ts';
import { serveVisits } from './routes/visit-routes.ts';
import { addSampleLinks } from './sample-links.ts';
import { runningOut } from './visits.ts';

export const guestsArea: Area = {
  name: 'guests',

  jobs: [runningOut],

  mount(host) {
    serveVisits(host);
    serveVisitChats(host);
    serveHosts(host);
    serveInvitations(host);
  },

  addSample(company) {
    // Sample links are of use only while the company receives guests; otherwise `stillUsable`
    // refuses them.
    setAllowsGuests(company, true);
    addSampleLinks(company);
  },
};
