/*
 * Renders the HTML pages a company shows its subscribers. The caller supplies the language, title
 * and body; subscriberPage looks up the company's public name and logo, sets the security headers
 * on the response and wraps everything in one document with its style inline.
 */
import type { Context } from 'hono';
import { html, raw } from 'hono/html';
import type { Language } from '#contracts/language.ts';
import { logoUrlOf, publicNameOf } from '#service/areas/companies/brand.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Markup } from '#service/web/local-page.ts';

/**
 * The style is part of the page because the content policy below allows inline styles and no style
 * sheet files. A second form directly after another gets a plain button, so the first form's
 * button stands out. Line breaks in paragraphs are kept.
 */
const STYLE = `
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif; }
  * { box-sizing: border-box; }
  body { max-width: 30rem; margin: 0 auto; padding: 2rem 1rem; overflow-wrap: anywhere; }
  header { display: flex; align-items: center; gap: .75rem; margin-bottom: 1.5rem; }
  header img { max-height: 2rem; max-width: 8rem; }
  main, form { display: grid; gap: 1rem; }
  h1, p { margin: 0; }
  h1 { font-size: 1.5rem; line-height: 1.25; }
  p { white-space: pre-line; }
  label { display: grid; gap: .25rem; }
  label:has([type=checkbox]) { display: flex; gap: .5rem; align-items: baseline; }
  small { color: light-dark(#555, #aaa); }
  input, button { font: inherit; padding: .5rem .75rem; border: 1px solid #888; border-radius: .5rem; }
  input { color: inherit; background: Canvas; }
  [type=email], [type=tel] { direction: ltr; text-align: start; }
  button { justify-self: start; padding-inline: 1.5rem; font-weight: 600; cursor: pointer; color: #fff; background: #1d4ed8; border-color: #1d4ed8; }
  form + form button { color: inherit; background: none; border-color: #888; }
  [role=alert] { color: light-dark(#b3261e, #ffb4ab); }`;

interface SubscriberPage {
  language: Language;
  title: string;
  body: Markup;
  /** For forms that other websites show inside their own pages. */
  framedAnywhere?: boolean;
}

/** What a company's subscribers open from a mail or a website. It runs no script. */
export function subscriberPage(c: Context, company: CompanyContext, page: SubscriberPage) {
  const { language, title, body, framedAnywhere = false } = page;
  const owner = companiesIn(company).get(company.organizationId);
  const name = publicNameOf(owner);
  const logo = logoUrlOf(owner);
  // By default no site may frame the page; framedAnywhere opens it to all of them.
  const framers = framedAnywhere ? '*' : "'none'";
  // What is not listed is blocked by default-src, scripts included. Images may come from this
  // service or over https, and forms may only be sent back to this service. A body that needs
  // anything more, such as a font file, requires a new directive here.
  c.header(
    'Content-Security-Policy',
    `default-src 'none'; style-src 'unsafe-inline'; img-src 'self' https:; form-action 'self'; base-uri 'none'; frame-ancestors ${framers}`,
  );
  // Keeps the page's address from being passed to image hosts or to sites it links to.
  c.header('Referrer-Policy', 'no-referrer');
  // Strings put into the template are escaped; raw inserts the fixed style as it stands. The title
  // is isolated so that an Arabic title reads correctly on an English page and the other way
  // round. Without a logo the name stands alone.
  return c.html(
    html`<!doctype html>
      <html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}">
        <head>
          <meta charset="utf-8" />
          <meta name="viewport" content="width=device-width, initial-scale=1" />
          <link rel="icon" href="/kari.svg" />
          <title>${title} · ${name}</title>
          <style>${raw(STYLE)}</style>
        </head>
        <body>
          <header>${logo ? html`<img src="${logo}" alt="" />` : ''}<strong>${name}</strong></header>
          <main><h1><bdi>${title}</bdi></h1>${body}</main>
        </body>
      </html>`,
  );
}
