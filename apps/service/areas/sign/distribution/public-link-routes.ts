/*
 * Answers the calls that list, create, change and delete public signing links. Each requires the
 * right to create, and the two that name a link also pass through openLink, which checks
 * organization and ownership. Deleting only stamps a time on the record: the list then leaves it
 * out and changes to it are refused. The other three calls answer with one view, put together per
 * request from the link, its template and its envelopes.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { DISTRIBUTION_CALLS } from '#contracts/sign/distribution-calls.ts';
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { envelopesOf } from '#service/areas/sign/envelopes.ts';
import {
  newSlug,
  publicLinkState,
  publicLinksIn,
  type StoredPublicLink,
  submissionsOf,
} from '#service/areas/sign/public-links.ts';
import { templatesOf } from '#service/areas/sign/templates.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { forbidden, notFound } from '#service/frame/refusals.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { openTemplateForMany } from './template-use.ts';

export function servePublicLinks(company: Hono<ServiceEnv>): void {
  const serve = serving(company, DISTRIBUTION_CALLS);
  const creates = requires('sign.create');

  serve('GET sign/public-links', creates, (c) => ({
    items: publicLinksIn(c.var)
      .where({ organizationId: c.var.organizationId }, { orderBy: 'createdAt', descending: true })
      .filter(({ archivedAt }) => !archivedAt)
      .map((link) => linkView(c.var, link)),
  }));

  serve('POST sign/public-links', creates, (c, { input }) => {
    // Called for its checks alone; the template it returns is not needed. It must come before the
    // save, or a link could be stored whose role or recipients the template does not allow.
    openTemplateForMany(c.var, { ...input, roleId: input.publicRoleId });
    // The input is spread first, so the values set here win over anything of the same name in it.
    const link = publicLinksIn(c.var).save({
      ...input,
      id: randomUUID(),
      organizationId: c.var.organizationId,
      slug: newSlug(),
      version: 1,
      status: 'active',
      createdBy: c.var.account.id,
      createdAt: timestamp(c.var.clock),
      archivedAt: null,
    });
    return linkView(c.var, link);
  });

  // The version is split off because revise takes it apart from the changes.
  serve('PATCH sign/public-links/:id', creates, (c, { id, input: { version, ...changes } }) => {
    const link = openLink(c.var, id);
    if (link.archivedAt) throw notFound();
    return linkView(c.var, publicLinksIn(c.var).save(revise(link, version, changes)));
  });

  serve('DELETE sign/public-links/:id', creates, (c, { id }) => {
    // Deleting twice succeeds and keeps the first time.
    const archivedAt = openLink(c.var, id).archivedAt ?? timestamp(c.var.clock);
    publicLinksIn(c.var).update(id, { archivedAt });
    return { deleted: true };
  });
}

function openLink(caller: MemberContext, id: string): StoredPublicLink {
  // A link of another organization looks as if it did not exist. Within the organization, someone
  // else's link is forbidden unless the caller may update.
  const link = publicLinksIn(caller).get(id);
  if (link.organizationId !== caller.organizationId) throw notFound();
  if (link.createdBy !== caller.account.id && !may(caller, 'sign.update')) throw forbidden();
  return link;
}

function linkView(company: CompanyContext, link: StoredPublicLink): PublicSigningLink {
  const { id, version, name, intro, locale, templateId, status, slug } = link;
  // The template may be gone; its name and the role's label then become empty text and the link is
  // still listed.
  const template = templatesOf(company).find(templateId);
  return {
    ...{ id, version, name, intro, locale, templateId, status, slug },
    maxSubmissions: link.maxSubmissions,
    expiresAt: link.expiresAt,
    templateName: template?.name ?? '',
    roleLabel: template?.roles.find((role) => role.id === link.publicRoleId)?.label ?? '',
    state: publicLinkState(company, link),
    submissions: submissionsOf(company, link),
    completed: envelopesOf(company).count({ originId: id, status: 'completed' }),
    url: `${company.origin}/sign/p/${slug}`,
  };
}
