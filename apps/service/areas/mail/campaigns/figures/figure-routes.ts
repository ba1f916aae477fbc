/*
 * Answers the requests for a campaign's progress, analytics, sent content and recipients, and
 * offers two of them as CSV files. Each route finds the campaign among those of the requesting
 * company and leaves the figures to the functions next door. The JSON answers go through `serve`
 * and its call contracts; the downloads are registered on the host directly, because they return a
 * file.
 */
import { CAMPAIGN_CALLS } from '#contracts/mail/campaigns/campaign-calls.ts';
import { progressOf } from '#service/areas/mail/campaigns/campaign-view.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { type CsvCell, writeCsv } from '#service/bytes/csv.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { analyticsOf } from './analytics.ts';
import { analyticsRows, reportRows } from './exports.ts';
import { recipientPage, recipientsOf } from './recipients.ts';
import { contentsOf } from './sent-content.ts';

const CAMPAIGN = 'mail/campaigns/:id';

/** How the sending goes on, and what readers made of it. */
export function serveCampaignFigures({ company }: AreaHost): void {
  const serve = serving(company, CAMPAIGN_CALLS);
  const reader = requires('marketing.read');

  serve(`GET ${CAMPAIGN}/progress`, reader, (c, { id }) => {
    const campaign = campaignsOf(c.var).get(id);
    return { status: campaign.status, progress: progressOf(c.var, campaign) };
  });
  // Computed anew with each request, by the same function as the CSV below, so both follow the
  // same rules.
  serve(`GET ${CAMPAIGN}/analytics`, reader, (c, { id }) =>
    analyticsOf(c.var, campaignsOf(c.var).get(id)),
  );
  serve(`GET ${CAMPAIGN}/sent-content`, reader, (c, { id }) => ({
    items: contentsOf(c.var, campaignsOf(c.var).get(id)),
  }));
  serve(`GET ${CAMPAIGN}/recipients`, reader, (c, { id, input }) =>
    recipientPage(c.var, campaignsOf(c.var).get(id).id, input),
  );

  // Files need a permission of their own: `marketing.read` alone is not what these two routes ask
  // for.
  const exporter = requires('marketing.export');
  // The time zone is handed on to `writeCsv`. Only the recipient report passes one, as its rows
  // hold points in time; those of the analytics have none.
  const csv = (name: string, rows: CsvCell[][], timezone?: string) => {
    return { name, type: 'text/csv; charset=utf-8', content: writeCsv(rows, timezone) };
  };
  company.get(`/${CAMPAIGN}/report.csv`, exporter, (c) => {
    const { id, name } = campaignsOf(c.var).get(c.req.param('id'));
    // Takes the full list, not `recipientPage`, so the file has neither filters nor pages.
    const rows = reportRows(recipientsOf(c.var, id));
    return download(c, csv(`${name}-report.csv`, rows, c.var.company.timezone));
  });
  company.get(`/${CAMPAIGN}/analytics.csv`, exporter, (c) => {
    const campaign = campaignsOf(c.var).get(c.req.param('id'));
    const rows = analyticsRows(analyticsOf(c.var, campaign));
    return download(c, csv(`${campaign.name}-analytics.csv`, rows));
  });
}
