import { SESSION_CALLS } from '#contracts/accounts/session-calls.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { type Account, findAccountByEmail } from '#service/directory/accounts.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { forAnybody } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { serving } from '#service/frame/serving.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { handToHolder, languageOf } from './account-holder.ts';
import { resetLinks } from './reset-links.ts';

const linkRequests = defineTryLimit({ tries: 5, withinMs: HOUR_MS });

const MAIL = defineTexts({
  subject: ['Reset your Velkari password', 'إعادة تعيين كلمة المرور في فيلكاري'],
  text: [
    'Hello {name},\nChoose a new password with this link. It works once, for 30 minutes.',
    'مرحبًا {name}،\nيمكن اختيار كلمة مرور جديدة عبر هذا الرابط. يعمل الرابط مرة واحدة ولمدة 30 دقيقة.',
  ],
});

export function serveReset(api: AreaHost['api']): void {
  const serve = serving(api, SESSION_CALLS);

  // Answer and limit are the same whether or not the address has an account.
  serve('POST product/auth/password/forgot', forAnybody, (c, { input: { email } }) => {
    linkRequests.count(c.var, email);
    const account = findAccountByEmail(c.var, email);
    if (account) mailResetLink(c.var, account);
    return { requested: true as const };
  });

  serve('POST product/auth/password/reset', forAnybody, (c, { input: { token, password } }) => {
    const accountId = resetLinks.peek(c.var, token);
    if (!accountId) throw new Refusal(400, 'RESET_LINK_INVALID', 'This link is used or too old.');
    handToHolder(c.var, accountId, hashPassword(password));
    return { changed: true as const };
  });
}

function mailResetLink(context: ServiceContext, { id, name, email }: Account): void {
  const language = languageOf(context, id);
  sendOut(context, {
    channel: 'mail',
    to: email,
    subject: MAIL.text(language, 'subject'),
    text: mailText(MAIL, language, 'text', { name }),
    link: `${context.origin}/reset-password#token=${resetLinks.issue(context, id)}`,
  });
}
