import type {
  Delivery,
  DeliveryRules,
  NotificationCategory,
  RoutedMember,
} from '#contracts/notifications/notification-preferences.ts';

export const DELIVERY_LABELS = { email: 'tnEmail', app: 'tnApp', off: 'tnOff' } as const;

/** What holds for a member who has no rule of their own, and where it comes from. */
export function fallbackFor(
  { own }: Pick<RoutedMember, 'own'>,
  everyone: DeliveryRules,
  category: NotificationCategory,
): { source: 'tnAsEveryone' | 'tnTheirChoice'; delivery: Delivery } {
  const rule = everyone[category];
  if (rule) return { source: 'tnAsEveryone', delivery: rule };
  const { email = false, inApp = true } = own[category] ?? {};
  if (email) return { source: 'tnTheirChoice', delivery: 'email' };
  return { source: 'tnTheirChoice', delivery: inApp ? 'app' : 'off' };
}
