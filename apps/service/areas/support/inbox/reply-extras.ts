/*
 * Renders a stored support message for whoever is to read it: markup for the website, bare text
 * for channels that carry words only, and an HTML body for mails. On the website path
 * messageMarkup picks the words by the kind of content, adds a link for each attachment and lets
 * additionsMarkup append buttons, articles or links. Hono's html template escapes the strings put
 * into it but takes nested html results as they are, so pieces must be passed on as markup and not
 * as strings. Nothing here writes to a record.
 */
import { html } from 'hono/html';
import { LANGUAGES, type Language } from '#contracts/language.ts';
import type { LiveInvite, RichContent } from '#contracts/support/conversations.ts';
import { type HelpArticle, liveArticles } from '#contracts/support/knowledge.ts';
import { isAiAgent } from '#rules/support/agent-rules.ts';
import { richItemsOf } from '#rules/support/rich-content-rules.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import type { StoredMessage } from '#service/areas/support/desk-records.ts';
import { listArticles } from '#service/areas/support/knowledge/articles.ts';
import { hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { Markup } from '#service/web/local-page.ts';

/** Who has answered is no longer offered answers. */
export const ANSWERS_STYLE = 'article:has(~ .own) [name=answer] { display: none; }';

const INVITE = defineTexts({
  join: ['Join live support', 'انضم إلى الدعم المباشر'],
  expired: ['This invitation has expired.', 'انتهت صلاحية هذه الدعوة.'],
});

const AUTHOR = defineTexts({ ai: ['{name} · AI', '{name} · ذكاء اصطناعي'] });

interface Reading {
  fileUrl(id: string): string;
  /** Without one, the service's own words stand in both. */
  language?: Language;
}

/** A message's words and what stands beneath them, where customers read on the website. */
export function messageMarkup(
  company: CompanyContext,
  message: Pick<StoredMessage, 'body' | 'attachments' | 'content'>,
  { fileUrl, language }: Reading,
): Markup {
  const { body, attachments, content } = message;
  // An invite keeps its address in the body, so the body goes to inviteMarkup here and is not
  // printed as ordinary words.
  const words =
    content?.kind === 'live_invite'
      ? inviteMarkup(company, { url: body, expiresAt: content.expiresAt }, language)
      : html`<p dir="auto">${body}</p>`;
  // The template joins a mapped array without a separator; the blank at the end of each link keeps
  // neighbours apart.
  return html`${words}${attachments.map(
    ({ id, fileName }) => html`<a href="${fileUrl(id)}" download dir="auto">${fileName}</a> `,
  )}${additionsMarkup(company, content)}`;
}

/** Only an address of our own is made a link. */
function inviteMarkup(
  { clock, origin }: CompanyContext,
  { url, expiresAt }: LiveInvite,
  language?: Language,
) {
  const say = (key: 'join' | 'expired') =>
    (language ? [language] : LANGUAGES).map((one) => INVITE.text(one, key)).join(' · ');
  // Expiry comes first, so a lapsed invite shows neither link nor address.
  if (hasPassed(clock, expiresAt)) return html`<p>${say('expired')}</p>`;
  // URL.canParse guards new URL, which throws on malformed text. An origin is scheme, host and
  // port, so a matching host on another port stays plain text.
  const isOurs = URL.canParse(url) && new URL(url).origin === origin;
  return isOurs ? linkMarkup(say('join'), url) : html`<p dir="auto">${url}</p>`;
}

function additionsMarkup(company: CompanyContext, content: RichContent | null) {
  // Null content ends in the default branch, and so does a live invite, which messageMarkup has
  // already rendered.
  switch (content?.kind) {
    case 'quick_replies':
      // ANSWERS_STYLE selects these buttons by their name, so the two must change together.
      return content.options.map(
        ({ label }) => html`<button name="answer" value="${label}" dir="auto">${label}</button> `,
      );
    case 'articles':
      return content.items.map(({ id, title }) => sentArticleMarkup(company, id, title));
    case 'links':
      return content.items.map(({ label, url }) => linkMarkup(label, url));
    default:
      return '';
  }
}

/** One that was withdrawn since keeps its title only. */
function sentArticleMarkup(company: CompanyContext, id: string, title: string) {
  // The body is the article's current one, while the title stays as it was sent.
  const article = liveArticles(listArticles(company)).find((one) => one.id === id);
  return article ? articleMarkup({ ...article, title }) : html`<p dir="auto">${title}</p>`;
}

export function articleMarkup({ title, body }: Pick<HelpArticle, 'title' | 'body'>): Markup {
  return html`<details>
    <summary dir="auto">${title}</summary>
    <p dir="auto">${body}</p>
  </details>`;
}

function linkMarkup(label: string, url: string) {
  return html`<a href="${url}" target="_blank" rel="noreferrer" dir="auto">${label}</a> `;
}

/** Customers are told when no person answers them, whatever its greeting says. */
export function nameFor({ author }: Pick<StoredMessage, 'author'>, language: Language): string {
  const name = author.name ?? '';
  return isAiAgent(author) ? AUTHOR.text(language, 'ai', { name }) : name;
}

/** For channels that carry words only. */
export function writtenOut({ body, content }: Pick<StoredMessage, 'body' | 'content'>): string {
  if (!content || content.kind === 'live_invite') return body;
  // A body "Hi" with items Yes and No that have no url becomes "Hi", an empty line, "• Yes" and "•
  // No".
  const lines = richItemsOf(content).map(({ label, url }) => `• ${label}${url ? `: ${url}` : ''}`);
  return [body, '', ...lines].join('\n');
}

/** The page of a mail whose links can be pressed. */
export function mailMarkup(body: string, links: { label: string; url: string }[]): string {
  // Without pre-wrap the line breaks of the body would collapse into blanks.
  return html`<p dir="auto" style="white-space: pre-wrap">${body}</p>
    ${links.map(({ label, url }) => html`<p>${linkMarkup(label, url)}</p>`)}`.toString();
}
