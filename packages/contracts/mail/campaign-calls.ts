/*
 * Declares the call that lists campaigns and checks its filters: a search text, a status, archived
 * ones or not, and a page given by `limit` and `cursor`.
 */
import { z } from 'zod';
import { takes } from '#contracts/calls.ts';
import { CAMPAIGN_STATUSES, type Campaign } from './campaigns.ts';
import type { MailList } from './mail-list.ts';

const CampaignFilters = z.object({
  q: z.string().trim().default(''),
  status: z.enum(CAMPAIGN_STATUSES).optional(),
  /** Shows the archived ones instead. */
  archived: z.stringbool().default(false),
  limit: z.string().optional(),
  cursor: z.string().optional(),
});

export const CAMPAIGN_CALLS = {
  'GET mail/campaigns': takes(CampaignFilters).gives<MailList<Campaign>>(),
};
export type CampaignCalls = typeof CAMPAIGN_CALLS;
