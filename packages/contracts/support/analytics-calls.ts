/*
 * Declares the call that reads support analytics, with the period its query must name.
 */
import { z } from 'zod';
import { daysBetween } from '#contracts/calendar-days.ts';
import { takes } from '#contracts/calls.ts';
import type { SupportAnalytics } from './analytics.ts';
import { MAX_RANGE_DAYS } from './support-limits.ts';

/**
 * ISO dates sort as text in calendar order, so a plain comparison works. A single day, with `from`
 * equal to `to`, passes.
 */
export const PeriodQuery = z
  .object({ from: z.iso.date(), to: z.iso.date() })
  .refine(
    ({ from, to }) => from <= to && daysBetween(from, to) <= MAX_RANGE_DAYS,
    'No such period',
  );

export const ANALYTICS_CALLS = {
  'GET support/analytics': takes(PeriodQuery).gives<SupportAnalytics>(),
};

export type AnalyticsCalls = typeof ANALYTICS_CALLS;
