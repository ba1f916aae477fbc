/*
 * Keeps the history of templates as numbered copies of their content. `keepRevision` writes the
 * next copy and returns the template with the new number, but the caller must save that template
 * itself. The other functions tell a save when a copy is due and whether the present content is in
 * the history yet.
 */
import type { TemplateRevisionDetail } from '#contracts/mail/design/templates.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import type { StoredTemplate } from './templates.ts';

const AUTOSAVES_APART_MS = 5 * MINUTE_MS;

type Content = Pick<
  StoredTemplate,
  'mode' | 'document' | 'html' | 'subject' | 'preheader' | 'direction' | 'language'
>;

interface StoredRevision extends TemplateRevisionDetail, Content {
  templateId: string;
}

export const revisionsOf = companyCollection<StoredRevision>('mail/template-revisions', {
  indexes: [['templateId', 'revision']],
});

export function getRevision(
  company: ActorContext,
  templateId: string,
  revision: string,
): StoredRevision {
  // The number comes as text from the route, while the index holds numbers.
  const [found] = revisionsOf(company).where({ templateId, revision: Number(revision) });
  if (!found) throw notFound();
  return found;
}

/** Puts what the template says now into its history, and gives the template with its number. */
export function keepRevision(
  company: ActorContext,
  template: StoredTemplate,
  { byItself = false } = {},
): StoredTemplate {
  // The id is made of template and number, so a template passed in with an old number would write
  // over an entry that exists.
  const revision = template.revision + 1;
  revisionsOf(company).save({
    id: `${template.id} ${revision}`,
    templateId: template.id,
    revision,
    createdAt: template.updatedAt,
    savedBy: byItself || !company.account ? undefined : { name: company.account.name },
    ...contentOf(template),
  });
  return { ...template, revision };
}

/** Whether the last state of the history is old enough for the next that nobody asked for. */
export function isRevisionDue(company: ActorContext, { id, revision }: StoredTemplate): boolean {
  const latest = revisionsOf(company).find(`${id} ${revision}`);
  const since = company.clock.now() - Date.parse(latest?.createdAt ?? '');
  // Without an entry `since` is NaN and the comparison false, so the missing entry has to be asked
  // for first.
  return !latest || since >= AUTOSAVES_APART_MS;
}

/** Whether the template has been saved since, without a place in the history. */
export function isAheadOfHistory(company: ActorContext, template: StoredTemplate): boolean {
  const latest = revisionsOf(company).find(`${template.id} ${template.revision}`);
  return !latest || !isSameContent(latest, template);
}

export function isSameContent(one: Content, other: Content): boolean {
  // Both sides go through `contentOf`, so the top-level keys come in one order and other fields,
  // such as name or version, do not count.
  return JSON.stringify(contentOf(one)) === JSON.stringify(contentOf(other));
}

export function contentOf(template: Content): Content {
  const { mode, document, html, subject, preheader, direction, language } = template;
  return { mode, document, html, subject, preheader, direction, language };
}
