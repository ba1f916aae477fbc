/*
 * Compares the two variants of a test by mails sent, opened and clicked and by conversions. Only
 * mails with the status sent are read, so queued and failed ones count for neither. Conversions
 * don't name a variant here: they are traced through the buyer's contact to the mail that contact
 * got.
 */
import { findContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import type { VariantKey } from '#service/areas/mail/campaigns/sending/launches.ts';
import { conversionsOf } from '#service/areas/mail/conversions.ts';
import { mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { hasClicked, hasOpened } from './engagement-rules.ts';

export interface VariantFigures {
  sent: number;
  uniqueOpens: number;
  uniqueClicks: number;
  conversions: number;
}

/** Of the mails that have left with each variant. */
export function variantFigures(
  company: CompanyContext,
  campaignId: string,
): Record<VariantKey, VariantFigures> {
  const sent = mailsOf(company).where({ source: `campaign ${campaignId}`, status: 'sent' });
  // A conversion has an address, a mail a contact id, so the address is turned into the contact's
  // id first. Without an address or a matching contact nothing usable remains, and `figuresOf`
  // skips the entry. The two variants together can therefore show fewer conversions than the
  // campaign.
  const buyers = conversionsOf(company)
    .where({ campaignId })
    .map(({ email }) => email && findContact(company, email)?.id);
  const of = (key: VariantKey) =>
    figuresOf(
      sent.filter(({ variant }) => variant === key),
      buyers,
    );
  return { a: of('a'), b: of('b') };
}

function figuresOf(
  mails: readonly StoredMail[],
  buyers: readonly (string | undefined)[],
): VariantFigures {
  const readers = new Set(mails.map(({ contactId }) => contactId));
  // Conversions are counted, not buyers: somebody who bought twice stands twice in `buyers` and
  // adds 2.
  return {
    sent: mails.length,
    uniqueOpens: mails.filter(hasOpened).length,
    uniqueClicks: mails.filter(hasClicked).length,
    conversions: buyers.filter((id) => id && readers.has(id)).length,
  };
}
