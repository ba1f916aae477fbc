/*
 * Ties the members routes, the office assistant's help and the sample data into one area of the
 * service. Mounting registers joining on the general api, invitations and members on the company's
 * routes, and a directory page behind its own permission. It also listens for changed members, so
 * that the person concerned gets news.
 */
import { tellNews } from '#service/areas/notifications/notifications.ts';
import { endOfCompanyDay } from '#service/directory/company-day.ts';
import type { Area } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { serveInvitations } from './invitation-routes.ts';
import { INVITATION_LASTS_DAYS, invitationsOf, mailLink } from './invitations.ts';
import { serveJoining } from './join-routes.ts';
import { directoryPage } from './live-directory.ts';
import { serveMembers } from './member-routes.ts';
import { presenceHelp } from './presence-help.ts';
import { addPastInvitations } from './sample-invitations.ts';

const SAMPLE_INVITATION = {
  id: sampleId('invitation karim'),
  memberId: sampleId('member karim'),
  email: 'karim.mansour@sample.example',
  name: 'Karim Mansour',
  role: 'employee',
  inviterName: samplePerson('owner').name,
  outcome: null,
  tokenDigests: [],
};

export const membersArea: Area = {
  name: 'members',
  edition: 2,

  mount(host) {
    const { api, company, liveCompany } = host;
    serveJoining(api);
    serveInvitations(company);
    serveMembers(company);
    liveCompany.get('/directory', requires('world.directory.read'), (c) =>
      c.json(directoryPage(c.var, c.req.query())),
    );
    // The event names its organization, and the spread lays it over the host, so the news is told
    // there and only to the account that changed.
    host.events.on('memberChanged', ({ organizationId, accountId }) =>
      tellNews({ ...host, organizationId }, [accountId]),
    );
  },

  assistant: presenceHelp,
  addSample: addPastInvitations,

  // The outbox is empty after a restart, and a link cannot be read back from its digest.
  atSampleStart(company) {
    // A stored invitation wins over the constant, so one that already has an outcome is not mailed
    // again.
    const invitation = invitationsOf(company).find(SAMPLE_INVITATION.id) ?? SAMPLE_INVITATION;
    if (invitation.outcome) return;
    // Counted from today at each start, whatever expiry the stored invitation had.
    const expiresAt = endOfCompanyDay(company, INVITATION_LASTS_DAYS);
    mailLink(company, { ...invitation, expiresAt });
  },
};
