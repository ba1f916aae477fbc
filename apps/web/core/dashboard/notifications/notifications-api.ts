import type { MarkedRead, NotificationList, VisitedSections } from '#contracts/notifications.ts';
import { logger } from '#core/kit/logger.ts';
import { productApi } from '#core/service/product-api.ts';

const LIST_LENGTH = 40;

export function notificationsApi(organizationId: string) {
  const company = productApi.company(organizationId);

  /** Never fails: the next poll shows what the service really holds. */
  async function markRead(target: object): Promise<MarkedRead> {
    try {
      return await company.request<MarkedRead>('notifications/read', target);
    } catch (failure) {
      logger.warn('Notifications were not marked as read', failure);
      return { updated: 0 };
    }
  }

  return {
    notifications: () =>
      company.request<NotificationList>(`notifications?limit=${LIST_LENGTH}&sections=1`),
    newest: (limit: number) => company.request<NotificationList>(`notifications?limit=${limit}`),
    /** Without an id, all of them. */
    readNotification: (id?: string) => markRead({ id }),
    readSections: (target: VisitedSections) => markRead(target),
  };
}
