import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { companyHomePath } from '#core/session/paths.ts';

export function mailPath(organizationId: string, sub = ''): string {
  return `${companyHomePath(organizationId)}/email${sub && `/${sub}`}`;
}

/** Who was only asked to connect a mailbox cannot open it. */
export function pathAfterConnecting(organizationId: string, { id, access }: Mailbox): string {
  return mailPath(organizationId, access.read ? `m/${id}` : 'accounts');
}
