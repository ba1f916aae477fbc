/*
 * Turns a design into the mail that a reader gets. `drawDesign` makes HTML with the tags standing,
 * either from blocks or from cleaned code, and `renderMail` adds a footer where a way out is
 * lacking, then fills the tags. One `TagFiller` serves the HTML, the subject and the text, so what
 * is missing gathers in one place.
 */
import type { DesignInput } from '#contracts/mail/design/design-preview.ts';
import { cleanPage } from './cleaning/clean-html.ts';
import { drawMail, preheaderOf } from './markup/mail-page.ts';
import { element, escapeMarkup } from './markup/markup.ts';
import type { DesignToDraw, DrawnDesign, MailToRender, RenderedMail } from './rendering.ts';
import { TagFiller } from './tag-filler.ts';
import { textPartOf } from './text-part.ts';

/**
 * The tag counts only inside an `href`, since its mere mention in a text is no link.
 */
const UNSUBSCRIBE_LINK = /href="[^"]*\{\{\s*unsubscribe_url\s*\}\}/;
/**
 * Relies on `preheaderOf` escaping its text: no "<" can stand before the closing tag.
 */
const PREHEADER = /<div class="vk-preheader"[^>]*>[^<]*<\/div>/;

/** A design as HTML, with its tags standing. It is the one way from designs to HTML. */
export function drawDesign(mail: DesignToDraw): DrawnDesign {
  const { html: drawn, removed } = drawPage(mail);
  const html = mail.origin ? withWholeAddresses(drawn, mail.origin) : drawn;
  return { html, removed };
}

/** The mail that one reader gets: the design with its tags filled. */
export function renderMail({ kind, values, text, ...mail }: MailToRender): RenderedMail {
  const { design, company, keepsUnknown = false } = mail;
  const { html: drawn, removed } = drawDesign(mail);
  // Asked of the drawn HTML and not of the design, so a hidden unsubscribe block doesn't count.
  const isComplete = kind === 'transactional' || UNSUBSCRIBE_LINK.test(drawn);
  // The caller's values come last and so prevail over the company's name and address. An address
  // of several lines is joined with commas.
  const tags = new TagFiller(
    {
      brand_name: company.name,
      company_address: company.address.trim().replace(/\s*\n\s*/g, ', '),
      ...values,
    },
    { keepsUnknown },
  );
  // The footer must be in place before the filling, as its address and link are tags themselves.
  const html = tags.fillHtml(isComplete ? drawn : withFooter(drawn, design));
  // The order counts: `missing` is copied only after the subject and the text have been filled, or
  // their names would be lost. A text made from the HTML has its tags filled already.
  return {
    html,
    subject: tags.fillText(design.subject ?? ''),
    text: text ? tags.fillText(text) : textPartOf(html),
    missing: [...tags.missing],
    designed: tags.designed,
    warnings: [],
    removed,
  };
}

function drawPage({ design, company, withoutImages = false }: DesignToDraw): DrawnDesign {
  const subject = design.subject ?? '';
  const preheader = design.preheader ?? '';
  if (design.mode === 'builder') {
    const { document } = design;
    const facts = { subject, preheader, company, withoutImages };
    return { html: document ? drawMail(document, facts) : '', removed: [] };
  }
  const { html, removed } = cleanPage(design.html ?? '');
  const page = withPreheader(/<body\b/i.test(html) ? html : pageAround(html, design), preheader);
  // Only the `src` is taken out, so each picture keeps its other attributes, such as the `alt`
  // text.
  return {
    html: withoutImages ? page.replace(/(<img\b[^>]*?)\ssrc="[^"]*"/g, '$1') : page,
    removed,
  };
}

function pageAround(fragment: string, design: DesignInput): string {
  const page = { lang: languageOf(design), dir: design.direction ?? 'ltr' };
  const title = element('title', {}, escapeMarkup(design.subject ?? ''));
  const head = element('head', {}, `<meta charset="utf-8">${title}`);
  return `<!doctype html>${element('html', page, head + element('body', {}, fragment))}`;
}

/** In place of the one that the code was made with. */
function withPreheader(page: string, text: string): string {
  const preheader = preheaderOf(text);
  // A function gives the replacement because "$&" or "$1" in a plain string would be read as a
  // pattern. An empty preheader removes the old one.
  if (PREHEADER.test(page)) return page.replace(PREHEADER, () => preheader);
  return page.replace(/<body\b[^>]*>/, (body) => body + preheader);
}

/** No marketing mail leaves without a way out of the list. */
function withFooter(page: string, design: DesignInput): string {
  const style =
    'margin:0;padding:24px;font-family:Helvetica, Arial, sans-serif;font-size:12px;line-height:1.6;color:#6b6f84;text-align:center;';
  const word = languageOf(design) === 'ar' ? 'إلغاء الاشتراك' : 'Unsubscribe';
  const link = element('a', { href: '{{ unsubscribe_url }}', style: 'color:inherit;' }, word);
  // "1 Palm St" reads from the left, also below an Arabic mail.
  const address = element('span', { dir: 'auto' }, '{{ company_address }}');
  const footer = element('p', { style }, `${address}<br>${link}`);
  // Goes in before the last closing body tag, or at the very end if there is none.
  const end = page.lastIndexOf('</body>');
  return end < 0 ? page + footer : page.slice(0, end) + footer + page.slice(end);
}

function withWholeAddresses(html: string, origin: string): string {
  // Completes only addresses with a single leading slash: "/mail/a.jpg" gets the origin in front,
  // while "//" already names a host. The origin must not end in a slash, as one is written after
  // it.
  return html.replace(/((?:\ssrc|\shref|\sbackground)="|url\(')\/(?!\/)/g, `$1${origin}/`);
}

function languageOf({ document, direction }: DesignInput): string {
  // Code has no language setting, so its direction decides: `rtl` is taken for Arabic, anything
  // else for English.
  return document?.settings.language ?? (direction === 'rtl' ? 'ar' : 'en');
}
