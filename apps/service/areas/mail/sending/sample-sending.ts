/*
 * Fills a company with sample sending domains and senders. Domains pass through the create, check
 * and accept functions imported from domains.ts, while senders are written straight into their
 * collection with the address state given here. Ids are derived from the domain name or email
 * address, so the exported default sender id matches the record that is saved later.
 */
import { type StoredSender, sendersOf } from '#service/areas/mail/senders.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { DnsBehaviour } from './dns-stand-in.ts';
import { acceptDomain, checkDomain, newDomain, sendingDomainsOf } from './domains.ts';

type SampleSender = Pick<StoredSender, 'name' | 'email' | 'address'>;

const SENDERS: SampleSender[] = [
  { name: 'Cedar & Palm', email: 'studio@sample.example', address: 'unasked' },
  { name: 'Salma from Cedar & Palm', email: 'care@sample.example', address: 'unasked' },
  { name: 'سيدار آند بالم', email: 'news@news.sample.example', address: 'unasked' },
  { name: 'Cedar & Palm Workshops', email: 'cedarpalm@mail.example', address: 'asked' },
];

/** The default sender. Campaigns and automations of the sample come from it. */
export const SAMPLE_SENDER_ID = sampleId('mail sender studio@sample.example');

export function addSampleSending(company: CompanyContext): void {
  addDomain(company, 'sample.example', { daysAgo: 90, looks: 2 });
  addDomain(company, 'cedarpalm.example', { daysAgo: 12, looks: 1, behaviour: 'taken' });
  addDomain(company, 'news.sample.example', { daysAgo: 1, looks: 0 });

  // The position sets the age: index 0 is dated 80 days before the company's clock, index 3 77
  // days before. Only index 0 is preferred, so the first entry of SENDERS must stay the one
  // SAMPLE_SENDER_ID is built from.
  for (const [index, sender] of SENDERS.entries())
    sendersOf(company).save({
      ...sender,
      id: sampleId(`mail sender ${sender.email}`),
      createdAt: timestamp(company.clock, (index - 80) * DAY_MS),
      isPreferred: index === 0,
    });
}

function addDomain(
  company: CompanyContext,
  name: string,
  {
    daysAgo,
    looks,
    behaviour = 'usual',
  }: { daysAgo: number; looks: number; behaviour?: DnsBehaviour },
): void {
  const id = sampleId(`mail domain ${name}`);
  const createdAt = timestamp(company.clock, -daysAgo * DAY_MS);
  // The fixed id and the earlier date stand after the spread so that they replace whatever
  // newDomain set.
  const added = { ...newDomain(company, name), id, createdAt, behaviour };
  let domain = sendingDomainsOf(company).save(added);
  // Each check works on the record the previous one returned. With looks at 0 the saved record
  // goes to acceptDomain unchecked.
  for (let look = 0; look < looks; look++) domain = checkDomain(company, domain);
  acceptDomain(company, domain);
}
