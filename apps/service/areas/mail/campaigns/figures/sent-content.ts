import type { SentContent } from '#contracts/mail/campaigns/campaign-recipients.ts';
import { launchesOf } from '#service/areas/mail/campaigns/sending/launches.ts';
import type { MailContent } from '#service/areas/mail/delivery/deliver.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { exampleValues } from '#service/areas/mail/design/gallery/gallery.ts';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import { textPartOf } from '#service/areas/mail/design/text-part.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const LINK = /<a\b[^>]*?\shref="(https?:[^"]+)"[^>]*>(.*?)<\/a>/gis;

/** As an example reader would see it, whose link to unsubscribe leads nowhere. */
export function sentContentOf(company: CompanyContext, campaignId: string): SentContent[] {
  const { a, b } = launchesOf(company).find(campaignId)?.contents ?? {};
  const draw = (variant: 'a' | 'b', { design }: MailContent) => {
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

/** What readers see of each address: the words of its link, or of the picture in it. */
export function linkLabels(company: CompanyContext, campaignId: string): Map<string, string> {
  const links = sentContentOf(company, campaignId).flatMap(({ html }) => [...html.matchAll(LINK)]);
  const labels = new Map<string, string>();
  for (const [, address = '', content = ''] of links) {
    const url = address.replaceAll('&amp;', '&');
    const label = textPartOf(content);
    if (label && label !== url && !labels.has(url)) labels.set(url, label);
  }
  return labels;
}
