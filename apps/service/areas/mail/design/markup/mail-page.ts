/*
 * Builds a design's whole HTML page from the inside out, as nested strings: the sections fill a
 * container table, which sits in a cell of a table as wide as the page, which sits in the body.
 * One `Look` carries the settings down, and its `room` starts at the content width, of which each
 * column later takes its share. The head brings the rules for phones, which find their elements by
 * the classes written on the way. Merge tags pass through unfilled.
 */
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { CONTAINER_CLASS, POWERED_BY_CLASS } from '#contracts/mail/design/render-marks.ts';
import { QUIET_COLOUR } from '#rules/mail/design/block-looks.ts';
import type { MailingCompany } from '#service/areas/mail/design/rendering.ts';
import type { Look } from './look.ts';
import { css, cssText, element, escapeMarkup, openTag, row, table, tableUpTo } from './markup.ts';
import { phoneRules } from './phone-rules.ts';
import { drawSection } from './section-row.ts';

interface PageFacts {
  subject: string;
  preheader: string;
  company: MailingCompany;
  withoutImages: boolean;
}

/** The design as a whole HTML page, with its tags as they stand. */
export function drawMail(document: EmailDocument, facts: PageFacts): string {
  const { settings } = document;
  const { direction, language, pageBackground } = settings;
  const look: Look = {
    settings,
    startSide: direction === 'rtl' ? 'right' : 'left',
    company: facts.company,
    room: settings.contentWidth,
    withoutImages: facts.withoutImages,
  };
  const cell = element(
    'td',
    { align: 'center' },
    drawContainer(document, look) + poweredBy(facts, look),
  );
  // The page's colour stands as an attribute and as a style, here and on the body, so that a
  // program that ignores one can still take the other.
  const page = {
    width: '100%',
    dir: direction,
    bgcolor: pageBackground,
    style: css({ 'background-color': pageBackground }),
  };
  const body = element(
    'body',
    {
      bgcolor: pageBackground,
      style: css({ margin: 0, padding: 0, 'background-color': pageBackground }),
    },
    preheaderOf(facts.preheader) + table(page, row(cell)),
  );
  return `<!doctype html>${element('html', { lang: language, dir: direction }, headOf(document, facts) + body)}`;
}

function headOf(document: EmailDocument, { subject }: PageFacts): string {
  const metas = [
    { charset: 'utf-8' },
    { name: 'viewport', content: 'width=device-width,initial-scale=1' },
    { name: 'color-scheme', content: 'light' },
    { name: 'format-detection', content: 'telephone=no,date=no,address=no,email=no' },
  ];
  // The subject is escaped, but the rules are not: HTML decodes no entities inside a style
  // element, so escaped characters would reach the CSS as they are.
  const head = [
    ...metas.map((meta) => openTag('meta', meta)),
    element('title', {}, escapeMarkup(subject)),
    element('style', {}, phoneRules(document)),
  ];
  return element('head', {}, head.join(''));
}

/** What inboxes show beside the subject. */
export function preheaderOf(text: string): string {
  // An empty text gives no element at all, which also lets `withPreheader` take an old one out by
  // putting this in its place.
  if (!text) return '';
  const style = 'display:none;max-height:0;overflow:hidden;mso-hide:all;';
  return element('div', { class: 'vk-preheader', style }, escapeMarkup(text));
}

function drawContainer(document: EmailDocument, look: Look): string {
  const { contentWidth, contentBackground } = document.settings;
  // Hidden sections go first, so that the background of one that isn't drawn can't widen the
  // container.
  const sections = document.sections.filter((section) => !section.hidden);
  const reachesOut = sections.some(
    (section) => section.fullWidth && (section.background || section.backgroundImage),
  );
  const attributes = {
    class: CONTAINER_CLASS,
    bgcolor: contentBackground,
    style: css({
      'background-color': contentBackground,
      'max-width': `${contentWidth}px`,
      // Prevails over the `max-width`, from which the design's width is read.
      'min-width': reachesOut ? '100%' : undefined,
    }),
  };
  // The sections and the choice of table below must share one `reachesOut`. In a container across
  // the page, sections told otherwise would let their content run as wide as the page.
  const rows = sections.map((section) => drawSection(section, look, reachesOut)).join('');
  return reachesOut
    ? table({ ...attributes, width: '100%' }, rows)
    : tableUpTo(contentWidth, attributes, rows);
}

function poweredBy({ company }: PageFacts, { settings }: Look): string {
  if (!company.poweredBy) return '';
  // The font comes from the settings, hence `cssText`: "Arial;color:red" becomes "Arialcolor:red"
  // and starts no second declaration.
  const style = css({
    margin: 0,
    padding: '16px',
    'font-family': cssText(settings.fontFamily),
    'font-size': '12px',
    'line-height': 1.5,
    color: QUIET_COLOUR,
    'text-align': 'center',
  });
  const text = settings.language === 'ar' ? 'بدعم من فيلكاري' : 'Powered by Velkari';
  return element('p', { class: POWERED_BY_CLASS, style }, text);
}
