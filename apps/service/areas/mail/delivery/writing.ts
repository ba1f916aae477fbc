/*
 * Turns one stored mail and its content into the message for the outbox, with the subject,
 * tracking and links that belong to it. writeMail renders first, then rewrites the links if clicks
 * are followed, then adds what follows the opening, so each step works on the HTML of the step
 * before. mailingCompanyOf also serves the design previews and the unsubscribe pages, so a change
 * to it shows there too.
 */
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { mergeValuesOf } from '#service/areas/mail/audience/contacts/merge-values.ts';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import type { MailingCompany } from '#service/areas/mail/design/rendering.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import type { OutgoingMessage } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { MailContent } from './deliver.ts';
import type { StoredMail } from './mails.ts';
import { followLinks, followOpening, readerAddress } from './tracking.ts';

interface WrittenMail extends Pick<StoredMail, 'subject' | 'tracking' | 'links' | 'designedLinks'> {
  letter: OutgoingMessage;
}

/** The mail as this one person gets it. */
export function writeMail(
  company: CompanyContext,
  mail: StoredMail,
  { from, replyTo, design, values, text: plainText, keepsTags, ...wishes }: MailContent,
): WrittenMail {
  const settings = mailSettingsOf(company);
  const addressOf = readerAddress(company, mail.id);
  const unsubscribe = addressOf('unsubscribe');
  // Later spreads win: given values replace those of the contact, and the two addresses come last
  // so that neither can replace them. With keepsTags the contact's values are left out.
  const { subject, text, html, designed } = renderMail({
    design,
    text: plainText,
    kind: mail.kind,
    company: mailingCompanyOf(company),
    origin: company.origin,
    keepsUnknown: keepsTags,
    values: {
      ...(!keepsTags && mergeValuesOf(findContact(company, mail.email) ?? mail)),
      ...values,
      unsubscribe_url: unsubscribe,
      preference_url: addressOf('preferences'),
    },
  });
  // A wish replaces both settings as a whole and is not mixed with them.
  const tracking = wishes.tracking ?? {
    opens: settings.openTracking,
    clicks: settings.clickTracking,
  };
  // Whatever followLinks returns besides the HTML is gathered in links and spread into the result
  // below.
  const { html: followed, ...links } = tracking.clicks
    ? followLinks(html, addressOf, designed)
    : { html, links: [] };
  return {
    subject,
    tracking,
    ...links,
    letter: {
      channel: 'mail',
      to: mail.email,
      from: `${from.name} <${from.email}>`,
      ...(replyTo && { replyTo }),
      subject,
      text,
      html: tracking.opens ? followOpening(followed, addressOf) : followed,
      ...(mail.kind === 'marketing' && { headers: oneClick(unsubscribe), link: unsubscribe }),
    },
  };
}

/** With these, mail programs show a button of their own that unsubscribes. */
function oneClick(address: string): Record<string, string> {
  // The unsubscribe route takes both kinds of request at this address: a GET shows a page, a POST
  // leaves at once.
  return {
    'List-Unsubscribe': `<${address}>`,
    'List-Unsubscribe-Post': 'List-Unsubscribe=One-Click',
  };
}

/** Who the renderer names below every mail. */
export function mailingCompanyOf(company: CompanyContext): MailingCompany {
  const { companyAddress, footerText, poweredByBadge } = mailSettingsOf(company);
  return {
    name: publicNameOf(companiesIn(company).get(company.organizationId)),
    address: companyAddress,
    footerText,
    poweredBy: poweredByBadge,
  };
}
