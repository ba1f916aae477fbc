import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { Language } from '#contracts/language.ts';
import type { EmailDocument } from './email-document.ts';

export const MAIL_TEMPLATE_CATEGORIES = [
  'newsletter',
  'announcement',
  'product',
  'sale',
  'welcome',
  'event',
  'follow_up',
  'transactional',
  'blank',
] as const;
export type MailTemplateCategory = (typeof MAIL_TEMPLATE_CATEGORIES)[number];

/** Transactional mail answers something that its reader did, and carries no unsubscribe link. */
export type MailKind = 'marketing' | 'transactional';

export interface MailTemplate {
  id: string;
  name: string;
  kind: MailKind;
  /** Which of `document` and `html` is sent. */
  mode: 'builder' | 'code';
  category: MailTemplateCategory;
  language: Language;
  direction: 'ltr' | 'rtl';
  subject: string;
  preheader: string;
  description: string;
  document?: EmailDocument | undefined;
  html?: string | undefined;
  updatedAt: string;
  /** Of the latest stored state in the template's history. */
  revision: number;
  version: number;
  /** @ours What was scheduled or switched on earlier, and sends the design as it was then. */
  sentAsBefore?: RelyingRecord[];
  /** @ours All that is scheduled or switched on with it: the next edit will not reach them by itself. */
  sentAsIs?: RelyingRecord[];
}

/** One state that the history of a template keeps. */
export interface TemplateRevision {
  id: string;
  /** Counted from 1. */
  revision: number;
  createdAt: string;
  /** Absent where nobody asked for the save. */
  savedBy?: { name: string } | undefined;
  mode: 'builder' | 'code';
}

export interface TemplateRevisionDetail
  extends TemplateRevision,
    Pick<MailTemplate, 'document' | 'html' | 'subject' | 'preheader'> {}

/** In the order in which the gallery offers them. */
export const GALLERY_CATEGORIES = [
  'ecommerce',
  'saas',
  'corporate',
  'real_estate',
  'hospitality',
  'travel',
  'education',
  'healthcare',
  'beauty_fashion',
  'events',
  'newsletter',
  'product_launch',
  'seasonal',
  'welcome',
  'reengagement',
  'service',
  'transactional',
] as const;
export type GalleryCategory = (typeof GALLERY_CATEGORIES)[number];

/** A ready-made design, as the gallery lists it. */
export interface GalleryTemplate {
  key: string;
  name: Record<Language, string>;
  description: Record<Language, string>;
  /** The layout in a word or two, from which the gallery draws a sketch. */
  style: string;
  category: GalleryCategory;
  kind?: MailKind;
  tags?: string[];
}
