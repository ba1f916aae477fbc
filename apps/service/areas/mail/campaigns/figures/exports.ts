/*
 * Lays out recipients and analytics as rows of cells for CSV files, each with a header row first.
 * Writing them as text is left to the caller.
 */
import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import {
  type CampaignRecipient,
  RECIPIENT_ACTIVITIES,
} from '#contracts/mail/campaigns/campaign-recipients.ts';
import type { CsvCell } from '#service/bytes/csv.ts';

/** One row for each recipient. */
export function reportRows(recipients: readonly CampaignRecipient[]): CsvCell[][] {
  // Cells have no names, so this order must match that of the rows below. The activity columns of
  // both come from `RECIPIENT_ACTIVITIES`, and a new activity therefore adds its header and its
  // cell together.
  const header = [
    'email',
    'name',
    'variant',
    'status',
    'error',
    'sent_at',
    ...RECIPIENT_ACTIVITIES.map((kind) => `${kind}_at`),
  ];
  const rows = recipients.map((recipient) => [
    recipient.email,
    recipient.name,
    recipient.variant,
    recipient.status,
    recipient.errorCode,
    recipient.sentAt,
    ...RECIPIENT_ACTIVITIES.map((kind) => recipient[`${kind}At`]),
  ]);
  return [header, ...rows];
}

/** One row for each figure, then one for each link. */
export function analyticsRows({ counts, rates, revenue, links }: CampaignAnalytics): CsvCell[][] {
  // The names in the file are the keys of the objects, in their own order: renaming a count or
  // rate in the contract renames it for whoever reads the file. `counts` with 5 conversions gives
  // the row count, conversions, 5.
  const named = (group: string, figures: object) =>
    Object.entries(figures).map(([name, value]) => [group, name, value]);
  return [
    ['group', 'name', 'value'],
    ...named('count', counts),
    ...named('rate', rates),
    ...named('revenue', revenue),
    ...links.map(({ url, uniqueClicks }) => ['link', url, uniqueClicks]),
  ];
}
