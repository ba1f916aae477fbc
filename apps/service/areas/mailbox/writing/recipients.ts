import type { MailAddress } from '#contracts/mailbox/mail.ts';
import { bestFirst, nameFit } from '#rules/texts/search-matching.ts';
import { accessTo, ownMailboxes } from '#service/areas/mailbox/mailbox-access.ts';
import { threadsOf } from '#service/areas/mailbox/threads.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { matchesQuery } from '#service/records/listing.ts';

const RECENT_THREADS = { orderBy: 'lastMessageAt', descending: true, limit: 500 } as const;

/** Who is named so comes first; among equals, colleagues, then the people in the mail that the caller may read. */
export function suggestRecipients(caller: MemberContext, q: string, limit: number): MailAddress[] {
  const colleagues = activeMembers(caller)
    .map(({ accountId }) => accountsIn(caller).get(accountId))
    .map(({ email, name }) => ({ address: email, name }));
  const correspondents = ownMailboxes(caller)
    .filter((mailbox) => accessTo(caller, mailbox)?.read)
    .flatMap(({ id }) => threadsOf(caller).where({ mailboxId: id }, RECENT_THREADS))
    // A draft bears its writer's name at the address that all of them share.
    .flatMap(({ id, messages }) => messages.filter((one) => one.id !== id))
    .flatMap(({ from, to, cc }) => [from, ...to, ...cc]);
  const found = new Map<string, MailAddress>();
  for (const one of [...colleagues, ...correspondents]) {
    const fits = matchesQuery([one.name, one.address], q);
    if (fits && !found.has(one.address)) found.set(one.address, one);
  }
  const fit = ({ name, address }: MailAddress) => Math.max(nameFit(name, q), nameFit(address, q));
  return bestFirst([...found.values()], fit).slice(0, limit);
}
