/*
 * Reads an invitation from a link's fragment and keeps it in the tab's storage until it is
 * cleared. Linked and stored values pass the same check, so a stored one that is incomplete or
 * malformed counts as none.
 */
import type { PendingInvitation } from '#contracts/accounts/account.ts';
import { isLinkToken } from '#contracts/tokens.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import { fragmentValue } from '#core/entry/use-secret-link.ts';
import { isUuid } from '#core/session/paths.ts';

const STORAGE_KEY = 'velkari:invitation';

/** The link's invitation, which the tab keeps for a reload; failing that, the one kept before. */
export function captureInvitation(
  fragment: string,
  storage = tabStorage,
): PendingInvitation | null {
  const linked = validInvitation({
    organizationId: fragmentValue(fragment, 'organization'),
    token: fragmentValue(fragment, 'invitation'),
  });
  if (linked) storage.setItem(STORAGE_KEY, JSON.stringify(linked));
  return linked ?? validInvitation(storage.getJson(STORAGE_KEY));
}

export function clearInvitation(storage = tabStorage): void {
  storage.removeItem(STORAGE_KEY);
}

function validInvitation(value: unknown): PendingInvitation | null {
  // `Object` turns `null` and `undefined` into an empty object, so the destructuring cannot throw
  // and the type checks below reject the value.
  const { organizationId, token }: Record<string, unknown> = Object(value);
  if (typeof organizationId !== 'string' || typeof token !== 'string') return null;
  return isUuid(organizationId) && isLinkToken(token) ? { organizationId, token } : null;
}
