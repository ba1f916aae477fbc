import type { Permission } from '#contracts/accounts/session.ts';
import {
  type ChannelChoice,
  type DeliveryRules,
  effectiveChoice,
  NOTIFICATION_CATEGORIES,
  type NotificationCategory,
  type NotificationPreferences,
} from '#contracts/notifications/notification-preferences.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

const USUAL_CHANNELS: ChannelChoice = { inApp: true, email: false, push: true };
const USUAL_DIGEST = { enabled: false, hour: 8 };

/** A kind that belongs to none of them, such as news of one's account, cannot be turned off. */
const KINDS: Record<NotificationCategory, RegExp> = {
  tasks: /^(task|project)_/,
  approvals: /^(approval|leave)_/,
  chat: /^chat_(?!unsent)/,
  meetings: /^meeting_/,
  support: /^support_/,
};

/** Nor can these, which come by mail too where their category does. */
const NEVER_OFF = /^(chat_(reminder|urgent)|meeting_booking)/;

const NEEDED_RIGHTS: Partial<Record<NotificationCategory, Permission>> = {
  tasks: 'tasks.read',
  support: 'support.read',
};

/** By account. */
interface OwnChoices extends Pick<NotificationPreferences, 'digest' | 'timezone'> {
  id: string;
  categories: Partial<NotificationPreferences['categories']>;
  /** When the last digest went out, or would have had it held anything. */
  digestedAt?: string | undefined;
}

export const choicesOf = companyCollection<OwnChoices>('notification-choices');

export const EVERYONE = 'everyone';

/** What the company lays down: for one account, or for `EVERYONE`. */
export const deliveryRulesOf = companyCollection<{ id: string; rules: DeliveryRules }>(
  'notification-rules',
);

export function availableCategories(held: ReadonlySet<Permission>): NotificationCategory[] {
  return NOTIFICATION_CATEGORIES.filter((category) => {
    const right = NEEDED_RIGHTS[category];
    return !right || held.has(right);
  });
}

export function ownChoices(company: CompanyContext, accountId: string): OwnChoices {
  const usual = { id: accountId, categories: {}, digest: USUAL_DIGEST, timezone: null };
  return choicesOf(company).find(accountId) ?? usual;
}

export function timezoneOf(company: CompanyContext, accountId: string): string {
  const { timezone } = ownChoices(company, accountId);
  return timezone ?? companiesIn(company).get(company.organizationId).timezone;
}

export function ownChannels(
  { categories }: OwnChoices,
  category: NotificationCategory,
): ChannelChoice {
  return categories[category] ?? USUAL_CHANNELS;
}

export function rulesFor(company: CompanyContext, accountId: string): DeliveryRules {
  const laidDown = deliveryRulesOf(company);
  return { ...laidDown.find(EVERYONE)?.rules, ...laidDown.find(accountId)?.rules };
}

/** The ways by which a notification of this kind reaches the person. */
export function channelsFor(
  company: CompanyContext,
  accountId: string,
  kind: string,
): ChannelChoice {
  const category = NOTIFICATION_CATEGORIES.find((one) => KINDS[one].test(kind));
  if (!category) return USUAL_CHANNELS;
  const own = ownChannels(ownChoices(company, accountId), category);
  const chosen = effectiveChoice(own, rulesFor(company, accountId)[category]);
  return NEVER_OFF.test(kind) ? { ...USUAL_CHANNELS, email: chosen.email } : chosen;
}
