/*
 * Lets visitors who are inside chat with members of the company. Every handler first turns the
 * token into an admitted visitor, and `chatterOf` makes of them somebody whom the company's
 * ordinary chat functions accept. From there `placeIn` finds the conversation from that chatter's
 * side. The contacts matter only for beginning a chat, not for going on with one.
 */
import { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import { VISIT_CALLS } from '#contracts/visitors/visit-calls.ts';
import { mayChat } from '#service/areas/chat/chat-people.ts';
import { conversationFor, conversationsFor } from '#service/areas/chat/conversation-views.ts';
import { directConversation, placeIn } from '#service/areas/chat/conversations.ts';
import { messageFor, messagePage } from '#service/areas/chat/message-views.ts';
import { markRead, postMessage } from '#service/areas/chat/messages.ts';
import {
  admittedVisitorOf,
  notPartOfVisit,
  type Visitor,
} from '#service/areas/guests/guest-tokens.ts';
import { contactsOf } from '#service/areas/guests/guest-views.ts';
import { chatterOf } from '#service/areas/guests/visit-chatter.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { forAnybody } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

const CONVERSATIONS = 'communications/visit/conversations';
/**
 * The call takes no position to read on from, so this is also the most that a visitor gets to see
 * of a conversation.
 */
const NEWEST_MESSAGES = 200;

/** A guest begins a chat only with whom the link names, and answers whoever wrote to them. */
export function serveVisitChats({ api }: AreaHost): void {
  // These routes hang on `api` and are open to anybody, since a visitor is no member. The check in
  // each handler is what keeps others out, so a new route needs it too.
  const serve = serving(api, VISIT_CALLS);

  serve('GET communications/visit/contacts', forAnybody, (c) => partnersOf(admittedVisitorOf(c)));

  serve(`GET ${CONVERSATIONS}`, forAnybody, (c) =>
    conversationsFor(chatterOf(admittedVisitorOf(c))),
  );

  serve(`POST ${CONVERSATIONS}/direct`, forAnybody, (c, { input: { userId } }) => {
    const visitor = admittedVisitorOf(c);
    const chatter = chatterOf(visitor);
    // Looks for an existing conversation before the contacts are checked. That way a guest can
    // answer a member whom the link does not name, and a second request does not begin a second
    // chat.
    const begun = conversationsFor(chatter).find(({ participants }) =>
      participants.some((one) => one.userId === userId),
    );
    if (begun) return begun;
    if (!partnersOf(visitor).some((one) => one.userId === userId)) throw notPartOfVisit();
    const self = { personId: chatter.account.id, visitorName: chatter.account.name };
    return conversationFor(chatter, directConversation(chatter, { personId: userId }, self));
  });

  serve(`GET ${CONVERSATIONS}/:id/messages`, forAnybody, (c, { id }) => {
    const chatter = chatterOf(admittedVisitorOf(c));
    return messagePage(chatter, placeIn(chatter, id), { limit: NEWEST_MESSAGES });
  });

  serve(`POST ${CONVERSATIONS}/:id/messages`, forAnybody, (c, { id, input }) => {
    const chatter = chatterOf(admittedVisitorOf(c));
    // The text goes through the chat's own form before it is posted, and input that does not fit
    // throws here.
    const message = postMessage(chatter, placeIn(chatter, id), ChatMessageInput.parse(input));
    return messageFor(chatter, message);
  });

  serve(`POST ${CONVERSATIONS}/:id/read`, forAnybody, (c, { id }) => {
    const chatter = chatterOf(admittedVisitorOf(c));
    markRead(chatter, placeIn(chatter, id));
    return { ok: true as const };
  });
}

/**
 * `policy.chat.host` decides whether the host is added. If it is false, the host is still listed
 * when `chat.members` names them. Whoever `mayChat` rules out is dropped, so a named member can be
 * missing here.
 */
function partnersOf(visitor: Visitor) {
  return contactsOf(visitor, visitor.visit.policy.chat.host).filter(({ userId }) =>
    mayChat(visitor.company, userId),
  );
}
