import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { MailAddress } from '#contracts/mail/audience/contact-calls.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { PageQuery } from '#contracts/mail/page-query.ts';
import { type AttributionModel, CONVERSION_TYPES, type MailConversion } from './conversions.ts';

export const MAIL_CONVERSION_CALLS = {
  'GET mail/conversions': takes(PageQuery).gives<MailList<MailConversion>>(),
  'GET mail/conversions/model': gives<AttributionModel>(),
};
export type MailConversionCalls = typeof MAIL_CONVERSION_CALLS;

const Amount = z.number().min(0).max(1e12);

/** What a company's own site reports of somebody who bought, booked or signed up there. */
export const SiteConversion = z
  .object({
    /** The site's own, such as an order number. */
    id: z.string().trim().min(1).max(200),
    eventType: z.enum(CONVERSION_TYPES),
    email: MailAddress.optional(),
    customerRef: z.string().trim().min(1).max(200).optional(),
    revenue: Amount.default(0),
    currency: z
      .string()
      .regex(/^[A-Z]{3}$/)
      .optional(),
    occurredAt: z.iso.datetime({ offset: true }).optional(),
  })
  .refine(({ revenue, currency }) => !revenue || currency, {
    path: ['currency'],
    message: 'Revenue needs a currency',
  });

/** All that was given back so far. A cancelled order gives back its whole revenue. */
export const SiteRefund = z.object({ refundedAmount: Amount });
