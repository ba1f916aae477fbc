/*
 * Makes new templates from a gallery design, from pasted HTML or from nothing, and makes copies of
 * existing ones. Each way ends in `store`, which sets id, time and counters, puts the first state
 * into the history and saves the template. A design that is wanted as code is first drawn to HTML,
 * before it is stored.
 */
import { randomUUID } from 'node:crypto';
import type { Language } from '#contracts/language.ts';
import type { NewTemplate } from '#contracts/mail/design/template-calls.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import { galleryCopy } from '#service/areas/mail/design/gallery/gallery.ts';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { keepRevision } from './revisions.ts';
import { safeHtml } from './safe-design.ts';
import { type StoredTemplate, templatesOf } from './templates.ts';

const UNSUBSCRIBE: Record<Language, string> = { en: 'Unsubscribe', ar: 'إلغاء الاشتراك' };

type Design = Pick<StoredTemplate, 'mode' | 'document' | 'html' | 'subject' | 'preheader'>;

/** From a design of the gallery, from pasted HTML, or empty. */
export function createTemplate(
  company: ActorContext,
  { fromGallery, html, mode, ...wanted }: NewTemplate,
): StoredTemplate {
  const language = wanted.language ?? mailSettingsOf(company).defaultLanguage;
  // A direction that was asked for wins; otherwise Arabic gives rtl and any other language ltr.
  const direction = wanted.direction ?? (language === 'ar' ? 'rtl' : 'ltr');
  const empty = { subject: '', preheader: '' };
  let design: Design;
  // Pasted HTML wins over a gallery design and makes a code template whatever `mode` says. Even an
  // empty string counts as pasted, since only undefined is passed over.
  if (html !== undefined) design = { ...empty, mode: 'code', html: safeHtml(html) };
  else {
    const drawn = fromGallery
      ? galleryCopy(fromGallery, language)
      : {
          ...empty,
          document: newEmailDocument(
            { language, direction },
            { withFooter: wanted.kind === 'marketing', unsubscribe: UNSUBSCRIBE[language] },
          ),
        };
    // Only the gallery can come back with nothing here, when it has no design under that key.
    if (!drawn) throw notFound();
    const { document, subject, preheader } = drawn;
    design = { mode: 'builder', document, subject, preheader };
  }
  const template = { ...wanted, language, direction, ...design };
  return store(company, mode === 'code' ? asCode(company, template) : template);
}

export function duplicateTemplate(company: ActorContext, id: string): StoredTemplate {
  const source = templatesOf(company).get(id);
  // The spread brings the source's id, counters and archived flag along; `store` writes its own
  // over them.
  return store(company, { ...source, name: nameOfCopy(source.name, source.language) });
}

export function nameOfCopy(name: string, language: Language): string {
  // The cut leaves room for the suffix: a name of 200 characters becomes 170 plus 7, so 177.
  return `${name.slice(0, 170)} ${language === 'ar' ? '(نسخة)' : '(copy)'}`;
}

function store(
  company: ActorContext,
  template: Omit<StoredTemplate, 'id' | 'updatedAt' | 'revision' | 'version' | 'archived'>,
): StoredTemplate {
  // Starts at 0 because `keepRevision` adds one: the template is saved with revision 1.
  const made = { id: randomUUID(), updatedAt: timestamp(company.clock), revision: 0, version: 1 };
  const stored = { ...template, ...made, archived: false };
  return templatesOf(company).save(keepRevision(company, stored));
}

/** The design stays beside the code: it is what a return to the builder compares with. */
function asCode<Template extends Design>(company: ActorContext, template: Template): Template {
  // Pasted HTML is code already and has no document to draw from.
  if (template.mode === 'code') return template;
  const { html } = drawDesign({ design: template, company: mailingCompanyOf(company) });
  return { ...template, mode: 'code', html };
}
