/*
 * Shows one status line with an icon, a reason picked from the text table and, if mail is
 * hindered, the known date and source.
 */
import { MailCheck, MailX } from 'lucide-react';
import type { Contact } from '#contracts/mail/audience/contacts.ts';
import { CONTACT_TEXTS, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';

/** Whether marketing mail reaches this person now, and if not, why. */
export function ReachLine({ contact }: { contact: Contact }) {
  const { t, language } = useContactText();
  const { since, source } = contact.reach ?? {};
  const key = hindranceKey(contact);
  // Missing parts are filtered out before joining, so a lone source shows without a separator.
  const details = [since && formatWorkDate(since, language), source && isolateText(source)];
  const known = details.filter(Boolean).join(' · ');
  return (
    <p className="mail-reach" role="status" data-reached={!key}>
      {key ? <MailX /> : <MailCheck />}
      <span>
        {t(key ?? 'reach_yes')}
        {key && known && ` ${known}`}
      </span>
    </p>
  );
}

/** The status alone tells enough where the service says no more. */
function hindranceKey({ status, reach }: Contact) {
  // A null hindrance means mail arrives. Without reach, a bounced contact becomes NOT_SUBSCRIBED,
  // which the next step turns into reach_bounced; a key with no text ends as reach_no.
  const hindrance = reach ? reach.hindrance : status === 'subscribed' ? null : 'NOT_SUBSCRIBED';
  if (!hindrance) return undefined;
  const key = `reach_${hindrance === 'NOT_SUBSCRIBED' ? status : hindrance}`;
  return CONTACT_TEXTS.has(key) ? key : 'reach_no';
}
