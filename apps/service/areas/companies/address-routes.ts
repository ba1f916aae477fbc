/*
 * Lets a company change the words in its web address, and turns such a path back into a company
 * and an office. The writing routes check the body, make the change, log it and answer with
 * `addressOf`, which reads the records again and so shows the new state. `resolvePath` works
 * without a member and accepts former words as well as present ones.
 */
import type { Hono } from 'hono';
import { z } from 'zod';
import type { CompanyAddress, PathResolution } from '#contracts/company/addresses.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { forEveryMember, requires, type ServiceEnv } from '#service/frame/route.ts';
import { logAudit } from '#service/records/audit.ts';
import { domainsOf } from './domains.ts';
import { changeSlug, findCompanyBySlug, Slug } from './slugs.ts';

const SlugBody = z.object({ slug: Slug });
const DefaultWorldBody = z.object({ worldId: z.string() });

export function serveAddress(company: Hono<ServiceEnv>): void {
  const managesSettings = requires('people.admin', 'company.settings.manage');

  company.get('/address', forEveryMember, (c) => c.json(addressOf(c.var)));

  company.put('/address/slug', managesSettings, async (c) => {
    const { slug } = SlugBody.parse(await c.req.json());
    // The change comes before the log, so a refused slug throws and leaves no audit entry.
    changeSlug(c.var, c.var.company, slug);
    logAudit(c.var, 'address.changed', `company:${c.var.organizationId}`, slug);
    return c.json(addressOf(c.var));
  });

  company.put('/address/default-world', managesSettings, async (c) => {
    const { worldId } = DefaultWorldBody.parse(await c.req.json());
    const { id: defaultWorldId, name } = worldsOf(c.var).get(worldId);
    companiesIn(c.var).update(c.var.organizationId, { defaultWorldId });
    logAudit(c.var, 'address.default_world_changed', `world:${defaultWorldId}`, name);
    return c.json(addressOf(c.var));
  });

  company.put('/worlds/:worldId/slug', managesSettings, async (c) => {
    const { slug } = SlugBody.parse(await c.req.json());
    const worlds = worldsOf(c.var);
    const world = worlds.get(c.req.param('worldId'));
    // Compares present slugs only and leaves out the world itself, so saving the same slug again
    // is allowed, and another world's former slug may be taken.
    if (worlds.where({ slug }).some(({ id }) => id !== world.id)) {
      throw conflict('SLUG_TAKEN', 'Another world has this address.');
    }
    // Renaming 'hq' to 'main' stores ['hq']; going back to 'hq' stores ['main']. Filtering out the
    // new slug also keeps the list free of repeats, and covers a world that had no slug yet.
    const used = [...(world.formerSlugs ?? []), world.slug ?? slug];
    worlds.save({ ...world, slug, formerSlugs: used.filter((former) => former !== slug) });
    logAudit(c.var, 'address.world_changed', `world:${world.id}`, `${world.name} · ${slug}`);
    return c.json(addressOf(c.var));
  });
}

/** `path` is a company's word, or that, a slash and a world's word. */
export function resolvePath(context: ServiceContext, path: string): PathResolution {
  // 'cedar/hq/more' leaves 'more' in `surplus` and is refused, while 'cedar/' has an empty second
  // word and leads to the default world.
  const [slug = '', worldSlug, ...surplus] = path.split('/');
  const company = findCompanyBySlug(context, slug);
  if (!company || surplus.length > 0) throw notFound();
  const scope = { ...context, organizationId: company.id };
  const worldId = worldSlug ? findWorldBySlug(scope, worldSlug)?.id : company.defaultWorldId;
  // An unknown world is refused, but a company without a default world still resolves, with
  // `worldId` undefined.
  if (worldSlug && !worldId) throw notFound();
  return {
    organizationId: company.id,
    worldId: worldId ?? undefined,
    canonicalSlug: company.slug === slug ? undefined : company.slug,
  };
}

/**
 * Present slugs of all worlds are tried before any former one, so a world that takes over a word
 * wins it.
 */
function findWorldBySlug(company: CompanyContext, slug: string) {
  const worlds = worldsOf(company).all();
  return (
    worlds.find((world) => world.slug === slug) ??
    worlds.find((world) => world.formerSlugs?.includes(slug))
  );
}

function addressOf(company: CompanyContext): CompanyAddress {
  const { slug, slugUpdatedAt, defaultWorldId } = companiesIn(company).get(company.organizationId);
  const worlds = worldsOf(company).all();
  return {
    appHost: new URL(company.origin).host,
    slug,
    slugUpdatedAt,
    defaultWorldId,
    worlds: worlds.map(({ id, name, slug }) => ({
      id,
      name,
      status: 'published',
      slug: slug ?? null,
    })),
    domains: domainsOf(company),
  };
}
