/*
 * Takes a departed member out of the desk's queues, private inboxes and mentions, then passes on
 * the tickets they held. The first two loops keep whoever the directory still finds, so they
 * change nothing for a leaver who is still listed there. Tickets are released last, when the
 * queues no longer name the leaver.
 */
import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import { findMember, type Member } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conversationsOf } from './desk-records.ts';
import { releaseTicketsOfMember } from './releasing-tickets.ts';
import { inboxesOf, queuesOf } from './setup-records.ts';

const INBOXES_PAGE = 'support/settings/inboxes';

/** Their tickets go to colleagues, and whoever comes back finds no private inbox open. */
export function leaveDesk(company: CompanyContext, leaver: Member): void {
  const isHere = (userId: string) => findMember(company, userId) !== undefined;
  for (const { id, members, version } of queuesOf(company).all()) {
    const staying = members.filter(({ userId }) => isHere(userId));
    // An unchanged queue is skipped, so its version does not rise for nothing.
    if (staying.length === members.length) continue;
    queuesOf(company).update(id, { members: staying, version: version + 1 });
  }
  for (const { id, name, memberUserIds, version } of inboxesOf(company).all()) {
    const staying = memberUserIds.filter(isHere);
    if (staying.length === memberUserIds.length) continue;
    if (staying.length === 0) {
      // Without readers it would be open to the whole desk.
      const heir = heirOf(company, leaver, 'support.admin');
      // With no heir the old list stays, because saving an empty one would open the inbox to
      // everybody at the desk.
      if (!heir) continue;
      staying.push(heir);
      tellHeirs(company, leaver, [heir], [{ name, link: INBOXES_PAGE }], INBOXES_PAGE);
    }
    inboxesOf(company).update(id, { memberUserIds: staying, version: version + 1 });
  }
  for (const { id, mentionedIds } of conversationsOf(company).all()) {
    if (!mentionedIds.includes(leaver.accountId)) continue;
    const others = mentionedIds.filter((userId) => userId !== leaver.accountId);
    conversationsOf(company).update(id, { mentionedIds: others });
  }
  releaseTicketsOfMember(company, leaver.accountId);
}
