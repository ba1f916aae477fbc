/*
 * Shows the messages held in the outbox as a page and as JSON, and serves the HTML of a single
 * mail from the second site. The page never embeds that HTML: each card links to it on the second
 * origin, where it is sent with its own content policy.
 */
import { html } from 'hono/html';
import type { Area } from '#service/frame/area.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { forAnybody } from '#service/frame/route.ts';
import { localPage } from '#service/web/local-page.ts';
import { type OutboxMessage, outboxIn } from './outbox.ts';

/**
 * Scripts, fonts and frames fall under the default of none. Inline styles and images are let
 * through, since mail layouts rely on them, and no page may frame the mail.
 */
const MAIL_POLICY =
  "default-src 'none'; style-src 'unsafe-inline'; img-src http: https: data:; frame-ancestors 'none'";

type Origins = Pick<ServiceContext, 'origin' | 'secondOrigin'>;

export const outboxArea: Area = {
  name: 'outbox',
  mount({ local, secondSite }) {
    local.get('/outbox', (c) => c.html(outboxPage(outboxIn(c.var), c.var)));

    local.get('/outbox.json', (c) => {
      // Without `to`, or with an empty one, every message is listed. Otherwise the address must
      // match exactly, including case.
      const to = c.req.query('to');
      return c.json({ items: outboxIn(c.var).filter((message) => !to || message.to === to) });
    });

    // Whoever wrote a mail could write anything into it: it gets no part of our own origin.
    secondSite.get('/outbox/:id', forAnybody, (c) => {
      const message = outboxIn(c.var).find(({ id }) => id === c.req.param('id'));
      // A message without HTML is refused just like an unknown id. The outbox keeps a limited
      // number in memory, so an old link can end here too.
      if (!message?.html) throw notFound();
      c.header('Content-Security-Policy', MAIL_POLICY);
      return c.html(message.html);
    });
  },
};

function outboxPage(messages: readonly OutboxMessage[], { origin, secondOrigin }: Origins) {
  const cards = messages.map((message) => messageCard(message, { origin, secondOrigin }));
  return localPage({
    title: 'Outbox · صندوق الصادر',
    lead: [
      'What the service would have sent since it started. Nothing leaves this machine.',
      'ما كانت الخدمة سترسله منذ تشغيلها. لا شيء يغادر هذا الجهاز.',
    ],
    body: html`${cards.length > 0 ? cards : html`<p class="card">Nothing yet · لا رسائل بعد</p>`}`,
  });
}

function messageCard(
  { id, channel, to, replyTo, sentAt, subject, text, html: page, link, ...rest }: OutboxMessage,
  { origin, secondOrigin }: Origins,
) {
  // The slash matters: without it, an origin ending in port 3000 would also match a link to port
  // 30001. Other links are shown as plain text.
  const isOurs = link?.startsWith(`${origin}/`);
  // The `html` tag escapes the strings put into it, so subject and text appear as written. The
  // time is cut to the minute: 2030-01-02T03:04:05Z reads 2030-01-02 03:04 UTC.
  return html`<article class="card">
    <small>${channel} · ${to} · ${sentAt.slice(0, 16).replace('T', ' ')} UTC${replyTo && ` · ↩ ${replyTo}`}</small>
    <h2 dir="auto">${subject}</h2>
    <p dir="auto">${text}</p>
    ${page && html`<p><a href="${secondOrigin}/outbox/${id}">As its reader sees it · كما يراها قارئها</a></p>`}
    ${rest.attachments?.map(({ name, url }) => html`<a href="${url}" download dir="auto">${name}</a>`)}
    <p>${isOurs ? html`<a href="${link}">${link}</a>` : link}</p>
  </article>`;
}
