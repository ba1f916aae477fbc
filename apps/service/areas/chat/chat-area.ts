import type { Area } from '#service/frame/area.ts';
import { passEventsToOffices } from './chat-events.ts';
import { addConversationRoutes } from './routes/conversation-routes.ts';
import { addFileRoutes } from './routes/file-routes.ts';
import { addMemberRoutes } from './routes/member-routes.ts';
import { addMessageRoutes } from './routes/message-routes.ts';
import { addSeatRoutes } from './routes/seat-routes.ts';
import { droppingUnsent } from './rules/chat-files.ts';
import { reminding, sendingLater } from './rules/later.ts';
import { addSampleChat } from './sample/sample-chat.ts';

export const chatArea: Area = {
  name: 'chat',
  jobs: [sendingLater, reminding, droppingUnsent],
  addSample: addSampleChat,
  mount(host) {
    addConversationRoutes(host);
    addSeatRoutes(host);
    addMessageRoutes(host);
    addFileRoutes(host);
    addMemberRoutes(host);
    passEventsToOffices(host);
  },
};
