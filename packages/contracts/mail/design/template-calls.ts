import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { LANGUAGES } from '#contracts/language.ts';
import type { TestDelivery } from '#contracts/mail/campaigns/campaigns.ts';
import { CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { visibleName } from '#contracts/names.ts';
import { DesignInput } from './design-preview.ts';
import { EmailDocument } from './email-document.ts';
import {
  MAIL_TEMPLATE_CATEGORIES,
  type MailTemplate,
  type TemplateRevision,
  type TemplateRevisionDetail,
} from './templates.ts';

const TemplateQuery = z.object({
  q: z.string().trim().max(200).default(''),
  kind: z.enum(['marketing', 'transactional']).optional(),
  category: z.enum(MAIL_TEMPLATE_CATEGORIES).optional(),
  limit: z.string().optional(),
  cursor: z.string().optional(),
});

const Name = visibleName({ max: 180 });
const Html = DesignInput.shape.html.unwrap().unwrap();

const NewTemplate = z.object({
  name: Name,
  kind: z.enum(['marketing', 'transactional']).default('marketing'),
  mode: z.enum(['builder', 'code']).default('builder'),
  /** Else the company's own. */
  language: z.enum(LANGUAGES).optional(),
  direction: z.enum(['ltr', 'rtl']).optional(),
  category: z.enum(MAIL_TEMPLATE_CATEGORIES).default('blank'),
  description: z.string().max(1000).default(''),
  /** The key of a ready-made design. */
  fromGallery: z.string().optional(),
  html: Html.optional(),
});
export type NewTemplate = z.output<typeof NewTemplate>;

/** What is left out stays as it is. */
const TemplateChanges = z.object({
  name: Name.optional(),
  subject: z.string().max(CAMPAIGN_LENGTHS.subject).optional(),
  preheader: z.string().max(500).optional(),
  mode: z.enum(['builder', 'code']).optional(),
  direction: z.enum(['ltr', 'rtl']).optional(),
  language: z.enum(LANGUAGES).optional(),
  document: EmailDocument.optional(),
  html: Html.optional(),
});
export type TemplateChanges = z.output<typeof TemplateChanges>;

const SavedTemplate = TemplateChanges.extend({
  ...Versioned.shape,
  /** Not asked for by anybody: the history keeps only one such state every few minutes. */
  autosave: z.boolean().default(false),
});
export type SavedTemplate = z.input<typeof SavedTemplate>;

const Test = z.object({
  to: z.array(z.email()).min(1).max(5),
  /** Fills the tags with what is known of this contact. */
  contactId: z.string().optional(),
});

/** Beside these, "GET mail/templates/:id/export" answers with the mail as a file. */
export const TEMPLATE_CALLS = {
  /** Without their designs. */
  'GET mail/templates': takes(TemplateQuery).gives<MailList<MailTemplate>>(),
  'POST mail/templates': takes(NewTemplate).gives<MailTemplate>(),
  'GET mail/templates/:id': gives<MailTemplate>(),
  'PUT mail/templates/:id': takes(SavedTemplate).gives<MailTemplate>(),
  /** @ours What was scheduled or switched on sends the design as it is now. */
  'POST mail/templates/:id/send-latest': takes(Versioned).gives<MailTemplate>(),
  'POST mail/templates/:id/duplicate': gives<MailTemplate>(),
  'POST mail/templates/:id/archive': takes(Versioned).gives<Unread>(),
  'POST mail/templates/:id/test-send': takes(Test).gives<{ deliveries: TestDelivery[] }>(),
  'GET mail/templates/:id/revisions': gives<MailList<TemplateRevision>>(),
  'GET mail/templates/:id/revisions/:revision': gives<TemplateRevisionDetail>(),
  'POST mail/templates/:id/revisions/:revision/restore': gives<MailTemplate>(),
};

export type TemplateCalls = typeof TEMPLATE_CALLS;
