/*
 * Binds the notification calls to one company: three ways to read the list and two to mark things
 * as read. Reading rejects on failure and leaves that to the caller, while marking logs the
 * failure and reports zero updates.
 */
import type { NotificationCalls, ReadTarget } from '#contracts/notifications/notification-calls.ts';
import type { MarkedRead, VisitedSections } from '#contracts/notifications/notifications.ts';
import { logger } from '#core/kit/logger.ts';
import { productApi } from '#core/service/product-api.ts';

const LIST_LENGTH = 40;

export function notificationsApi(organizationId: string) {
  const call = productApi.calls<NotificationCalls>(organizationId);
  const list = call('GET company/notifications');

  /** Never fails: the next poll shows what the service really holds. */
  async function markRead(target: ReadTarget): Promise<MarkedRead> {
    try {
      // The await has to stay: returning the bare promise would let its rejection slip past this
      // catch.
      return await call('POST company/notifications/read', { repeatable: true })(target);
    } catch (failure) {
      logger.warn('Notifications were not marked as read', failure);
      return { updated: 0 };
    }
  }

  return {
    // Of the three reads, this one alone asks for the section counts.
    notifications: () => list({ limit: LIST_LENGTH, sections: '1' }),
    older: (cursor: string) => list({ limit: LIST_LENGTH, cursor }),
    newest: (limit: number) => list({ limit }),
    /** Without an id, all of them. */
    readNotification: (id?: string) => markRead({ id }),
    readSections: (target: VisitedSections) => markRead(target),
  };
}
