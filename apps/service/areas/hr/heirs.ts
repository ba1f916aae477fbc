import type { Permission } from '#contracts/accounts/session.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { type Member, membersWith } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { profilesOf } from './staff.ts';

const MOST_NAMED = 3;

/**
 * Who takes over from somebody who has left: their manager where that person has the rights, and
 * otherwise whoever has had them longest. Nobody while no member has them all.
 */
export function heirOf(
  company: CompanyContext,
  { accountId }: Pick<Member, 'accountId'>,
  ...rights: Permission[]
): string | undefined {
  const able = membersWith(company, ...rights).map((member) => member.accountId);
  const managerId = profilesOf(company).find(accountId)?.managerUserId;
  return able.find((id) => id === managerId) ?? able[0];
}

/**
 * One notice for all of an area that somebody left behind, however much it is. What still bears their
 * name is theirs again when they come back with the rights `heldWith`, and the notice goes.
 */
export function tellHeirs(
  company: CompanyContext,
  leaver: Pick<Member, 'accountId'>,
  heirIds: readonly string[],
  things: readonly { name: string; link: string }[],
  list: string,
  { heldWith }: { heldWith?: readonly Permission[] } = {},
): void {
  const [first, ...others] = things;
  if (!first) return;
  const names = things.slice(0, MOST_NAMED).map(({ name }) => name);
  const rest = things.length - names.length;
  notify({ ...company, account: accountsIn(company).get(leaver.accountId) }, heirIds, {
    kind: 'taken_over',
    title: [...names, ...(rest > 0 ? [`+${rest}`] : [])].join(' · '),
    link: others.length > 0 ? list : first.link,
    during: heldWith && { accountId: leaver.accountId, rights: heldWith },
  });
}
