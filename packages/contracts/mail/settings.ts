import type { Language } from '#contracts/language.ts';

/** What follows where a campaign says nothing of its own. */
export interface MailSettings {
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

export const BRAND_SOCIAL_KINDS = [
  'website',
  'x',
  'instagram',
  'linkedin',
  'facebook',
  'youtube',
  'tiktok',
  'snapchat',
  'whatsapp',
  'other',
] as const;
export type BrandSocialKind = (typeof BRAND_SOCIAL_KINDS)[number];

export interface MailBrand {
  companyName: string;
  logoMediaId: string | null;
  logoUrl: string | null;
  primaryColor: string;
  secondaryColor: string;
  buttonStyle: { textColor: string; radius: number };
  fontStack: string;
  website: string | null;
  address: string;
  socialLinks: { network: BrandSocialKind; url: string }[];
}

/** A picture of the library. */
export interface MailMedia {
  id: string;
  url: string;
  name: string;
  altText: string;
  sizeBytes: number;
  width?: number | undefined;
  height?: number | undefined;
  createdAt: string;
}
