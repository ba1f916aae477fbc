/*
 * Connects the calls made while a campaign is being prepared to the functions that answer them.
 * The calls about a campaign load it by its id with the context of the request, then hand it on;
 * the call for subject ideas works from its input alone. Previews and checks ask for the
 * permission to read, while test mails and ideas ask for the one to update.
 */
import { CAMPAIGN_CALLS } from '#contracts/mail/campaigns/campaign-calls.ts';
import { demandAssistantOn } from '#service/areas/assistant/assistant-settings.ts';
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { chooseAudience } from './audience.ts';
import { checkCampaign } from './checks.ts';
import { subjectIdeas } from './subject-ideas.ts';
import { testCampaign } from './test-sending.ts';

export function servePreparing({ company }: AreaHost): void {
  const serve = serving(company, CAMPAIGN_CALLS);
  const reader = requires('marketing.read');

  serve('POST mail/campaigns/:id/audience/preview', reader, (c, { id }) => {
    const { audience } = campaignsOf(c.var).get(id);
    return chooseAudience(c.var, audience).counts;
  });

  serve('POST mail/campaigns/:id/checks', reader, (c, { id }) => {
    const campaign = campaignsOf(c.var).get(id);
    const result = checkCampaign(c.var, campaign);
    // A passing check makes a draft `ready`, and a failing one turns `ready` back into `draft`. In
    // any other status, such as `scheduled`, the caller gets the result and nothing is saved.
    const status = result.ok ? 'ready' : 'draft';
    // Nobody has changed it, so its version stays.
    if (campaign.status === 'draft' || campaign.status === 'ready') {
      campaignsOf(c.var).save({ ...campaign, status });
    }
    return result;
  });

  serve('POST mail/campaigns/:id/test-send', requires('marketing.update'), (c, { id, input }) => ({
    deliveries: testCampaign(c.var, campaignsOf(c.var).get(id), input.to),
  }));

  serve('POST mail/ai/subjects', requires('marketing.update'), (c, { input }) => {
    demandAssistantOn(c.var);
    return { subjects: subjectIdeas(input.brief, input.language, input.count) };
  });
}
