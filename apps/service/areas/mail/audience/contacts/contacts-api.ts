import type { Hono } from 'hono';
import { ReportedContact } from '#contracts/mail/audience/contact-calls.ts';
import { acceptConsent } from '#service/areas/mail/audience/consent/consent.ts';
import { companyOfKey } from '#service/areas/mail/transactional/api-keys.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { addContact, supplementContact } from './contact-writing.ts';
import { findContact, type StoredContact } from './contacts.ts';

/** For a company's own software, which brings an API key in place of a session. */
export function serveContactsApi(api: Hono<PublicEnv>): void {
  api.put('/mail/v1/contacts', forAnybody, async (c) => {
    const company = companyOfKey(c.var, c.req.raw, 'mail.contacts.write');
    const { email, consentSource, ...profile } = ReportedContact.parse(await c.req.json());
    const former = findContact(company, email);
    // A shop reports all its customers again and again: only a member knows who is wanted back.
    if (former?.archived) return c.json({ id: former.id, status: 'archived' });
    const said = consentSource ? 'yes' : undefined;
    const given = { source: consentSource ?? '', said } as const;
    const status = consentSource ? 'subscribed' : 'pending';
    const contact = former
      ? supplementContact(
          company,
          withoutEnded(acceptConsent(company, former, given), profile.attributes),
          profile,
        )
      : addContact(company, email, profile, { source: 'api', status, consentSource, said });
    return c.json({ id: contact.id, status: contact.status });
  });
}

/** Null says that the person no longer has the attribute; what is left out stays. */
function withoutEnded(
  contact: StoredContact,
  reported: StoredContact['attributes'] = {},
): StoredContact {
  const kept = Object.entries(contact.attributes).filter(([key]) => reported[key] !== null);
  return { ...contact, attributes: Object.fromEntries(kept) };
}
