import type { Area } from '#service/frame/area.ts';
import { mountAgents } from './agents/agent-routes.ts';
import { mountLists } from './list-routes.ts';
import { addSampleConversations } from './sample/sample-conversations.ts';
import { addSampleSetup } from './sample/sample-setup.ts';

export const supportArea: Area = {
  name: 'support',
  edition: 2,
  mount({ company }) {
    mountLists(company);
    mountAgents(company);
  },
  addSample(company) {
    addSampleSetup(company);
    addSampleConversations(company);
  },
};
