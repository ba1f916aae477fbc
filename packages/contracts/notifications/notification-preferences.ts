import type { Open } from '#contracts/open-set.ts';

/** In the order in which they are shown. */
export const NOTIFICATION_CATEGORIES = [
  'tasks',
  'approvals',
  'chat',
  'meetings',
  'support',
] as const;

export type NotificationCategory = Open<(typeof NOTIFICATION_CATEGORIES)[number]>;

export interface ChannelChoice {
  inApp: boolean;
  email: boolean;
  push: boolean;
}

/** What a company can lay down for a category, in place of the member's choice. */
export type Delivery = 'email' | 'app' | 'off';

export interface NotificationPreferences {
  available: NotificationCategory[];
  /** The member's own choices, also where the company overrules them. */
  categories: Record<NotificationCategory, ChannelChoice>;
  policy?: DeliveryRules;
  channels: {
    email: { configured: boolean; address: string };
    /** `subscriptions` counts the member's browsers; `publicKey` is in URL-safe Base64. */
    push: { configured: boolean; subscriptions: number; publicKey: string | null };
  };
  digest: { enabled: boolean; hour: number };
  /** Null for the company's. */
  timezone: string | null;
  companyTimezone: string;
}

/** Push stays the member's own choice, unless the company has turned the category off. */
export function effectiveChoice(own: ChannelChoice, rule: Delivery | undefined): ChannelChoice {
  if (!rule) return own;
  const isOn = rule !== 'off';
  return { inApp: isOn, email: rule === 'email', push: isOn && own.push };
}

export type DeliveryRules = Partial<Record<NotificationCategory, Delivery>>;

export interface RoutedMember {
  userId: string;
  name: string;
  title?: string | null;
  email: string;
  own: Partial<Record<NotificationCategory, Pick<ChannelChoice, 'inApp' | 'email'>>>;
  policy: DeliveryRules;
  available: NotificationCategory[];
}

/** A member's rule goes before the one for everyone, and both before the member's own choice. */
export interface NotificationRouting {
  emailConfigured: boolean;
  categories: NotificationCategory[];
  everyone: DeliveryRules;
  members: RoutedMember[];
}
