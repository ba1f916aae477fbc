import { notify } from '#service/areas/notifications/notifications.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { AILUNE } from './agents.ts';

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
