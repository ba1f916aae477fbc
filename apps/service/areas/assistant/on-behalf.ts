import { notify } from '#service/areas/notifications/notifications.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import type { Session } from '#service/frame/sessions.ts';
import { AILUNE } from './agents.ts';

/** A member with the rights that they have now, though no request of theirs is under way. */
export function onBehalfOf(company: CompanyContext, accountId: string): MemberContext | undefined {
  const member = findMember(company, accountId);
  if (!member) return undefined;
  return {
    ...company,
    company: companiesIn(company).get(company.organizationId),
    account: accountsIn(company).get(accountId),
    session: { id: '', accountId } as Session,
    member,
    permissions: new Set(permissionsOf(company, member)),
  };
}

/** One of several changes: refused, it leaves no trace and gives its code, and the others go on. */
export async function refusalOf(
  company: CompanyContext,
  change: () => void,
): Promise<string | null> {
  try {
    await company.store.transaction(change);
    return null;
  } catch (failure) {
    if (failure instanceof Refusal) return failure.code;
    throw failure;
  }
}

export function notifyAsAilune(
  company: CompanyContext,
  accountId: string,
  news: Parameters<typeof notify>[2],
): void {
  notify({ ...company, account: AILUNE }, [accountId], news);
}
