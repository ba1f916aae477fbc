/*
 * Answers the assistant's question about who is in the office. It takes the live sessions of the
 * asker's organization, matches them with the active members and replies with a count and the
 * names, or with a plain sentence when nobody is there.
 */
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers } from '#service/directory/members.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import {
  type AssistantHelp,
  paragraphs,
  plainName,
  replyList,
} from '#service/records/assistant-help.ts';
import { words } from '#service/records/wish.ts';

export const presenceHelp: AssistantHelp = {
  skills: [
    {
      tool: 'find_colleagues',
      needs: 'world.presence.read',
      subject: words('office مكتب بالمكتب'),
      knows: words('who we our online منو موجود موجودة هسه'),
      answer(asker, { say }) {
        const sessions = liveChannelOf(asker).sessions(asker.organizationId);
        // A set, so a person with several sessions is counted once.
        const present = new Set(sessions.map(({ state }) => state.actorId));
        // Starting from the members and not from the sessions leaves out anyone who is connected
        // but no longer an active member.
        const names = activeMembers(asker)
          .filter(({ accountId }) => present.has(accountId))
          .map(({ accountId }) => plainName(accountsIn(asker).get(accountId).name));
        if (names.length === 0)
          return { text: say('Nobody is in the office now.', 'لا أحد في المكتب الآن.') };
        const lead = say(`In the office now: ${names.length}`, `في المكتب الآن: ${names.length}`);
        return { text: paragraphs(lead, replyList(names)) };
      },
    },
  ],
};
