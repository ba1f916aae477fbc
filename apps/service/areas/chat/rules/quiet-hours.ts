/*
 * Tells whether a member wants quiet at this moment, by their availability or by their quiet
 * hours.
 */
import type { ChatMemberSettings } from '#contracts/communications/chat.ts';
import { zonedParts } from '#contracts/time-zones.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Quiet hours go by the company's clock, and may pass midnight. */
export function wantsQuiet(
  company: CompanyContext,
  { availability, quietFrom, quietTo }: ChatMemberSettings,
): boolean {
  if (availability === 'dnd') return true;
  if (quietFrom === null || quietTo === null) return false;
  const { timezone } = companiesIn(company).get(company.organizationId);
  const { hour } = zonedParts(new Date(company.clock.now()), timezone);
  // Both sides count hours from `quietFrom`. From 22 to 7 the span is 9: at 23 the count is 1 and
  // it is quiet, at 7 it is 9 and no longer so. Equal hours give a span of 0, which means no
  // quiet.
  return (hour - quietFrom + 24) % 24 < (quietTo - quietFrom + 24) % 24;
}
