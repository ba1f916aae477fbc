/*
 * Stores two marketing templates, one in English and one in Arabic, both copied from the same
 * gallery design. Their ids are constants made from fixed names, so other code can refer to the
 * templates without looking them up.
 */
import type { Language } from '#contracts/language.ts';
import { galleryCopy } from '#service/areas/mail/design/gallery/gallery.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';

export const SAMPLE_DESIGNS = {
  english: sampleId('mail template campaign en'),
  arabic: sampleId('mail template campaign ar'),
};

/** What the sample's campaigns look like. */
export function addSampleDesigns(company: CompanyContext): void {
  addDesign(company, { id: SAMPLE_DESIGNS.english, name: 'Studio letter', language: 'en' });
  addDesign(company, { id: SAMPLE_DESIGNS.arabic, name: 'رسالة الاستوديو', language: 'ar' });
}

function addDesign(
  company: CompanyContext,
  template: { id: string; name: string; language: Language },
): void {
  const design = galleryCopy('sunday-reads', template.language);
  // A missing gallery entry stops here, before a template without content could be saved.
  if (!design) throw new Error('The gallery lacks the design of the sample’s campaigns.');
  const { mode, document, subject, preheader } = design;
  // Content comes from the gallery, identity from the argument. The edit lies 41 days back, before
  // the oldest sample campaign was sent.
  templatesOf(company).save({
    ...template,
    ...{ mode, document, subject, preheader },
    kind: 'marketing',
    category: 'newsletter',
    direction: template.language === 'ar' ? 'rtl' : 'ltr',
    description: '',
    updatedAt: timestamp(company.clock, -41 * DAY_MS),
    revision: 1,
    version: 1,
    archived: false,
  });
}
