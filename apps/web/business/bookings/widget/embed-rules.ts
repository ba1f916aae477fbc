/*
 * Writes the booking link and the HTML snippets from plain values, without state. The addresses
 * passed in must not have a query yet, because the language and embed options are added after a
 * question mark.
 */
import type { PageLanguage, WidgetLayout } from '#contracts/bookings/bookings.ts';

interface WidgetChoices {
  script: string;
  companySlug: string;
  /** Empty for all services. */
  typeSlug: string;
  layout: WidgetLayout;
  language: PageLanguage;
  color: string;
  label: string;
}

export function companySlugFromPageUrl(address: string): string {
  // The character before /book/ must not be a slash, so a host named book is not mistaken for the
  // path. An encoded slug is decoded: /book/caf%C3%A9 after a host gives café.
  return decodeURIComponent(address.match(/[^/]\/book\/([^/?#]*)/)?.[1] ?? '');
}

export function bookingPageLink(address: string, language: PageLanguage): string {
  return language === 'auto' ? address : `${address}?lang=${language}`;
}

export function widgetScriptSnippet({
  script,
  companySlug,
  typeSlug,
  layout,
  language,
  color,
  label,
}: WidgetChoices): string {
  // Spreading false or an empty text adds nothing, so an attribute without a value is left out
  // entirely.
  const attributes = {
    src: script,
    'data-company': companySlug,
    ...(typeSlug && { 'data-type': typeSlug }),
    'data-mode': layout,
    ...(language !== 'auto' && { 'data-lang': language }),
    'data-color': color,
    ...(layout === 'button' && label.trim() && { 'data-label': label.trim() }),
  };
  const written = Object.entries(attributes).map(
    ([name, value]) => ` ${name}="${escapeAttribute(value)}"`,
  );
  return `<script async${written.join('')}></script>`;
}

export function embedFrameSnippet(address: string, language: PageLanguage, title: string): string {
  const source = `${address}?embed=1${language === 'auto' ? '' : `&lang=${language}`}`.replaceAll(
    '"',
    '%22',
  );
  return `<iframe src="${source}" style="width:100%;height:640px;border:0" title="${escapeAttribute(title)}"></iframe>`;
}

function escapeAttribute(text: string): string {
  // The ampersand must go first, or the & of a fresh &quot; would be escaped again.
  return text
    .replaceAll('&', '&amp;')
    .replaceAll('"', '&quot;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;');
}
