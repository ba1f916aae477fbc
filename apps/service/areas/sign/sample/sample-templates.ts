/*
 * Fills a company with sample templates, each made from one of the sample papers. A template has
 * roles where an envelope has people, so the ids of the roles are handed to `paperWithFields` as
 * its signers.
 */
import { templatesOf } from '#service/areas/sign/templates.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { paperWithFields } from './sample-papers.ts';

/**
 * `as const` keeps each `paper` a literal, which `paperWithFields` demands.
 */
const TEMPLATES = [
  {
    paper: 'design',
    name: 'Design agreement',
    description: 'Our standard terms, in three stages.',
    roles: ['Client', 'Cedar & Palm'],
    daysAgo: 90,
  },
  {
    paper: 'confidentiality',
    name: 'Confidentiality agreement',
    description: 'For suppliers and freelancers, before they see any drawings.',
    roles: ['Partner'],
    daysAgo: 40,
  },
  {
    paper: 'employment',
    name: 'Employment agreement',
    description: 'Full time, with three months of trial.',
    roles: ['Employee'],
    daysAgo: 21,
  },
] as const;

export function addSampleTemplates(company: CompanyContext): void {
  for (const { paper, name, description, roles: labels, daysAgo } of TEMPLATES) {
    // The position is part of the id, as in "sign role design 2", so two roles of one paper
    // differ. Routing also counts from 1.
    const roles = labels.map((label, index) => ({
      id: sampleId(`sign role ${paper} ${index + 1}`),
      role: 'signer' as const,
      label,
      routingOrder: index + 1,
      witnessFor: null,
    }));
    // The spread brings the documents and the fields, whose `recipientId` is the id of a role
    // above.
    templatesOf(company).save({
      id: sampleId(`sign template ${paper}`),
      name,
      description,
      roles,
      ...paperWithFields(
        company,
        paper,
        roles.map(({ id }) => id),
      ),
      version: 1,
      locale: 'en',
      attachmentRequests: [],
      createdBy: samplePerson('admin').accountId,
      updatedAt: timestamp(company.clock, -daysAgo * DAY_MS),
    });
  }
}
