/*
 * Joins the parts of the support desk into one Area for the service to run. Mounting hooks the
 * desk up to events and serves its routes. The other members answer for one company at a time:
 * what a member holds, which opening hours have a time zone, what a sample contains. State stays
 * in the companies' collections, and none is kept here.
 */
import { keepNamesCurrent } from '#service/directory/current-names.ts';
import type { Area } from '#service/frame/area.ts';
import { conversationsOfCustomer } from './about-customer.ts';
import { serveAgents } from './agents/agent-routes.ts';
import { aiAnswering } from './agents/ai-answer-or-handover.ts';
import { serveAnalytics } from './analytics/analytics-routes.ts';
import { rememberOpenings } from './conversations.ts';
import { serveCustomerPage } from './customer/customer-routes.ts';
import { serveWebChat } from './customer/web-chat-routes.ts';
import {
  conversationsOf,
  messagesOf,
  THE_SYSTEM,
  ticketEventsOf,
  ticketsOf,
} from './desk-records.ts';
import { serveIdentities } from './identities/identity-routes.ts';
import { waking } from './inbox/assign-and-snooze.ts';
import { serveConversations } from './inbox/conversation-routes.ts';
import { delivering } from './inbox/delivery.ts';
import { supportHelp, ticketTitleFor } from './inbox/support-help.ts';
import { serveKnowledge } from './knowledge/knowledge-routes.ts';
import { leaveDesk } from './leaving-company.ts';
import { serveLists } from './list-routes.ts';
import { releaseTicketsOfMember, ticketsHeld } from './releasing-tickets.ts';
import { offeringAgain } from './routing/offering-again.ts';
import { reroute } from './routing/reroute.ts';
import { serveRouting } from './routing/routing-routes.ts';
import { addSampleProviders } from './sample/sample-channels.ts';
import { addSampleConversations } from './sample/sample-conversations.ts';
import { addSampleHandling } from './sample/sample-handling.ts';
import { addSampleRules } from './sample/sample-rules.ts';
import { addSampleSetup } from './sample/sample-setup.ts';
import { addSampleTickets } from './sample/sample-tickets.ts';
import { addSampleVisitors, strolling } from './sample/sample-visitors.ts';
import { housekeeping, planHousekeeping } from './settings/auto-close-and-retention.ts';
import { serveChannels } from './settings/channels/channel-routes.ts';
import { serveReadiness } from './settings/readiness/readiness-routes.ts';
import { serveSetup } from './settings/setup-routes.ts';
import { serveWidgets } from './settings/widgets/widget-routes.ts';
import { businessHoursOf, IN_USE } from './setup-records.ts';
import { rewindClocks, slaAlarm } from './sla/due-and-breached.ts';
import { serveTickets } from './ticket-desk/ticket-routes.ts';
import { serveWebsiteVisitors } from './visitors/visitor-routes.ts';
import { supportRelyingOn } from './what-support-relies-on.ts';

/**
 * slaAlarm belongs among the jobs because withSla schedules it for a ticket's next mark. Nothing
 * else moves a ticket to at risk or breached when nobody touches it.
 */
export const supportArea: Area = {
  name: 'support',
  aboutCustomer: conversationsOfCustomer,
  reliesOn: supportRelyingOn,
  edition: 9,
  readsFrom: 7,
  upgrade: rememberOpenings,
  jobs: [housekeeping, delivering, waking, aiAnswering, offeringAgain, slaAlarm, strolling],
  assistant: supportHelp,
  // Archived hours are left out, so a change of zone does not reach them.
  hoursWithZones: (company) =>
    businessHoursOf(company)
      .where(IN_USE)
      .map((hours) => ({
        ...{ kind: 'support', name: hours.name, timezone: hours.timezone },
        // Works on the hours as they were when the list was made, so the list should be fetched
        // shortly before moving.
        moveTo(timezone) {
          // Moving counts as an edit: hours at version 3 are stored as version 4.
          businessHoursOf(company).save({ ...hours, timezone, version: hours.version + 1 });
          // Only after the save, since the clocks of open tickets read the stored hours again. The
          // other way round, due times would still follow the old zone.
          rewindClocks(company, hours.id);
        },
      })),
  names: { ticket: ticketTitleFor },
  mount(host) {
    const { company, local, secondSite } = host;
    // Who has another role now may no longer open the desk either.
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      // The event names only the organization, so host and organizationId together make the
      // context of that company. The work is handed to the clock instead of being done within the
      // event.
      host.clock.after(0, () => releaseTicketsOfMember({ ...host, organizationId }, accountId));
    });
    host.events.on('supportWaits', ({ organizationId }) => {
      // Rerouting has no person behind it, so the system stands as its author.
      host.clock.after(0, () => reroute({ ...host, organizationId, author: THE_SYSTEM }));
    });
    keepNamesCurrent(host, ticketsOf, ticketEventsOf, conversationsOf, messagesOf);
    // The customer page, the web chat and the desk's own routes are served on different parts of
    // the host. Widgets get the whole host.
    serveCustomerPage(local);
    serveWebChat(secondSite);
    serveSetup(company);
    serveChannels(company);
    serveWidgets(host);
    serveRouting(company);
    serveKnowledge(company);
    serveReadiness(company);
    serveLists(company);
    serveAgents(company);
    serveConversations(company);
    serveIdentities(company);
    serveTickets(company);
    serveWebsiteVisitors(company);
    serveAnalytics(company);
  },
  memberLeft: leaveDesk,
  // Counts the tickets whose userId is this account. Somebody who holds none gives 0, not a
  // missing entry.
  heldBy: (company, { accountId }) => ({
    tickets: ticketsHeld(company, ({ userId }) => userId === accountId).length,
  }),
  setUpCompany: planHousekeeping,
  // Keep the order: a ticket carries the ids of its queue, policy and conversation, and the steps
  // for setup and conversations run before the one for tickets.
  addSample(company) {
    addSampleSetup(company);
    addSampleProviders(company);
    addSampleConversations(company);
    addSampleHandling(company);
    addSampleRules(company);
    addSampleTickets(company);
    addSampleVisitors(company);
  },
};
