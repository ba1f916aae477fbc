import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import type { AttributionModel, MailConversion } from './conversions.ts';

const Paging = z.object({ limit: z.string().optional(), cursor: z.string().optional() });

export const MAIL_CONVERSION_CALLS = {
  'GET mail/conversions': takes(Paging).gives<MailList<MailConversion>>(),
  'GET mail/conversions/model': gives<AttributionModel>(),
};
export type MailConversionCalls = typeof MAIL_CONVERSION_CALLS;
