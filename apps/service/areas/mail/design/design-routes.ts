/*
 * Answers the calls that preview a design, clean pasted HTML and show the gallery. Each is
 * registered through serving behind the same reading right, and the two that take a body have a
 * size limit as well. Drawing is left to the renderer and cleaning to cleanPage, so the handlers
 * only choose the values and shape the answer.
 */
import { DESIGN_CALLS } from '#contracts/mail/design/design-calls.ts';
import { MAX_DESIGN_BYTES } from '#contracts/mail/mail-limits.ts';
import { contactsOf } from '#service/areas/mail/audience/contacts/contacts.ts';
import { mergeValuesOf } from '#service/areas/mail/audience/contacts/merge-values.ts';
import { mailingCompanyOf } from '#service/areas/mail/delivery/writing.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { notFound } from '#service/frame/refusals.ts';
import { takesJson } from '#service/frame/request-body.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { cleanPage } from './cleaning/clean-html.ts';
import { exampleValues, galleryCopy, galleryTemplates } from './gallery/gallery.ts';
import { drawDesign, renderMail } from './render-mail.ts';
import { PREVIEW_LINKS } from './rendering.ts';

export function serveDesigns({ company }: AreaHost): void {
  const serve = serving(company, DESIGN_CALLS);
  const reads = requires('marketing.read');

  serve('POST mail/preview', [reads, takesJson(MAX_DESIGN_BYTES)], (c, { input }) => {
    const { contactId, keepTokens, withoutImages, ...design } = input;
    // Without a contact the preview still goes on: keepsUnknown is then true, and tags without a
    // value stay visible.
    const contact = contactId ? contactsOf(c.var).get(contactId) : undefined;
    const drawing = { design, company: mailingCompanyOf(c.var), withoutImages };
    // Nothing is filled in here, so the lists are empty. They follow the spread and win over it.
    if (keepTokens) return { ...drawDesign(drawing), missing: [], warnings: [] };
    const { html, missing, warnings, removed } = renderMail({
      ...drawing,
      // A preview shows the design as it is. What is missing is added, and told, on sending.
      kind: 'transactional',
      values: { ...(contact && mergeValuesOf(contact)), ...PREVIEW_LINKS },
      keepsUnknown: !contact,
    });
    return { html, missing, warnings, removed };
  });

  serve('POST mail/html/import', [reads, takesJson(MAX_DESIGN_BYTES)], (_c, { input }) => {
    const { html, removed } = cleanPage(input.html);
    // Tested after cleaning, so the marker counts only where it survived. Class attributes do.
    return { html, removed, warnings: [], convertible: /vk-container/.test(html) };
  });

  serve('GET mail/templates/gallery', reads, () => ({ items: galleryTemplates() }));

  serve('GET mail/templates/gallery/:key/preview', reads, (c, { key, input }) => {
    const design = galleryCopy(key, input.lang);
    if (!design) throw notFound();
    const company = mailingCompanyOf(c.var);
    // Example values stand where a contact's would, in the language of the copy.
    const values = exampleValues(input.lang);
    const { html } = renderMail({ design, kind: 'transactional', company, values });
    return { html };
  });
}
