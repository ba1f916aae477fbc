/*
 * Serves the pages on which a reader leaves a company's marketing mail. Both routes find the mail
 * by its token: GET only shows a button, and POST records the unsubscribing, from which
 * recordMailEvent ends the consent. An unknown token gets a page of its own instead of an error.
 */
import type { Context, Hono } from 'hono';
import { html } from 'hono/html';
import { takesForm } from '#service/frame/request-body.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { localPage, type Markup } from '#service/web/local-page.ts';
import { recordMailEvent } from './mail-events.ts';
import { findMail } from './tracking.ts';
import { mailingCompanyOf } from './writing.ts';

/** A mere visit changes nothing: filters open every link of a mail before its reader does. */
export function serveLeaving(local: Hono<PublicEnv>): void {
  local.get('/mail/unsubscribe/:token', forAnybody, (c) => {
    const own = findMail(c.var, c.req.param('token'));
    if (!own) return gone(c);
    const { name } = mailingCompanyOf(own.company);
    // The form names no action, so the button posts to the address of this page and brings the
    // token along.
    return answer(c, {
      title: 'Unsubscribe · إلغاء الاشتراك',
      lead: [
        `${name} will no longer send marketing email to ${own.mail.email}.`,
        `لن ترسل ${name} بعد الآن رسائل تسويقية إلى ${own.mail.email}.`,
      ],
      body: html`<form method="post"><button>Unsubscribe · إلغاء الاشتراك</button></form>`,
    });
  });

  // Mail programs post here too, for their own button.
  local.post('/mail/unsubscribe/:token', forAnybody, takesForm(), (c) => {
    const own = findMail(c.var, c.req.param('token'));
    if (!own) return gone(c);
    // A repeated POST is recorded again and shows the same page, so pressing twice does no harm.
    recordMailEvent(own.company, own.mail.id, { type: 'unsubscribed' });
    const { name } = mailingCompanyOf(own.company);
    return answer(c, {
      title: 'You are unsubscribed · أُلغي اشتراكك',
      lead: [
        `${name} no longer sends marketing email to ${own.mail.email}.`,
        `لم تعد ${name} ترسل رسائل تسويقية إلى ${own.mail.email}.`,
      ],
      body: html``,
    });
  });
}

function gone(c: Context) {
  return answer(c, {
    title: 'This link no longer works · لم يعد هذا الرابط يعمل',
    lead: ['Open the link in a newer email.', 'افتح الرابط من رسالة أحدث.'],
    body: html``,
  });
}

function answer(c: Context, page: { title: string; lead: [string, string]; body: Markup }) {
  // The address holds the token, which is all one needs to act for this reader, so it must not
  // travel on as a referrer.
  c.header('Referrer-Policy', 'no-referrer');
  return c.html(localPage(page));
}
