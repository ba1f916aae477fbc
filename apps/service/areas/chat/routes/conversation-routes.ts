/*
 * Serves the calls that list, open, change, join, leave and export conversations. A handler
 * typically finds the caller's place first, which is also the check that they take part, then lets
 * the conversation functions do the work and answers with the view made for this caller. Input
 * that names people is turned into members, or into a visitor present in the office, before
 * anything is started. Archiving and exporting also leave an audit entry, which holds a title only
 * if the conversation is public.
 */
import { type ChannelSummary, GENERAL_CHANNEL_KEY } from '#contracts/communications/chat.ts';
import { CHAT_CALLS, type DirectPartner } from '#contracts/communications/chat-calls.ts';
import { tellChanged } from '#service/areas/chat/chat-events.ts';
import { chosenMembers, Roster } from '#service/areas/chat/chat-people.ts';
import {
  conversationsOf,
  messagesOf,
  OLDEST_FIRST,
  pairId,
  type StoredConversation,
  seatsOf,
} from '#service/areas/chat/chat-records.ts';
import {
  aboutVersion,
  conversationFor,
  conversationsFor,
} from '#service/areas/chat/conversation-views.ts';
import {
  addPeople,
  directConversation,
  generalChannel,
  leaveConversation,
  managedPlace,
  type Person,
  placeIn,
  startConversation,
} from '#service/areas/chat/conversations.ts';
import { messagesFor } from '#service/areas/chat/message-views.ts';
import { removeExpiredMessages } from '#service/areas/chat/rules/deleting-messages.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, notFound } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { logAudit } from '#service/records/audit.ts';
import { DONE, exportsChats, reads, writes } from './guards.ts';

/**
 * Channels that were archived have a closing time, so they drop out of the list.
 */
const PUBLIC_CHANNEL = { visibility: 'public', closedAt: null } as const;

export function serveConversations({ company }: AreaHost): void {
  const serve = serving(company, CHAT_CALLS);

  // Every page begins with the list and asks for it at least once a minute: the time to tidy.
  serve('GET communications/conversations', reads, (c) => {
    // Both calls come before the list is built, so that it already shows their effect.
    generalChannel(c.var);
    removeExpiredMessages(c.var);
    return conversationsFor(c.var);
  });

  serve('GET communications/conversations/general', reads, (c) =>
    conversationFor(c.var, placeIn(c.var, generalChannel(c.var).id)),
  );

  serve('POST communications/conversations/direct', writes, (c, { input }) =>
    conversationFor(c.var, directConversation(c.var, partnerOf(c.var, input))),
  );

  serve('POST communications/conversations/group', writes, (c, { input }) => {
    const details = { kind: 'group', title: input.title } as const;
    return conversationFor(c.var, startConversation(c.var, details, chosenMembers(c.var, input)));
  });

  serve('GET communications/channels', reads, (c) => publicChannels(c.var));

  serve('POST communications/channels', writes, (c, { input }) => {
    const { title, visibility, topic, description } = input;
    // An empty text is stored as null, so that "no topic" has one form only.
    const about = { topic: topic || null, description: description || null };
    const details = { kind: 'channel', title, visibility, ...about } as const;
    return conversationFor(c.var, startConversation(c.var, details, chosenMembers(c.var, input)));
  });

  serve('POST communications/channels/:id/join', reads, (c, { id }) => {
    const { visibility, closedAt } = conversationsOf(c.var).get(id);
    // The seat must exist before placeIn looks for it. For a private or archived channel nobody is
    // added, and placeIn alone decides: an outsider is refused as if there were no such channel.
    if (visibility === 'public' && !closedAt) addPeople(c.var, id, [c.var.account.id]);
    return conversationFor(c.var, placeIn(c.var, id));
  });

  serve(
    'PATCH communications/conversations/:id',
    writes,
    (c, { id, input: { archived, ...about }, seen }) => {
      const { conversation, seat } = managedPlace(c.var, id);
      // The version covers what can be edited here. A caller who has not seen the latest one is
      // refused before anything is logged or saved.
      refuseUnseen({ version: aboutVersion(conversation) }, seen);
      // Only renaming and archiving are barred. A new topic or description for the general channel
      // goes through.
      if (conversation.key === GENERAL_CHANNEL_KEY && (archived || about.title)) {
        throw conflict('BUILT_IN_CHANNEL', 'The general channel cannot be renamed or archived.');
      }
      if (archived)
        logAudit(c.var, 'chat.archived', `conversation:${id}`, publicTitle(conversation));
      // Worked out on each change: "archived" set to true gives the present time, while false or
      // leaving it out gives null.
      const closedAt = archived ? timestamp(c.var.clock) : null;
      const changed = conversationsOf(c.var).save({ ...conversation, ...about, closedAt });
      tellChanged(c.var, id);
      // The seat read at the start is still right, since only the conversation was saved.
      return conversationFor(c.var, { conversation: changed, seat });
    },
  );

  serve('POST communications/conversations/:id/participants', writes, (c, { id, input }) => {
    // Asked for first, because it is the check that the caller may manage this conversation.
    const place = managedPlace(c.var, id);
    addPeople(c.var, id, chosenMembers(c.var, input));
    return conversationFor(c.var, place);
  });

  serve('DELETE communications/conversations/:id/participants', reads, (c, { id }) => {
    // Leaving asks for no more than the right to read, but one must have a place to give up.
    leaveConversation(c.var, placeIn(c.var, id));
    return DONE;
  });

  // Also of a conversation that was archived for everyone.
  serve('GET communications/conversations/:id/export', exportsChats, (c, { id }) => {
    // Read straight from the records instead of through placeIn, which is what lets archived
    // conversations through. The caller's own seat is still needed, so the right to export does
    // not open chats they are not in.
    const seat = seatsOf(c.var).get(pairId(id, c.var.account.id));
    const conversation = conversationsOf(c.var).get(id);
    // Logged before the messages are gathered, so an export that fails later has left its entry
    // all the same.
    logAudit(c.var, 'chat.exported', `conversation:${id}`, publicTitle(conversation));
    return {
      exportedAt: timestamp(c.var.clock),
      conversation: conversationFor(c.var, { conversation, seat }),
      messages: messagesFor(c.var, messagesOf(c.var).where({ conversationId: id }, OLDEST_FIRST)),
    };
  });
}

