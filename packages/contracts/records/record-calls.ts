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

const ListQuery = SearchQuery.extend({
  /** The id of a record that they are attached to, such as a deal's customer. */
  linkedTo: z.string().optional().meta({ ours: true }),
});

export type ListQuery = z.output<typeof ListQuery>;

type Items<Item> = { items: Item[] };
type Page<Item> = Items<Item> & { nextCursor: string | null };

export const RECORD_CALLS = {
  'GET company/search': takes(SearchQuery).gives<Items<RecordReference>>(),
  /** `RecordsByCollection` says what each list holds. */
  'GET company/records/:collection': takes(ListQuery).gives<Page<WholeRecord>>(),
  'GET company/records/:collection/:id': gives<WholeRecord>(),
  'GET company/records/:collection/:id/context': gives<{ links: RecordReference[] }>(),
  'GET company/records/:collection/:id/timeline': takes(PageQuery).gives<Items<ActivityEvent>>(),
  'POST company/records/:collection/:id/archive': takes(Versioned).gives<CompanyRecord>(),
};

export type RecordCalls = typeof RECORD_CALLS;
