import type { Area } from '#service/frame/area.ts';
import { conversationsOfCustomer } from './about-customer.ts';
import { mountAgents } from './agents/agent-routes.ts';
import { aiAnswering } from './agents/ai-answers.ts';
import { mountAnalytics } from './analytics/analytics-routes.ts';
import { mountChannels } from './channels/channel-routes.ts';
import { mountConversations } from './conversation/conversation-routes.ts';
import { delivering } from './conversation/delivery.ts';
import { waking } from './conversation/handling.ts';
import { supportHelp } from './conversation/support-help.ts';
import { mountCustomerPage } from './customer/customer-routes.ts';
import { mountWebChat } from './customer/web-chat-routes.ts';
import { mountIdentities } from './identities/identity-routes.ts';
import { mountKnowledge } from './knowledge/knowledge-routes.ts';
import { mountLists } from './list-routes.ts';
import { mountReadiness } from './readiness/readiness-routes.ts';
import { releaseTicketsOfMember } from './releasing.ts';
import { mountRouting } from './routing/routing-routes.ts';
import { addSampleProviders } from './sample/sample-channels.ts';
import { addSampleConversations } from './sample/sample-conversations.ts';
import { addSampleHandling } from './sample/sample-handling.ts';
import { addSampleRules } from './sample/sample-rules.ts';
import { addSampleSetup } from './sample/sample-setup.ts';
import { addSampleTickets } from './sample/sample-tickets.ts';
import { addSampleVisitors, strolling } from './sample/sample-visitors.ts';
import { housekeeping, planHousekeeping } from './setup/housekeeping.ts';
import { mountSetup } from './setup/setup-routes.ts';
import { slaAlarm } from './sla/sla-clock.ts';
import { mountTickets } from './ticket-desk/ticket-routes.ts';
import { mountWebsiteVisitors } from './visitors/visitor-routes.ts';
import { mountWidgets } from './widgets/widget-routes.ts';

export const supportArea: Area = {
  name: 'support',
  aboutCustomer: conversationsOfCustomer,
  edition: 7,
  jobs: [housekeeping, delivering, waking, aiAnswering, slaAlarm, strolling],
  assistant: supportHelp,
  mount(host) {
    const { company, local, secondSite } = host;
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      host.clock.after(0, () => releaseTicketsOfMember({ ...host, organizationId }, accountId));
    });
    mountCustomerPage(local);
    mountWebChat(secondSite);
    mountSetup(company);
    mountChannels(company);
    mountWidgets(host);
    mountRouting(company);
    mountKnowledge(company);
    mountReadiness(company);
    mountLists(company);
    mountAgents(company);
    mountConversations(company);
    mountIdentities(company);
    mountTickets(company);
    mountWebsiteVisitors(company);
    mountAnalytics(company);
  },
  setUpCompany: planHousekeeping,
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