/** Of a private chat, administrators who are not in it learn no more than that there is one. */
function publicTitle({ visibility, title }: StoredConversation): string | null {
  return visibility === 'public' ? title : null;
}

function partnerOf(caller: MemberContext, input: DirectPartner): Person {
  // The kind of partner is told by which field is present. Visitors have no entry among the
  // members, so they take a separate way.
  if ('visitId' in input) return visitorInOffice(caller, input.visitId);
  const [personId, another] = chosenMembers(
    caller,
    'userId' in input ? { userIds: [input.userId] } : input,
  );
  // The input may hold a list. None chosen leaves the first name empty, and two chosen fill the
  // second; both are refused.
  if (!personId || another) throw invalid('A direct chat is with one person.');
  return { personId };
}

function visitorInOffice(caller: MemberContext, visitId: string): Person {
  // Only a guest with a session in this organization right now can be written to. The actor type
  // is compared as well, so the id of a member is not accepted as a visit.
  const visitor = liveChannelOf(caller)
    .sessions(caller.organizationId)
    .map(({ participant }) => participant)
    .find(({ actorType, actorId }) => actorType === 'guest' && actorId === visitId);
  if (!visitor) throw notFound();
  return { personId: visitId, visitorName: visitor.name };
}

function publicChannels(caller: MemberContext): ChannelSummary[] {
  generalChannel(caller);
  // Taken off the roster and handed on as a bare function, so it must work without "this".
  const { isMember } = new Roster(caller);
  return conversationsOf(caller)
    .where(PUBLIC_CHANNEL)
    .map(({ id, title, topic }) => {
      // All seats are read, but only those of members are counted: with three seats of which one
      // is not a member's, the channel shows 2.
      const people = seatsOf(caller)
        .where({ conversationId: id })
        .map(({ personId }) => personId);
      const joined = people.includes(caller.account.id);
      return { id, title, topic, members: people.filter(isMember).length, joined };
    });
}
