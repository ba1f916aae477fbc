/*
 * Reads HTML into an email design in one of two ways and checks the outcome against the contract.
 * Code that has the container of a rendered mail goes through readRendered, which compares it with
 * the baseline so that only edits count; other HTML goes through readForeign. One ImportContext
 * accompanies each call and collects ids, lookups and the report. Its baseline, default alignment
 * and content background must be set before sections are read, as the section readers get nothing
 * else besides the nodes. A missing marketing footer is added after that, and validation comes
 * last.
 */
import { EmailDocument, type EmailSection } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { CONTAINER_CLASS } from '#contracts/mail/design/render-marks.ts';
import type { MailKind } from '#contracts/mail/design/templates.ts';
import {
  cloneSection,
  hasUnsubscribe,
  newEmailDocument,
  protectedItems,
  walkBlocks,
} from '#rules/mail/design/document-rules.ts';
import { restoreHidden } from './hidden-items.ts';
import { htmlSignature } from './html-signature.ts';
import { ImportContext, type ImportReport } from './import-context.ts';
import { readSection } from './marked-sections.ts';
import { outsideSignature } from './outside-content.ts';
import { findContainer, nodesBeside, sectionRows } from './rendered-mail.ts';
import { sectionsOf, unwrapBody } from './section-rules.ts';
import { backgroundText, readColour, readPixels, styleValue } from './style-values.ts';

/**
 * The first two work together. With previous alone, its settings and protected sections are still
 * used, but the context learns none of its blocks, nothing hidden is restored and removed stays 0.
 */
export interface ImportOptions {
  /** The design before it became code. */
  previous?: EmailDocument | null | undefined;
  /** How the service renders that design, its tags left as they stand. */
  baseline?: string | null | undefined;
  /**
   * Left out, it counts as marketing.
   */
  kind?: MailKind | undefined;
  /** For a template that has no design yet. */
  direction?: 'ltr' | 'rtl' | undefined;
  language?: string | undefined;
  /**
   * Used only if a new footer has to be made, not when the earlier design supplies one.
   */
  unsubscribeText?: string | undefined;
}

export type ImportResult =
  | { ok: true; document: EmailDocument; report: ImportReport }
  | { ok: false; reason: 'invalid'; issue: string };

/**
 * Turns code back into a design. Of a mail that was rendered here, what nobody touched comes back
 * as it was, and an edit goes into the fields of its block where they can hold it.
 */
export function importHtmlToDocument(html: string, options: ImportOptions = {}): ImportResult {
  const context = new ImportContext();
  const page = parse(html);
  const container = findContainer(page);
  const { previous } = options;
  const settings = previous?.settings ?? startingSettings(options);
  const read = container
    ? readRendered(page, container, settings, options, context)
    : readForeign(page, settings, context);

  // Before validation, so that an added footer is checked like the rest.
  const sections = withCompliance(read, options, context);
  const parsed = EmailDocument.safeParse({ ...read, sections });
  if (parsed.success) return { ok: true, document: parsed.data, report: context.report };
  // At most three are reported, each with its path: ['sections', 0, 'id'] becomes sections.0.id in
  // front of the message.
  const issues = parsed.error.issues.slice(0, 3);
  const issue = issues.map(({ path, message }) => `${path.join('.')}: ${message}`).join('; ');
  return { ok: false, reason: 'invalid', issue };
}

function parse(html: string): Document {
  const page = new DOMParser().parseFromString(html, 'text/html');
  // By such names a picture or a field would stand in for `body` and other properties.
  const named = 'img, form, embed, object, iframe, input, button, select, textarea, output';
  // Called through the prototypes because the names are still in place here: a field named
  // removeAttribute would hide that method of its form.
  for (const element of Document.prototype.querySelectorAll.call(page, named))
    for (const name of ['name', 'id']) Element.prototype.removeAttribute.call(element, name);
  return page;
}

function startingSettings({ direction = 'ltr', language = 'en' }: ImportOptions) {
  return newEmailDocument({ direction, language }, { withFooter: false }).settings;
}

function readRendered(
  page: Document,
  container: HTMLTableElement,
  startingFrom: EmailDocumentSettings,
  { previous, baseline }: ImportOptions,
  context: ImportContext,
): EmailDocument {
  const baselinePage = previous && baseline ? parse(baseline) : undefined;
  const baselineContainer = baselinePage && findContainer(baselinePage);
  // Must come before restoreHidden, which takes a missing item as deleted, not hidden, if the
  // baseline showed it.
  if (previous && baselineContainer)
    context.rememberPrevious(previous, sectionRows(baselineContainer));

  const before = baselinePage && baselineContainer && readSettings(baselinePage, baselineContainer);
  const read = readSettings(page, container, baselineContainer);
  // A setting is taken over only if it reads differently from the baseline. With 640 in both, the
  // stored width stays; edited to 500, it becomes 500; at 900 it is out of range, reads as
  // undefined and the stored one stays. Without a baseline, each readable value counts.
  const changed = Object.entries(read).filter(
    ([name, value]) => value !== undefined && value !== before?.[name as keyof typeof read],
  );
  const settings = { ...startingFrom, ...Object.fromEntries(changed) };
  // An edited dir changes the settings but not the default alignment, since the blocks were
  // rendered under the former direction.
  const direction = before && previous ? previous.settings.direction : settings.direction;
  context.defaultAlign = direction === 'rtl' ? 'right' : 'left';
  context.contentBackground = settings.contentBackground;

  const beside = nodesBeside(container);
  // What already stood beside the container in the rendering is no content. Only nodes with
  // another signature become sections.
  const known = new Set(
    baselineContainer
      ? Object.values(nodesBeside(baselineContainer))
          .flat()
          .map((node) => htmlSignature([node]))
      : [],
  );
  const news = (nodes: Node[]) => nodes.filter((node) => !known.has(htmlSignature([node])));
  // Read in page order, which also settles ids: of two copies, the first one read gets the wanted
  // id.
  const sections: EmailSection[] = [
    ...sectionsOf(news(beside.before), context),
    ...[...container.rows].flatMap((row) => readSection(row, context)),
    ...sectionsOf(news(beside.after), context),
  ];
  const document: EmailDocument = { version: 1, settings, sections };
  if (!previous || !baselinePage || !baselineContainer) return document;

  context.report.outsideLost =
    outsideSignature(page, container) !== outsideSignature(baselinePage, baselineContainer);
  // Only after everything was read, as an item that already came back must not be added twice.
  const whole = restoreHidden(document, previous, context);
  const ids = new Set([...walkBlocks(whole)].map(({ block }) => block.id));
  // A block that became HTML under its old id does not count. A footer that is put back later
  // still does.
  context.report.removed = [...context.baselineBlocks.keys()].filter((id) => !ids.has(id)).length;
  return whole;
}

