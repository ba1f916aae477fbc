import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { createTestOffice } from '#world/model/test-office.ts';
import type { WorldDocument } from '#world/model/world-document.ts';
import { templateDocument } from './templates.ts';
import { createWorld, type World } from './worlds.ts';

/** The sample company's small second office, which several browsers can draw at once. */
export const SAMPLE_STUDIO_ID = sampleId('world studio');

/** A company whose founder has chosen no office gets the headquarters. */
export function provideFirstOffice(company: CompanyContext): void {
  const { defaultWorldId } = companiesIn(company).get(company.organizationId);
  if (!defaultWorldId) addFirstOffice(company, 'vk-headquarters');
}

export function addFirstOffice(company: CompanyContext, templateKey: string): World {
  const { organizationId } = company;
  const { name } = companiesIn(company).get(organizationId);
  const fixedId = organizationId === SAMPLE_COMPANY_ID && { id: SAMPLE_OFFICE_ID };
  const details = { ...fixedId, name: `${name} HQ`, slug: 'hq' };
  const office = addOffice(company, details, templateDocument(templateKey));
  companiesIn(company).update(organizationId, { defaultWorldId: office.id });
  return office;
}

export function addSampleStudio(company: CompanyContext): void {
  addOffice(company, { id: SAMPLE_STUDIO_ID, name: 'Studio', slug: 'studio' }, createTestOffice());
}

/** Its signs show the company's name. */
export function addOffice(
  company: CompanyContext,
  details: Parameters<typeof createWorld>[1],
  plan: WorldDocument,
): World {
  const companyName = companiesIn(company).get(company.organizationId).name;
  const companyTheme = { ...plan.companyTheme, companyName };
  return createWorld(company, details, { ...plan, companyTheme });
}
