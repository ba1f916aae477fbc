import { randomUUID } from 'node:crypto';
import { html } from 'hono/html';
import { LANGUAGES } from '#contracts/language.ts';
import type { Sender } from '#contracts/mail/sending/sending.ts';
import { SENDING_CALLS } from '#contracts/mail/sending/sending-calls.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import {
  allSenders,
  preferSender,
  type StoredSender,
  sendersOf,
} from '#service/areas/mail/senders.ts';
import { changeMailSettings, mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { logAudit } from '#service/records/audit.ts';
import { localPage } from '#service/web/local-page.ts';

const CONFIRM_PATH = '/mail/sender';

const MAIL = defineTexts({
  question: [
    '{name} wants to send mail from this address.',
    'تريد {name} إرسال البريد من هذا العنوان.',
  ],
});

const confirmations = defineTokens<{ organizationId: string; senderId: string }>('mail-sender', {
  lifetimeMs: 7 * DAY_MS,
});

export function serveSenders({ company, local }: AreaHost): void {
  const serve = serving(company, SENDING_CALLS);
  const admin = requires('marketing.admin');

  serve('GET mail/senders', requires('marketing.read', 'marketing.admin'), (c) => ({
    items: allSenders(c.var).reverse(),
  }));

  serve('POST mail/senders', admin, (c, { input }) => {
    if (sendersOf(c.var).count({ email: input.email }) > 0)
      throw conflict('MAIL_SENDER_EXISTS', 'This address has been added already.');
    const unproven = { address: 'unasked', isPreferred: false } as const;
    const createdAt = timestamp(c.var.clock);
    const sender = sendersOf(c.var).save({ id: randomUUID(), createdAt, ...input, ...unproven });
    logAudit(c.var, 'mail.sender_added', `mail_sender:${sender.id}`, input.email);
    return verify(c.var, sender);
  });

  serve('DELETE mail/senders/:id', admin, (c, { id }) => {
    const removed = sendersOf(c.var).find(id);
    if (removed) logAudit(c.var, 'mail.sender_removed', `mail_sender:${id}`, removed.email);
    sendersOf(c.var).remove(id);
    return { deleted: true };
  });

  serve('POST mail/senders/:id/verify', admin, (c, { id }) =>
    verify(c.var, sendersOf(c.var).get(id)),
  );

  serve('POST mail/senders/:id/default', admin, (c, { id }) => {
    preferSender(c.var, senderView(c.var, id).id);
    // It stands in the settings too, whose form would otherwise choose the former one again.
    changeMailSettings(c.var, { version: mailSettingsOf(c.var).version + 1 });
    return senderView(c.var, id);
  });

  // The link only asks: programs that check mail open links too.
  local.get(CONFIRM_PATH, (c) => {
    const { token = '', confirmed } = c.req.query();
    const grant = confirmations.peek(c.var, token);
    const owner = { ...c.var, organizationId: grant?.organizationId ?? '' };
    const sender = grant && sendersOf(owner).find(grant.senderId);
    if (!sender) return c.html(expiredPage(), 410);
    if (confirmed) {
      confirmations.take(c.var, token);
      sendersOf(owner).update(sender.id, { address: 'confirmed' });
    }
    return c.html(confirmationPage(sender, confirmed ? null : token));
  });
}

/** Where a proven domain does not vouch for the address, a mail asks the address itself. */
function verify(company: CompanyContext, { id, email }: StoredSender): Sender {
  const view = senderView(company, id);
  if (view.status === 'verified' || view.reason === 'domain_pending') return view;
  const refuses = email.startsWith('bounce@');
  sendersOf(company).update(id, { address: refuses ? 'refused' : 'asked' });
  if (!refuses) askAddress(company, { id, email });
  return senderView(company, id);
}

function askAddress(company: CompanyContext, { id, email }: Pick<StoredSender, 'id' | 'email'>) {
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

function senderView(company: CompanyContext, id: string): Sender {
  const sender = allSenders(company).find((one) => one.id === id);
  if (!sender) throw notFound();
  return sender;
}

/** Without a token the address has been confirmed. */
function confirmationPage({ email }: StoredSender, token: string | null) {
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
