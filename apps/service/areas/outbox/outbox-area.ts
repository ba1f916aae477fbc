import { html } from 'hono/html';
import type { Area } from '#service/frame/area.ts';
import { localPage } from '#service/web/local-page.ts';
import { type OutboxMessage, outboxIn } from './outbox.ts';

export const outboxArea: Area = {
  name: 'outbox',
  mount({ local }) {
    local.get('/outbox', (c) => c.html(outboxPage(outboxIn(c.var), c.var.origin)));

    local.get('/outbox.json', (c) => {
      const to = c.req.query('to');
      return c.json({ items: outboxIn(c.var).filter((message) => !to || message.to === to) });
    });
  },
};

function outboxPage(messages: readonly OutboxMessage[], origin: string) {
  const cards = messages.map((message) => messageCard(message, origin));
  return localPage({
    title: 'Outbox · صندوق الصادر',
    lead: [
      'What the service would have sent since it started. Nothing leaves this machine.',
      'ما كانت الخدمة سترسله منذ تشغيلها. لا شيء يغادر هذا الجهاز.',
    ],
    body: html`${cards.length > 0 ? cards : html`<p class="card">Nothing yet · لا رسائل بعد</p>`}`,
  });
}

function messageCard({ channel, to, sentAt, subject, text, link }: OutboxMessage, origin: string) {
  const isOurs = link?.startsWith(`${origin}/`);
  return html`<article class="card">
    <small>${channel} · ${to} · ${sentAt.slice(0, 16).replace('T', ' ')} UTC</small>
    <h2 dir="auto">${subject}</h2>
    <p dir="auto">${text}</p>
    <p>${isOurs ? html`<a href="${link}">${link}</a>` : link}</p>
  </article>`;
}
