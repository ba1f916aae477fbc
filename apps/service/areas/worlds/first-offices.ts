/*
 * Gives a company its offices. Each path ends in addOffice, which creates the world from a plan
 * and makes it the company's default when there is none yet. The sample offices and a company's
 * first office differ only in the details and the plan they hand over.
 */
import { createTestOffice } from '#rules/office/test-office.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { templateDocument } from './templates.ts';
import { createWorld, type World } from './worlds.ts';

/** The sample company's small second office, which several browsers can draw at once. */
export const SAMPLE_STUDIO_ID = sampleId('world studio');

export function addSampleOffices(company: CompanyContext): void {
  // Comes before the studio: in a company without a default, the first office added becomes it.
  addFirstOffice(company, 'vk-headquarters', SAMPLE_OFFICE_ID);
  addOffice(company, { id: SAMPLE_STUDIO_ID, name: 'Studio', slug: 'studio' }, createTestOffice());
}

export function addFirstOffice(company: CompanyContext, templateKey: string, id?: string): World {
  const { name } = companiesIn(company).get(company.organizationId);
  // Without an id the spread adds no key at all, so createWorld gets no id field. A company named
  // Acme gets "Acme HQ".
  const details = { ...(id && { id }), name: `${name} HQ`, slug: 'hq' };
  return addOffice(company, details, templateDocument(templateKey));
}

/** The company's address leads to its first. */
export function addOffice(
  company: CompanyContext,
  details: Parameters<typeof createWorld>[1],
  plan: WorldDocument,
): World {
  const { id, defaultWorldId } = companiesIn(company).get(company.organizationId);
  const office = createWorld(company, details, plan);
  if (!defaultWorldId) companiesIn(company).update(id, { defaultWorldId: office.id });
  return office;
}
