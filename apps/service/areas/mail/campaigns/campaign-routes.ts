/*
 * Serves the calls that list, create, read, change, duplicate and archive campaigns. A handler
 * fetches or builds a stored campaign, saves it if it changed, and turns it into its answer with
 * campaignView, which adds names and progress. Changes to an existing campaign pass through
 * reviseCampaign first, with the version the caller saw and the statuses in which the change is
 * allowed. Preparing, sending and figures register their own calls on the same host at the end.
 */
import { CAMPAIGN_CALLS } from '#contracts/mail/campaigns/campaign-calls.ts';
import { designsOf, toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { fixDesigns } from '#service/areas/mail/templates/fixed-designs.ts';
import { duplicateTemplate, nameOfCopy } from '#service/areas/mail/templates/new-template.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { campaignView } from './campaign-view.ts';
import { campaignsOf, EDITABLE, reviseCampaign, type StoredCampaign } from './campaigns.ts';
import { serveCampaignFigures } from './figures/figure-routes.ts';
import { newCampaign } from './new-campaign.ts';
import { servePreparing } from './preparing/preparing-routes.ts';
import { serveCampaignSending } from './sending/sending-routes.ts';

const CAMPAIGN = 'mail/campaigns/:id';

export function serveCampaigns(host: AreaHost): void {
  const serve = serving(host.company, CAMPAIGN_CALLS);
  const [reader, author] = [requires('marketing.read'), requires('marketing.create')];

  serve('GET mail/campaigns', reader, (c, { input }) => {
    const { q, status, archived } = input;
    const newest = { orderBy: 'createdAt', descending: true } as const;
    const found = campaignsOf(c.var)
      .where({ archived, status }, newest)
      .filter(({ name }) => matchesQuery([name], q));
    // Creation order says little about sent mail: a campaign made first may have left last.
    // Sorting has to come before pageOf cuts the page, and a campaign without sentAt compares as
    // empty text and goes to the end.
    if (status === 'sent') {
      found.sort((one, other) => (other.sentAt ?? '').localeCompare(one.sentAt ?? ''));
    }
    const { items, nextCursor } = pageOf(found, c.req.query());
    return { items: items.map(campaignView(c.var)), nextCursor };
  });

  serve('POST mail/campaigns', author, (c, { input }) =>
    campaignView(c.var)(campaignsOf(c.var).save(newCampaign(c.var, input.name))),
  );

  serve(`GET ${CAMPAIGN}`, reader, (c, { id }) => campaignView(c.var)(campaignsOf(c.var).get(id)));

  serve(`PUT ${CAMPAIGN}`, requires('marketing.update'), (c, { id, input }) => {
    // The version serves the comparison in reviseCampaign and is kept out of the changes.
    const { version, ...changes } = input;
    const updatedAt = timestamp(c.var.clock);
    const seen = { version, in: EDITABLE };
    const revised = reviseCampaign(c.var, id, seen, { ...changes, updatedAt });
    // Whether it is ready the checks tell anew.
    const status = revised.status === 'scheduled' ? 'scheduled' : 'draft';
    // A scheduled campaign stays scheduled through an edit, so its designs are fixed again from
    // the revised draft, which may name other templates than before.
    if (status === 'scheduled') fixDesigns(c.var, `campaign ${id}`, designsOf(revised));
    return campaignView(c.var)(campaignsOf(c.var).save({ ...revised, status }));
  });

  serve(`POST ${CAMPAIGN}/duplicate`, author, (c, { id }) => {
    const campaign = campaignsOf(c.var).get(id);
    const name = nameOfCopy(campaign.name, mailSettingsOf(c.var).defaultLanguage);
    // The order of the spreads matters: the new campaign supplies a fresh identity and state, the
    // draft fields of the original go over it, and the new name comes last so that the old one
    // cannot win.
    const copy = { ...newCampaign(c.var, name), ...toCampaignDraft(campaign), name };
    return campaignView(c.var)(campaignsOf(c.var).save(withOwnDesigns(c.var, copy)));
  });

  serve(`POST ${CAMPAIGN}/archive`, requires('marketing.delete'), (c, { id, input }) => {
    // What still sends has to be cancelled first.
    const idle = ['draft', 'ready', 'sent', 'failed', 'cancelled'] as const;
    // Scheduled and sending campaigns are missing here, so archiving one of them does not pass.
    const seen = { version: input.version, in: idle };
    const archived = reviseCampaign(c.var, id, seen, { archived: true });
    return campaignView(c.var)(campaignsOf(c.var).save(archived));
  });

  servePreparing(host);
  serveCampaignSending(host);
  serveCampaignFigures(host);
}

/** Whoever writes next week's mail into a copy must not change this week's. */
function withOwnDesigns(company: ActorContext, campaign: StoredCampaign): StoredCampaign {
  const { abTest } = campaign;
  // An id whose template is not found stays as it is, so the copy can still be made. A template
  // that the campaign and a variant share is duplicated once for each mention.
  const copyOf = (id: string) =>
    templatesOf(company).find(id) ? duplicateTemplate(company, id).id : id;
  // A variant without a template of its own gets no templateId key.
  const variants = abTest?.variants.map(({ templateId, ...variant }) => ({
    ...variant,
    ...(templateId && { templateId: copyOf(templateId) }),
  }));
  return {
    ...campaign,
    templateId: campaign.templateId && copyOf(campaign.templateId),
    abTest: abTest && { ...abTest, variants: variants ?? [] },
  };
}
