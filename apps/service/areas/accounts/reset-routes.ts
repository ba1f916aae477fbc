import { Hono } from 'hono';
import { z } from 'zod';
import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import {
  type Account,
  EmailAddress,
  findAccountByEmail,
  NewPassword,
} from '#service/directory/accounts.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { defineTryLimit } from '#service/frame/try-limit.ts';
import { handToHolder, languageOf } from './account-holder.ts';
import { resetLinks } from './reset-links.ts';

const ForgotBody = z.object({ email: EmailAddress });
const ResetBody = z.object({ token: z.string(), password: NewPassword });

const linkRequests = defineTryLimit({ tries: 5, withinMs: HOUR_MS });

const MAIL = defineTexts({
  subject: ['Reset your Velkari password', 'إعادة تعيين كلمة المرور في فيلكاري'],
  text: [
    'Hello {name},\nChoose a new password with this link. It works once, for 30 minutes.',
    'مرحبًا {name}،\nاختر كلمة مرور جديدة عبر هذا الرابط. يعمل الرابط مرة واحدة ولمدة 30 دقيقة.',
  ],
});

export function resetRoutes() {
  const routes = new Hono<PublicEnv>();

  // Answer and limit are the same whether or not the address has an account.
  routes.post('/forgot', forAnybody, async (c) => {
    const { email } = ForgotBody.parse(await c.req.json());
    linkRequests.count(c.var, email);
    const account = findAccountByEmail(c.var, email);
    if (account) mailResetLink(c.var, account);
    return c.json({ requested: true });
  });

  routes.post('/reset', forAnybody, async (c) => {
    const { token, password } = ResetBody.parse(await c.req.json());
    const accountId = resetLinks.peek(c.var, token);
    if (!accountId) throw new Refusal(400, 'RESET_LINK_INVALID', 'This link is used or too old.');
    handToHolder(c.var, accountId, hashPassword(password));
    return c.json({ changed: true });
  });

  return routes;
}

function mailResetLink(context: ServiceContext, { id, name, email }: Account): void {
  const language = languageOf(context, id);
  sendOut(context, {
    channel: 'mail',
    to: email,
    subject: MAIL.text(language, 'subject'),
    text: MAIL.text(language, 'text', { name }),
    link: `${context.origin}/reset-password#token=${resetLinks.issue(context, id)}`,
  });
}
