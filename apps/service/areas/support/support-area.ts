import type { Area } from '#service/frame/area.ts';
import { mountAgents } from './agents/agent-routes.ts';
import { mountChannels } from './channels/channel-routes.ts';
import { mountCustomerPage } from './customer/customer-routes.ts';
import { mountLists } from './list-routes.ts';
import { addSampleProviders } from './sample/sample-channels.ts';
import { addSampleConversations } from './sample/sample-conversations.ts';
import { addSampleSetup } from './sample/sample-setup.ts';
import { housekeeping, planHousekeeping } from './setup/housekeeping.ts';
import { mountSetup } from './setup/setup-routes.ts';

export const supportArea: Area = {
  name: 'support',
  edition: 3,
  jobs: [housekeeping],
  mount({ company, local }) {
    mountCustomerPage(local);
    mountSetup(company);
    mountChannels(company);
    mountLists(company);
    mountAgents(company);
  },
  setUpCompany: planHousekeeping,
  addSample(company) {
    addSampleSetup(company);
    addSampleProviders(company);
    addSampleConversations(company);
  },
};
