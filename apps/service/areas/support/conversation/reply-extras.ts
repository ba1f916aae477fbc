/*
 * Renders what a message carries besides its words. For the website, attachments and rich content
 * become markup; for channels with words only, the content is written out as lines of text; for
 * mail, the links follow the body.
 */
import { html } from 'hono/html';
import type { RichContent } from '#contracts/support/conversations.ts';
import { liveArticles } from '#contracts/support/knowledge.ts';
import type { StoredMessage } from '#service/areas/support/desk-records.ts';
import { listArticles } from '#service/areas/support/knowledge/articles.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Markup } from '#service/web/local-page.ts';
import { richItemsOf } from '#support/model/rich-content-rules.ts';

/** Who has answered is no longer offered answers. */
export const ANSWERS_STYLE = 'article:has(~ .own) [name=answer] { display: none; }';

/** What stands beneath a message's words where customers read on the website. */
export function extrasMarkup(
  company: CompanyContext,
  { attachments, content }: Pick<StoredMessage, 'attachments' | 'content'>,
  fileUrl: (id: string) => string,
): Markup {
  // The html tag escapes the strings put into it, while nested results of the same tag go in as
  // markup.
  return html`${attachments.map(
    ({ id, fileName }) => html`<a href="${fileUrl(id)}" download dir="auto">${fileName}</a> `,
  )}${additionsMarkup(company, content)}`;
}

function additionsMarkup(company: CompanyContext, content: RichContent | null) {
  switch (content?.kind) {
    case 'quick_replies':
      // The name of these buttons is what ANSWERS_STYLE selects, so the two must change together.
      return content.options.map(
        ({ label }) => html`<button name="answer" value="${label}" dir="auto">${label}</button> `,
      );
    case 'articles':
      return content.items.map(({ id, title }) => articleMarkup(company, id, title));
    case 'links':
      return content.items.map(({ label, url }) => linkMarkup(label, url));
    default:
      return '';
  }
}

/** One that was withdrawn since keeps its title only. */
function articleMarkup(company: CompanyContext, id: string, title: string) {
  // The title is the one stored with the message, but the body is the article's present text.
  const article = liveArticles(listArticles(company)).find((one) => one.id === id);
  if (!article) return html`<p dir="auto">${title}</p>`;
  return html`<details>
    <summary dir="auto">${title}</summary>
    <p dir="auto">${article.body}</p>
  </details>`;
}

function linkMarkup(label: string, url: string) {
  return html`<a href="${url}" target="_blank" rel="noreferrer" dir="auto">${label}</a> `;
}

/** For channels that carry words only. */
export function writtenOut({ body, content }: Pick<StoredMessage, 'body' | 'content'>): string {
  // An invitation to a live talk adds nothing here, so its body goes out alone.
  if (!content || content.kind === 'live_invite') return body;
  // A body "Choose" with the items Yes and No becomes "Choose", an empty line, "• Yes" and "• No".
  const lines = richItemsOf(content).map(({ label, url }) => `• ${label}${url ? `: ${url}` : ''}`);
  return [body, '', ...lines].join('\n');
}

/** The page of a mail whose links can be pressed. */
export function mailMarkup(body: string, links: { label: string; url: string }[]): string {
  // Without pre-wrap, HTML would fold the line breaks of the body into spaces.
  return html`<p dir="auto" style="white-space: pre-wrap">${body}</p>
    ${links.map(({ label, url }) => html`<p>${linkMarkup(label, url)}</p>`)}`.toString();
}
