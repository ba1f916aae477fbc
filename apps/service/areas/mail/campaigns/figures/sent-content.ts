/*
 * Shows the subject and HTML of each variant, and finds readable names for the links in them. A
 * scheduled campaign is drawn from its present state, any other from what its launch holds. Both
 * ways end in `drawn`, which fills in example values. The labels read the launch alone and are
 * keyed by address, for `linksOf` to look them up.
 */
import type { SentContent } from '#contracts/mail/campaigns/campaign-recipients.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { variantsOf } from '#service/areas/mail/campaigns/preparing/checks.ts';
import { contentOf } from '#service/areas/mail/campaigns/sending/contents.ts';
import { launchesOf } from '#service/areas/mail/campaigns/sending/launches.ts';
import type { MailContent } from '#service/areas/mail/delivery/deliver.ts';
import { unescaped } from '#service/areas/mail/delivery/tracking.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { exampleValues } from '#service/areas/mail/design/gallery/gallery.ts';
import { drawDesign, renderMail } from '#service/areas/mail/design/render-mail.ts';
import { textPartOf } from '#service/areas/mail/design/text-part.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/**
 * Finds links to web addresses and those that begin with a template tag; others, such as mailto,
 * are passed over. The first group is the address, the second what stands between the tags, over
 * several lines if need be. `matchAll` throws without the g flag, and it works on a copy, so
 * sharing this constant between calls keeps no position.
 */
const LINK = /<a\b[^>]*?\shref="((?:https?:|\{\{)[^"]+)"[^>]*>(.*?)<\/a>/gis;

/** What was sent. Of a scheduled campaign, what will be. */
export function contentsOf(company: CompanyContext, campaign: StoredCampaign): SentContent[] {
  // Without a launch there is nothing to draw and the list is empty, as for a draft that has never
  // been started.
  if (campaign.status !== 'scheduled') return sentContentOf(company, campaign.id);
  // Without a test `variantsOf` gives one variant, so `b` is undefined and `drawn` leaves it out.
  const [a, b] = variantsOf(campaign).map((variant) => contentOf(company, campaign, variant));
  return drawn(company, { a, b });
}

function sentContentOf(company: CompanyContext, campaignId: string): SentContent[] {
  return drawn(company, launchesOf(company).find(campaignId)?.contents ?? {});
}

/** As an example reader would see it, whose link to unsubscribe leads nowhere. */
function drawn(
  company: CompanyContext,
  { a, b }: Partial<Record<'a' | 'b', MailContent | undefined>>,
): SentContent[] {
  const draw = (variant: 'a' | 'b', { design }: MailContent) => {
    // The example reader follows the direction of the design: Arabic values for right to left,
    // English ones for everything else.
    const language = design.direction === 'rtl' ? 'ar' : 'en';
    const { subject, html } = renderMail({
      design,
      kind: 'marketing',
      company: mailingCompanyOf(company),
      values: exampleValues(language),
    });
    return { variant, subject, html };
  };
  return [...(a ? [draw('a', a)] : []), ...(b ? [draw('b', b)] : [])];
}

/** What readers see of each designed address: the words of its link, or of the picture in it. */
export function linkLabels(company: CompanyContext, campaignId: string): Map<string, string> {
  const { a, b } = launchesOf(company).find(campaignId)?.contents ?? {};
  const own = { company: mailingCompanyOf(company), origin: company.origin };
  const links = [a, b].flatMap((content) =>
    content ? [...drawDesign({ ...own, design: content.design }).html.matchAll(LINK)] : [],
  );
  const labels = new Map<string, string>();
  for (const [, address = '', content = ''] of links) {
    // The address comes out of an HTML attribute, where characters such as the ampersand are
    // escaped. `linksOf` looks labels up by the designed address, and an escaped key would not be
    // found.
    const url = unescaped(address);
    const label = textPartOf(content);
    // The first useful label wins, and A is read before B. With a picture that gives no text, then
    // the words Shop now, then Our offers, all on one address, the label is Shop now. A text that
    // only repeats the address is no label.
    if (label && label !== url && !labels.has(url)) labels.set(url, label);
  }
  return labels;
}
