/*
 * Saves edits to a template and brings back earlier states without losing content on the way.
 * Before anything is overwritten, the present content gets a place in the history if it has none
 * and might be missed. The new state then follows with the next number, or without an entry if it
 * is an autosave that comes too soon. The template itself is saved last.
 */
import type { TemplateChanges } from '#contracts/mail/design/template-calls.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { revise } from '#service/frame/versions.ts';
import {
  contentOf,
  getRevision,
  isAheadOfHistory,
  isRevisionDue,
  isSameContent,
  keepRevision,
} from './revisions.ts';
import { safeDocument, safeHtml } from './safe-design.ts';
import { type StoredTemplate, templatesOf } from './templates.ts';

interface Save {
  version: number;
  autosave: boolean;
}

export function saveTemplate(
  company: ActorContext,
  id: string,
  { version, autosave }: Save,
  { document, html, ...facts }: TemplateChanges,
): StoredTemplate {
  const present = templatesOf(company).get(id);
  const revised = revise(present, version, {
    ...facts,
    editorId: company.account?.id,
    ...(document && { document: safeDocument(document) }),
    ...(html !== undefined && { html: safeHtml(html) }),
    updatedAt: timestamp(company.clock),
  });
  // What a colleague wrote, or the same person in another tab, must not go without a trace.
  const isAnothers = !autosave || present.editorId !== company.account?.id;
  // An autosave over one's own autosave is ordinary typing and leaves no extra entry.
  const isLost = isAnothers && !isSameContent(present, revised);
  const before =
    isLost && isAheadOfHistory(company, present)
      ? keepRevision(company, present, { byItself: true })
      : present;
  // `revised` still has the old number. If the present state was just filed as 2, the new one must
  // count on from 2, or it would overwrite that entry.
  const saved = { ...revised, revision: before.revision };
  const isKept = !autosave || isRevisionDue(company, saved);
  const kept = isKept ? keepRevision(company, saved, { byItself: autosave }) : saved;
  return templatesOf(company).save(kept);
}

/** As a new state on top of the history, in which the present one gets its place first. */
export function restoreRevision(
  company: ActorContext,
  id: string,
  revision: string,
): StoredTemplate {
  // Looked up first, so that an unknown revision fails before the history is touched.
  const wanted = getRevision(company, id, revision);
  const present = templatesOf(company).get(id);
  const before = isAheadOfHistory(company, present)
    ? keepRevision(company, present, { byItself: true })
    : present;
  // Passing its own version means a restore is not held against a version the caller saw. Only the
  // content comes back; name and category stay as they are now.
  const restored = revise(before, before.version, {
    ...contentOf(wanted),
    updatedAt: timestamp(company.clock),
  });
  return templatesOf(company).save(keepRevision(company, restored));
}
