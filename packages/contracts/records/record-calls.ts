import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import type { ActivityEvent, CompanyRecord, RecordReference, WholeRecord } from './records.ts';

/** What every list in pages is asked with. The service holds the limit within its bounds. */
export const PageQuery = z.object({
  cursor: z.string().optional(),
  limit: z.coerce.number().optional().catch(undefined),
});

const SearchQuery = PageQuery.extend({ q: z.string().default('') });

type Items<Item> = { items: Item[] };

export const RECORD_CALLS = {
  'GET company/search': takes(SearchQuery).gives<Items<RecordReference>>(),
  'GET company/records/:collection/:id': gives<WholeRecord>(),
  'GET company/records/:collection/:id/context': gives<{ links: RecordReference[] }>(),
  'GET company/records/:collection/:id/timeline': takes(PageQuery).gives<Items<ActivityEvent>>(),
  'POST company/records/:collection/:id/archive': takes(Versioned).gives<CompanyRecord>(),
};

export type RecordCalls = typeof RECORD_CALLS;
