/*
 * Fills a sample company with two batches and its public links. One batch is built backwards from
 * agreements that the sample already has and is marked completed; the other is saved as a draft
 * from a short list. The template and the envelopes are looked up by fixed sample ids and not
 * created here, so they have to be stored before addSampleDistribution runs.
 */
import { batchesOf, rowsOf, saveDraftBatch } from '#service/areas/sign/distribution/batches.ts';
import { readRecipientList } from '#service/areas/sign/distribution/recipient-list.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import { newSlug, publicLinksIn } from '#service/areas/sign/public-links.ts';
import { templatesOf } from '#service/areas/sign/templates.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';
import { STORIES } from './sample-stories.ts';

const TEMPLATE_ID = sampleId('sign template confidentiality');
const ROLE_ID = sampleId('sign role confidentiality 1');

/**
 * The rows are uneven: the first and the last share an address, the third has no @ sign, and Trade
 * is a column beyond name, email and language.
 */
const FREELANCERS = `name,email,language,Trade
Maya Haddad,maya@haddad-studio.example,en,Photography
سامي الخطيب,sami@khatib.example,ar,Calligraphy
Tomás Ferreira,tomas.ferreira.example,en,3D renders
Priya Nair,priya@nair-lighting.example,en,Lighting
Maya Haddad,maya@haddad-studio.example,en,Styling`;

const LINKS = [
  {
    name: 'Before your studio visit',
    intro: 'You will see drawings that are not public yet. Please sign before you come.',
    locale: 'en',
    status: 'active',
    maxSubmissions: null,
    daysAgo: 12,
    daysLeft: null,
  },
  {
    name: 'ملتقى الموردين',
    intro: 'يرجى توقيع اتفاقية السرية قبل الحضور.',
    locale: 'ar',
    status: 'paused',
    maxSubmissions: 40,
    daysAgo: 20,
    daysLeft: 45,
  },
] as const;

export function addSampleDistribution(company: CompanyContext): void {
  addSentBatch(sampleActor(company, 'manager', { daysAgo: 45 }));
  addBatch(
    sampleActor(company, 'owner', { daysAgo: 1 }),
    'owner',
    'Freelancers, next season',
    FREELANCERS,
  );
  // The two day counts are taken out here so that they are not stored with the link; they only
  // serve to work out its dates.
  for (const { daysAgo, daysLeft, ...terms } of LINKS) {
    // The id hangs on the locale, so a further link needs a locale of its own or it would share an
    // id. A daysLeft of null stays null and means no expiry; 45 puts it 45 days after the
    // company's clock.
    publicLinksIn(company).save({
      ...terms,
      id: sampleId(`sign link ${terms.locale}`),
      organizationId: company.organizationId,
      slug: newSlug(),
      version: 1,
      templateId: TEMPLATE_ID,
      publicRoleId: ROLE_ID,
      fixedRecipients: [],
      createdBy: samplePerson('owner').accountId,
      createdAt: timestamp(company.clock, -daysAgo * DAY_MS),
      expiresAt: daysLeft && timestamp(company.clock, daysLeft * DAY_MS),
      archivedAt: null,
    });
  }
}

/**
 * The id comes from the name, so two batches in one company need different names.
 */
function addBatch(sender: CompanyContext, by: SampleKey, name: string, csv: string) {
  const template = templatesOf(sender).get(TEMPLATE_ID);
  const terms = {
    id: sampleId(`sign batch ${name}`),
    name,
    createdBy: samplePerson(by).accountId,
    bulkRoleId: ROLE_ID,
    fixedRecipients: [],
    allowEdits: false,
  };
  const list = readRecipientList(csv, { fields: template.fields, roleId: ROLE_ID });
  return saveDraftBatch(sender, template, terms, list);
}

/** Its agreements are the manager's confidentiality agreements among the sample's own. */
function addSentBatch(manager: CompanyContext): void {
  // Drafts are left out because the rows made from these agreements are marked as sent.
  const agreements = Object.entries(STORIES)
    .filter(
      ([, { paper, by, end }]) =>
        paper === 'confidentiality' && by === 'manager' && end !== 'draft',
    )
    .map(([key]) => envelopesOf(manager).get(sampleId(`envelope ${key}`)));
  // Only the first recipient of each agreement becomes a line of the list.
  const lines = agreements.map(({ recipients: [first] }) => `${first?.name},${first?.email}`);
  const { id } = addBatch(
    manager,
    'manager',
    'Project confidentiality',
    ['name,email', ...lines].join('\n'),
  );
  // Rows and agreements are paired by index, row 0 with agreement 0. That needs one row for each
  // line, in the order of the lines.
  for (const [index, row] of rowsOf(manager)
    .where({ batchId: id }, { orderBy: 'position' })
    .entries()) {
    const envelopeId = agreements[index]?.id ?? '';
    // The tie is written on both sides: the envelope names the batch as its origin, and the row
    // names the envelope.
    envelopesOf(manager).update(envelopeId, { originId: id });
    rowsOf(manager).save({ ...row, status: 'sent', envelopeId });
  }
  // Nothing is sent here, so the statuses of the rows and the batch are set directly.
  batchesOf(manager).update(id, { status: 'completed' });
}