/** The settings that the code shows. `before` is the container as it was before it was edited. */
function readSettings(
  page: Document,
  container: Element,
  before?: Element | null,
): Partial<EmailDocumentSettings> {
  const width = readPixels(styleValue(container, 'max-width'), 2000);
  return {
    ...readLanguage(page),
    pageBackground: readColour(pageBackgroundText(page, before?.ownerDocument)),
    contentBackground: readColour(backgroundText(container, before)),
    contentWidth: width && width >= 320 && width <= 800 ? width : undefined,
  };
}

/** It stands on the body and on the table that fills it: whichever was edited counts. */
function pageBackgroundText(page: Document, before: Document | undefined): string {
  const text = backgroundText(page.body, before?.body);
  const filling = page.querySelector(`body > table:not(.${CONTAINER_CLASS})`);
  // The body wins if it was edited. Only where it reads as in the baseline is the table asked.
  if (!before || !filling || text !== backgroundText(before.body)) return text;
  return backgroundText(filling, before.querySelector('body > table'));
}

function readLanguage(page: Document): Partial<EmailDocumentSettings> {
  const root = page.documentElement;
  // The body is asked only if the root has no dir at all. An empty one there leaves the direction
  // unread.
  const direction = root.getAttribute('dir') ?? page.body?.getAttribute('dir');
  const language = root.getAttribute('lang') ?? '';
  return {
    direction: direction === 'ltr' || direction === 'rtl' ? direction : undefined,
    language: language && language.length <= 10 ? language : undefined,
  };
}

function readForeign(
  page: Document,
  startingFrom: EmailDocumentSettings,
  context: ImportContext,
): EmailDocument {
  const { nodes, ...look } = unwrapBody(page.body);
  const known = Object.entries({ ...readLanguage(page), ...look }).filter(
    ([, value]) => value !== undefined,
  );
  const settings: EmailDocumentSettings = { ...startingFrom, ...Object.fromEntries(known) };
  context.defaultAlign = settings.direction === 'rtl' ? 'right' : 'left';
  context.contentBackground = settings.contentBackground;
  context.report.imported = true;
  // A style element counts only if it has text, a link only if it is a stylesheet.
  context.report.outsideLost = [...page.head.querySelectorAll('style, link')].some((element) =>
    element.localName === 'style'
      ? element.textContent?.trim()
      : /\bstylesheet\b/i.test(element.getAttribute('rel') ?? ''),
  );
  return { version: 1, settings, sections: sectionsOf(nodes, context) };
}

/** Marketing mail never comes back without its way out. */
function withCompliance(
  document: EmailDocument,
  { kind = 'marketing', previous, unsubscribeText }: ImportOptions,
  context: ImportContext,
): EmailSection[] {
  if (kind !== 'marketing' || hasUnsubscribe(document)) return document.sections;
  context.report.restoredCompliance = true;
  const protectedIds = previous ? protectedItems(previous).sections : new Set<string>();
  const earlier = previous?.sections.filter(({ id }) => protectedIds.has(id)) ?? [];
  const footer = earlier.length > 0 ? earlier : newFooter(unsubscribeText);
  const taken = new Set(idsOf(document.sections));
  // One shared id is enough to make a clone: a footer text moved to another section would
  // otherwise stand twice under the same id.
  const isNew = (section: EmailSection) => idsOf([section]).every((id) => !taken.has(id));
  return [
    ...document.sections,
    ...footer.map((section) => (isNew(section) ? section : cloneSection(section))),
  ];
}

function newFooter(unsubscribeText: string | undefined): EmailSection[] {
  // Made with its footer, unlike in startingSettings, and fresh on each call, so its blocks can be
  // changed in place.
  const document = newEmailDocument();
  for (const { block } of walkBlocks(document))
    if (block.type === 'unsubscribe' && unsubscribeText) block.text = unsubscribeText;
  return document.sections;
}

/**
 * Column ids are left out, so they play no part in whether a section counts as new.
 */
function idsOf(sections: readonly EmailSection[]): string[] {
  return sections.flatMap(({ id, columns }) => [
    id,
    ...columns.flatMap(({ blocks }) => blocks.map((block) => block.id)),
  ]);
}
