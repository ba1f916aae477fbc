/*
 * Works out how a request wants a company's public pages and wraps a page body in the shared HTML
 * frame. A route first calls viewingOf, passes the result to whatever builds the body, and hands
 * both to showPage. The same result carries the text lookup and the query builder, so links,
 * colours and headers all rest on one reading of the request. contentPolicy turns it into the rule
 * on which websites may frame the page.
 */
import type { Context } from 'hono';
import { html, raw } from 'hono/html';
import { COLOUR_PATTERN } from '#contracts/colours.ts';
import type { Language } from '#contracts/language.ts';
import { readableForeground } from '#rules/texts/colour.ts';
import { pageSettingsOf } from '#service/areas/bookings/booking-records.ts';
import { VISITOR_TEXTS } from '#service/areas/bookings/visitor-texts.ts';
import { logoUrlOf, publicNameOf } from '#service/areas/companies/brand.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import type { Markup } from '#service/web/local-page.ts';
import { PAGE_STYLE } from './page-style-and-scripts.ts';

export type Viewing = ReturnType<typeof viewingOf>;

/** How one request wants a company's public pages: language, colour, and framed or not. */
export function viewingOf(c: Context<PublicEnv>, company: CompanyContext, usual?: Language) {
  const settings = pageSettingsOf(company);
  const { lang, embed, color = '' } = c.req.query();
  // Ordered by weight: the first entry that is exactly "ar" or "en" wins, and others are skipped.
  // With lang=fr, no usual language and a company default of "ar", the page is Arabic; with no
  // usable wish it is English.
  const wishes = [
    lang,
    usual,
    settings.defaultLocale,
    c.req.header('Accept-Language')?.slice(0, 2),
  ];
  const language: Language =
    wishes.find((wish) => wish === 'ar' || wish === 'en') === 'ar' ? 'ar' : 'en';
  const isEmbedded = embed === '1';
  // Only values that passed a check are carried on, since color ends up in a style attribute and
  // in every link. Spreading false adds nothing, so a page that is not embedded has no embed key.
  // Changes given to query win: lang=en&embed=1 with { lang: 'ar' } becomes lang=ar&embed=1.
  const kept = {
    lang: language,
    ...(isEmbedded && { embed: '1' }),
    ...(COLOUR_PATTERN.test(color) && { color }),
  };
  return {
    company,
    settings,
    language,
    isEmbedded,
    accent: kept.color ?? settings.accentColor,
    t: VISITOR_TEXTS.text.bind(null, language),
    /** What every link between the pages carries on. */
    query: (changes = {}) => `?${new URLSearchParams({ ...kept, ...changes })}`,
  };
}

export function showPage(c: Context<PublicEnv>, viewing: Viewing, title: string, body: Markup) {
  const { company, settings, language, accent, t, query } = viewing;
  const owner = companiesIn(company).get(company.organizationId);
  const name = publicNameOf(owner);
  const logo = settings.showLogo && logoUrlOf(owner);
  const other = language === 'ar' ? 'en' : 'ar';
  // The err_ texts travel in a data attribute because the content policy allows no inline script.
  // PAGE_SCRIPT parses them from there.
  const errors = Object.entries(VISITOR_TEXTS.of(language)).filter(([key]) =>
    key.startsWith('err_'),
  );
  c.header('Content-Security-Policy', contentPolicy(viewing));
  c.header('Referrer-Policy', 'no-referrer');
  c.header('Cache-Control', 'no-store');
  return c.html(html`<!doctype html>
    <html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="/kari.svg" />
        <title>${title} · ${name}</title>
        <style>${raw(PAGE_STYLE)}</style>
        <script type="module" src="/local/booking-page.js"></script>
      </head>
      <body style="--accent: ${accent}; --on-accent: ${readableForeground(accent)}"
        data-errors="${JSON.stringify(Object.fromEntries(errors))}">
        <header>
          ${logo ? html`<img src="${logo}" alt="" />` : ''}
          <strong><bdi>${name}</bdi></strong>
          <a href="${query({ lang: other })}" lang="${other}">${t('otherLanguage')}</a>
        </header>
        <main><h1 tabindex="-1"><bdi>${title}</bdi></h1>${body}</main>
      </body>
    </html>`);
}

/** The browser is what keeps the widget to the allowed websites. */
function contentPolicy({ isEmbedded, settings }: Viewing): string {
  // Without embed=1, or with the widget switched off, the list is empty and only this service's
  // own pages may frame the page.
  const domains = isEmbedded && settings.widgetEnabled ? settings.allowedDomains : [];
  // A source without a port matches only the default one, so localhost gets a wildcard for
  // development servers. For example.com and localhost the policy ends in "frame-ancestors 'self'
  // example.com localhost:*".
  const framers = domains.map((domain) => (domain === 'localhost' ? 'localhost:*' : domain));
  return `default-src 'self'; style-src 'unsafe-inline'; img-src 'self' https:; frame-ancestors 'self' ${framers.join(' ')}`;
}
