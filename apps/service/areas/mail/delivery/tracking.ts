import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { mailsOf } from './mails.ts';

/** Of a link in rendered HTML, where quotes and angle brackets are always escaped. */
const WEB_LINK = /(<a\b[^>]*?\shref=")(https?:[^"]+)(")/gi;

/** The address of what a mail's reader can do. Nobody can make one up for another's mail. */
export function readerAddress(company: CompanyContext, mailId: string) {
  const token = company.dataKey.lock(`${company.organizationId} ${mailId}`);
  return (action: string) => `${company.origin}/local/mail/${action}/${token}`;
}

/** The token in the address is all that a reader has. */
export function findMail(service: ServiceContext, token: string) {
  const [organizationId = '', ...mailId] = service.dataKey.unlock(token)?.split(' ') ?? [];
  const company: CompanyContext = { ...service, organizationId };
  const mail = mailsOf(company).find(mailId.join(' '));
  return mail && { company, mail };
}

interface FollowedMail {
  html: string;
  /** Where each one leads. */
  links: string[];
  /** The same as they stand in the design. */
  designedLinks: string[];
}

/** Leads the links through the service, which counts them. `designed` is what the renderer filled. */
export function followLinks(
  html: string,
  addressOf: (action: string) => string,
  designed: ReadonlyMap<string, string>,
): FollowedMail {
  const links: string[] = [];
  const designedLinks: string[] = [];
  const address = addressOf('link');
  const [ownPages = ''] = address.split('link/');
  const followed = html.replace(WEB_LINK, (whole, start: string, escaped: string, end: string) => {
    const link = unescaped(escaped);
    // Leaving is no sign of interest.
    if (link.startsWith(ownPages)) return whole;
    if (!links.includes(link)) {
      links.push(link);
      designedLinks.push(unescaped(designed.get(escaped) ?? escaped));
    }
    const place = links.indexOf(link);
    return `${start}${address}?to=${place}${end}`;
  });
  return { html: followed, links, designedLinks };
}

export const unescaped = (address: string) => address.replaceAll('&amp;', '&');

/** An invisible picture, whose loading tells that the mail was opened. */
export function followOpening(html: string, addressOf: (action: string) => string): string {
  const picture = `<img src="${addressOf('opened')}" alt="" width="1" height="1" />`;
  const end = html.lastIndexOf('</body>');
  return end < 0 ? html + picture : html.slice(0, end) + picture + html.slice(end);
}
