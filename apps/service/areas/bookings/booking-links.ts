import type { Company } from '#service/directory/companies.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { defineTokens } from '#service/frame/tokens.ts';

/** Longer than the furthest that can be booked ahead. */
export const visitorTokens = defineTokens<{ organizationId: string; id: string }>(
  'booking-visitor',
  { lifetimeMs: 400 * DAY_MS },
);

export function publicPageUrl({ origin }: ServiceContext, { slug }: Company): string {
  return `${origin}/local/book/${slug}`;
}

/** Earlier links stay good: each of the visitor's mails holds one. */
export function visitorLink(company: CompanyContext, id: string): string {
  const token = visitorTokens.issue(company, { organizationId: company.organizationId, id });
  return `${company.origin}/local/booking/${token}`;
}
