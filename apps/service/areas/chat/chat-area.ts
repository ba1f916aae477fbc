/*
 * Ties the chat to the service: it hands over the jobs, the sample data and the answers other
 * areas ask for, and on mounting adds the routes and the listeners for events.
 */
import type { Area } from '#service/frame/area.ts';
import { passEventsToOffices } from './chat-hearers.ts';
import { conversationNameFor } from './conversation-views.ts';
import { countManagedAlone, endSeatsOf, handOnGroupsOf } from './conversations.ts';
import { serveConversations } from './routes/conversation-routes.ts';
import { serveFiles } from './routes/file-routes.ts';
import { serveMembers } from './routes/member-routes.ts';
import { serveMessages } from './routes/message-routes.ts';
import { serveSeats } from './routes/seat-routes.ts';
import { droppingUnsent } from './rules/chat-files.ts';
import { reminding } from './rules/saved-messages.ts';
import { sendingLater } from './rules/send-later.ts';
import { addSampleChat } from './sample/sample-chat.ts';

export const chatArea: Area = {
  name: 'chat',
  jobs: [sendingLater, reminding, droppingUnsent],
  addSample: addSampleChat,
  names: { conversation: conversationNameFor },
  memberLeft: endSeatsOf,
  heldBy: (company, member) => ({ groups: countManagedAlone(company, member) }),
  mount(host) {
    serveConversations(host);
    serveSeats(host);
    serveMessages(host);
    serveFiles(host);
    serveMembers(host);
    passEventsToOffices(host);
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      // Goes through the clock, so groups are not handed on inside the call that reports the
      // change. A test has to advance the clock before it sees the new manager.
      host.clock.after(0, () => handOnGroupsOf({ ...host, organizationId }, accountId));
    });
  },
};
