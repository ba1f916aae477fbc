/*
 * Proves a sender address by mailing a link to it. askAddress issues a token that names the
 * organization and the sender, and sends the link through the outbox; serveConfirmation answers
 * that link. Opening it shows a form, and submitting the form brings the same token back with a
 * confirmed value, which takes the token and marks the sender as confirmed.
 */
import { html } from 'hono/html';
import { LANGUAGES } from '#contracts/language.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import { type StoredSender, sendersOf } from '#service/areas/mail/senders.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { localPage } from '#service/web/local-page.ts';

const CONFIRM_PATH = '/mail/sender';

const MAIL = defineTexts({
  question: [
    '{name} wants to send mail from this address.',
    'تريد {name} إرسال البريد من هذا العنوان.',
  ],
});

/**
 * The route's path names no company, so the token has to carry the organization as well as the
 * sender. It is issued for seven days.
 */
const confirmations = defineTokens<{ organizationId: string; senderId: string }>('mail-sender', {
  lifetimeMs: 7 * DAY_MS,
});

export function askAddress(
  company: CompanyContext,
  { id, email }: Pick<StoredSender, 'id' | 'email'>,
) {
  const { organizationId, origin } = company;
  const token = confirmations.issue(company, { organizationId, senderId: id });
  const { name } = companiesIn(company).get(organizationId);
  sendOut(company, {
    channel: 'mail',
    to: email,
    subject: 'Confirm your sender address · تأكيد عنوان المرسل',
    text: LANGUAGES.map((language) => mailText(MAIL, language, 'question', { name })).join('\n'),
    link: `${origin}${LOCAL_ROOT}${CONFIRM_PATH}?${new URLSearchParams({ token })}`,
  });
}

export function serveConfirmation(local: AreaHost['local']): void {
  // The link only asks: programs that check mail open links too.
  local.get(CONFIRM_PATH, (c) => {
    const { token = '', confirmed } = c.req.query();
    // Peeking leaves the token in place, so the link can be opened before the button is pressed;
    // the token is taken only on confirmation.
    const grant = confirmations.peek(c.var, token);
    // The senders are read in the organization the token names, whichever one the request's own
    // context has. Without a grant the lookup below is skipped.
    const owner = { ...c.var, organizationId: grant?.organizationId ?? '' };
    const sender = grant && sendersOf(owner).find(grant.senderId);
    // An unknown token and a sender removed since the mail went out both end here with 410.
    if (!sender) return c.html(expiredPage(), 410);
    if (confirmed) {
      confirmations.take(c.var, token);
      sendersOf(owner).update(sender.id, { address: 'confirmed' });
    }
    return c.html(confirmationPage(sender, confirmed ? null : token));
  });
}

/** Without a token the address has been confirmed. */
function confirmationPage({ email }: StoredSender, token: string | null) {
  // The form has no action or method, so the browser sends it by GET to the same path and replaces
  // the query with the form's fields. That is why the token is repeated as a hidden field.
  const question = html`<form class="card">
    <input type="hidden" name="token" value="${token}" />
    <button name="confirmed" value="1">Confirm · تأكيد</button>
  </form>`;
  return localPage({
    title: email,
    lead: token
      ? ['May mail be sent from this address?', 'هل يُسمح بإرسال البريد من هذا العنوان؟']
      : ['This address is confirmed.', 'تم تأكيد هذا العنوان.'],
    body: token ? question : html`<a href="/">Velkari</a>`,
  });
}
