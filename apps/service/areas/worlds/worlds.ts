import { randomUUID } from 'node:crypto';
import type { PublishedWorld, WorldRow } from '#contracts/office/worlds.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { logoUrlOf, publicNameOf } from '#service/areas/companies/brand.ts';
import { type Company, companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';

/** One office of a company. */
export interface World extends WorldRow {
  /** Of the published snapshot. It only ever rises. */
  version: number;
  publishedAt: string;
  /** They lead here until another office takes them: people may be standing at one. */
  formerSlugs?: string[];
}

/** On the brand wall of a company that has no logo yet. */
const PRODUCT_SYMBOL = '/brand/velkari-symbol-256.webp';

export const worldsOf = companyCollection<World>('worlds');

// Apart from the worlds, so that listing them does not read megabytes.
const snapshotsOf = companyCollection<{ id: string; document: WorldDocument }>('world-snapshots');

/** Under the company's own name, logo and colour. */
export function publishedWorld(
  company: CompanyContext,
  worldId: string,
): PublishedWorld<WorldDocument> {
  const { document } = snapshotsOf(company).get(worldId);
  const companyTheme = themeOf(companiesIn(company).get(company.organizationId), document);
  return { snapshot: { ...document, companyTheme }, version: document.version };
}

export function createWorld(
  company: CompanyContext,
  details: Pick<World, 'name'> & Partial<WorldRow>,
  document: WorldDocument,
): World {
  const publishedAt = timestamp(company.clock);
  const world = { id: randomUUID(), ...details, version: 1, publishedAt };
  return saveWorld(company, world, { ...document, name: world.name });
}

/** The next version of a world, not saved yet. Refused when somebody has published meanwhile. */
export function nextVersion(company: CompanyContext, world: World, seenVersion: number): World {
  return revise(world, seenVersion, { publishedAt: timestamp(company.clock) });
}

/** Everybody inside hears of it. */
export function publishWorld(company: CompanyContext, next: World, document: WorldDocument): void {
  const { organizationId, events } = company;
  saveWorld(company, next, inOwnColour(company, next.id, document));
  events.emit('worldPublished', { organizationId, worldId: next.id });
}

export function removeWorld(company: CompanyContext, worldId: string): void {
  worldsOf(company).remove(worldId);
  snapshotsOf(company).remove(worldId);
  company.store.emptyJournal();
}

/** Whatever the plan says: it may come from a template, or from another company's file. */
function themeOf(owner: Company, { companyTheme }: WorldDocument): WorldDocument['companyTheme'] {
  return {
    ...companyTheme,
    companyName: publicNameOf(owner),
    companyLogo: logoUrlOf(owner) ?? PRODUCT_SYMBOL,
    primaryColor: owner.accent || companyTheme.primaryColor,
  };
}

/** A draft began as `publishedWorld` gave it, but the company's colour may be cleared later. */
function inOwnColour(company: CompanyContext, worldId: string, draft: WorldDocument) {
  const { accent } = companiesIn(company).get(company.organizationId);
  if (draft.companyTheme.primaryColor !== accent) return draft;
  const { primaryColor } = snapshotsOf(company).get(worldId).document.companyTheme;
  return { ...draft, companyTheme: { ...draft.companyTheme, primaryColor } };
}

/** A draft may come from a template, a file or another office: whose it is, is decided here. */
function saveWorld(company: CompanyContext, world: World, document: WorldDocument): World {
  const identity = { worldId: world.id, companyId: company.organizationId, version: world.version };
  snapshotsOf(company).save({ id: world.id, document: { ...document, ...identity } });
  return worldsOf(company).save(world);
}
