/*
 * Fills a company with sample templates: letters written here as HTML, and designs taken from the
 * gallery. Both go through `addTemplate`, which dates them back from the company's clock, gives
 * them a first history entry and saves them. The ids are derived from fixed texts, and those of
 * the two letters are exported for use elsewhere.
 */
import { galleryCopy } from '#service/areas/mail/design/gallery/gallery.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { keepRevision } from './revisions.ts';
import { type StoredTemplate, templatesOf } from './templates.ts';

export const SAMPLE_WELCOME_ID = sampleId('mail template welcome');
export const SAMPLE_ROOM_TIPS_ID = sampleId('mail template room tips');

/**
 * Holds only what differs between the letters; kind, mode, direction and age are the same for both
 * and are added in the loop.
 */
const LETTERS: readonly Pick<
  StoredTemplate,
  'id' | 'name' | 'category' | 'language' | 'subject' | 'preheader' | 'html'
>[] = [
  {
    id: SAMPLE_ROOM_TIPS_ID,
    name: 'Three ideas for your room',
    category: 'follow_up',
    language: 'en',
    subject: 'Three small changes, one new room',
    preheader: 'Light, texture, and one thing less.',
    html: `<h1>One new room</h1>
<p>Hello {{ first_name | there }},</p>
<p>Move a lamp to eye level, lay one rug over another, and take one thing away. Try it tonight.</p>
<p><a href="https://sample.example/ideas">See the rooms we changed this way</a></p>`,
  },
  {
    id: SAMPLE_WELCOME_ID,
    name: 'Welcome letter',
    category: 'welcome',
    language: 'en',
    subject: 'Welcome, {{ first_name | there }}',
    preheader: 'What you will hear from us, and how often.',
    html: `<h1>Welcome</h1>
<p>Hello {{ first_name | there }},</p>
<p>Thank you for joining us. Once a month we send you a room that we are proud of, and how it was made.</p>
<p><a href="https://sample.example/rooms">Look at the latest one</a></p>`,
  },
];

/**
 * `key` names the gallery design and is also part of the template's id, so changing it changes
 * both. The ages differ so that a list by last update has a clear order: 2 days, then 9, then 16,
 * with the letters last at 20.
 */
const DESIGNS: readonly (Pick<StoredTemplate, 'name' | 'kind' | 'category' | 'language'> & {
  key: string;
  daysAgo: number;
})[] = [
  {
    key: 'order-confirmed',
    name: 'Order confirmed',
    kind: 'transactional',
    category: 'transactional',
    language: 'en',
    daysAgo: 16,
  },
  {
    key: 'lantern-nights',
    name: 'ليالي الفوانيس',
    kind: 'marketing',
    category: 'sale',
    language: 'ar',
    daysAgo: 9,
  },
  {
    key: 'new-arrivals',
    name: 'Autumn arrivals',
    kind: 'marketing',
    category: 'sale',
    language: 'en',
    daysAgo: 2,
  },
];

export function addSampleMailTemplates(company: CompanyContext): void {
  for (const letter of LETTERS)
    addTemplate(company, { ...letter, kind: 'marketing', mode: 'code', direction: 'ltr' }, 20);

  // `key` and `daysAgo` are taken out here because they are not fields of a template; `facts` goes
  // into it as it is.
  for (const { key, daysAgo, ...facts } of DESIGNS) {
    const design = galleryCopy(key, facts.language);
    // A missing design stops the filling with an error, as the keys are written in this module and
    // not given by a user. Templates added before it stay saved.
    if (!design) throw new Error(`The gallery has no design "${key}".`);
    const direction = facts.language === 'ar' ? 'rtl' : 'ltr';
    const { document, subject, preheader } = design;
    // `as const` keeps the mode as the literal 'builder', which the template type asks for;
    // otherwise it would widen to string.
    const content = { mode: 'builder', direction, document, subject, preheader } as const;
    addTemplate(company, { id: sampleId(`mail template ${key}`), ...facts, ...content }, daysAgo);
  }
}

function addTemplate(
  company: CompanyContext,
  template: Omit<StoredTemplate, 'description' | 'updatedAt' | 'revision' | 'version' | 'archived'>,
  daysAgo: number,
): void {
  // The days become a negative offset: 16 gives a time 16 days before now. The first history entry
  // takes the same time as its `createdAt`.
  const updatedAt = timestamp(company.clock, -daysAgo * DAY_MS);
  const made = { description: '', updatedAt, revision: 0, version: 1, archived: false };
  // `keepRevision` turns revision 0 into 1, and its result is what must be saved, or the template
  // would not point to its entry.
  templatesOf(company).save(keepRevision(company, { ...template, ...made }));
}
