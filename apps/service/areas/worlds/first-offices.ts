import { readFileSync } from 'node:fs';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { WorldSerializer } from '#world/model/format/world-codec.ts';
import { createTestOffice } from '#world/model/test-office.ts';
import type { WorldDocument } from '#world/model/world-document.ts';
import { createWorld } from './worlds.ts';

/** The sample company's small second office, which several browsers can draw at once. */
export const SAMPLE_STUDIO_ID = sampleId('world studio');

const HEADQUARTERS_TEMPLATE = new URL(
  '../../../web/public/worlds/templates/vk-headquarters.json',
  import.meta.url,
);

let headquarters: WorldDocument | undefined;

export function addFirstOffice(company: CompanyContext): void {
  const { organizationId } = company;
  const { name } = companiesIn(company).get(organizationId);
  const fixedId = organizationId === SAMPLE_COMPANY_ID && { id: SAMPLE_OFFICE_ID };
  headquarters ??= readHeadquarters();
  const details = { ...fixedId, name: `${name} HQ`, slug: 'hq' };
  const office = createWorld(company, details, branded(headquarters, name));
  companiesIn(company).update(organizationId, { defaultWorldId: office.id });
}

export function addSampleStudio(company: CompanyContext): void {
  const { name } = companiesIn(company).get(company.organizationId);
  const details = { id: SAMPLE_STUDIO_ID, name: 'Studio', slug: 'studio' };
  createWorld(company, details, branded(createTestOffice(), name));
}

function readHeadquarters(): WorldDocument {
  return WorldSerializer.deserialize(readFileSync(HEADQUARTERS_TEMPLATE, 'utf8'));
}

function branded(document: WorldDocument, companyName: string): WorldDocument {
  return { ...document, companyTheme: { ...document.companyTheme, companyName } };
}
