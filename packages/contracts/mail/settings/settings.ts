import type { Language } from '#contracts/language.ts';

/** What follows where a campaign says nothing of its own. */
export interface MailSettings {
  /** @ours Where it is missing, the last save wins. */
  version?: number;
  defaultSenderId: string | null;
  replyTo: string | null;
  /** Marketing mail must show it. */
  companyAddress: string;
  defaultLanguage: Language;
  openTracking: boolean;
  clickTracking: boolean;
  /** Where a link to unsubscribe leads: out of everything, or to a choice. */
  unsubscribeBehavior: 'all' | 'preference_center';
  footerText: string;
  poweredByBadge: boolean;
  onboarding: MailOnboarding;
}

/** What members have seen of the home page's suggestions. */
export interface MailOnboarding {
  designSeen: boolean;
  sendingSeen: boolean;
  dismissedAt: string | null;
}
