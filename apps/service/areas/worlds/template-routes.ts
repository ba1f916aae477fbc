/*
 * Lets members see the templates on offer and lets those who may manage worlds create an office
 * from one. Creation picks a free slug from the name, fetches the template's document and passes
 * both to addOffice, which may also make the new office the company's default.
 */
import type { Hono } from 'hono';
import { WORLD_CALLS } from '#contracts/office/world-calls.ts';
import { forEveryMember, may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { freeSlug } from '#service/frame/slugs.ts';
import { addOffice } from './first-offices.ts';
import { offeredTemplates, templateDocument } from './templates.ts';
import { worldsOf } from './worlds.ts';

/** For names without a Latin letter or digit. */
const FALLBACK_SLUG = 'office';

export function serveTemplates(company: Hono<ServiceEnv>): void {
  const serve = serving(company, WORLD_CALLS);

  // The template's key goes out as its id, and its category is held back.
  serve('GET world-templates', forEveryMember, (c) => ({
    templates: offeredTemplates().map(({ key, category: _, ...offer }) => ({ id: key, ...offer })),
    worlds: { used: worldsOf(c.var).all().length },
    canCreate: may(c.var, 'world.manage'),
  }));

  // An unknown templateId throws while the arguments are evaluated, before addOffice can create
  // anything.
  serve('POST worlds', requires('world.manage'), (c, { input: { templateId, name } }) => {
    const isTaken = (slug: string) => worldsOf(c.var).where({ slug }).length > 0;
    const slug = freeSlug(name, FALLBACK_SLUG, isTaken);
    const { id } = addOffice(c.var, { name, slug }, templateDocument(templateId));
    return { id, name, slug };
  });
}
