/*
 * Builds the preview of an invitation mail that administrators see beside the delivery settings.
 * Subject, text, sender address and reply address come from the helpers for sending, and the brand
 * gives name, logo and colour. These are set into a small page of their own, and nothing is sent.
 */
import { html } from 'hono/html';
import type { Language } from '#contracts/language.ts';
import type { SignDeliveryPreview } from '#contracts/sign/administration.ts';
import { contrastInk } from '#rules/sign/brand-rules.ts';
import { senderDisplayName } from '#rules/sign/sender-names.ts';
import { signBrandOf } from '#service/areas/sign/brand.ts';
import { effectiveFromOf } from '#service/areas/sign/sending/from-address.ts';
import {
  invitationMail,
  replyAddressOf,
} from '#service/areas/sign/sending/invitations-and-endings.ts';
import { MAIL_TEXTS } from '#service/areas/sign/sending/mail-texts.ts';
import type { MemberContext } from '#service/frame/context.ts';

/**
 * Colours the button when the brand has no accent.
 */
const PRODUCT_ACCENT = '#6469ff';

/** As if the caller sent a request under the stored settings. */
export function invitationPreview(caller: MemberContext, locale: Language): SignDeliveryPreview {
  // The caller's own account stands in for the sender, so the reply address can be theirs or the
  // company's, as the settings say.
  const { id: senderId, name: senderName } = caller.account;
  const title = MAIL_TEXTS.text(locale, 'previewTitle');
  const { subject, text } = invitationMail({ title, senderName, subject: '', message: '' }, locale);
  const { name, logoUrl, accent } = signBrandOf(caller);
  // Fixed once, because the button's ink is worked out from the same colour that fills it.
  const fill = accent ?? PRODUCT_ACCENT;
  // The `html` tag escapes the values set into it, so a name like `<i>` shows as text. The nested
  // `html` parts count as markup and are not escaped again. Arabic turns the page from right to
  // left.
  const page = html`<!doctype html>
<html lang="${locale}" dir="${locale === 'ar' ? 'rtl' : 'ltr'}">
  <head><meta charset="utf-8"><title>${subject}</title></head>
  <body style="margin: 0; padding: 20px; background: #f4f5f7; color: #14161c; font: 15px/1.5 system-ui, sans-serif">
    <main style="max-width: 480px; margin: auto; padding: 24px; border-radius: 10px; background: #fff; overflow-wrap: anywhere">
      ${logoUrl ? html`<img src="${logoUrl}" alt="${name}" height="32">` : html`<b>${name}</b>`}
      <h1 style="font-size: 19px">${subject}</h1>
      <p style="white-space: pre-line">${text}</p>
      <b style="display: inline-block; padding: 10px 18px; border-radius: 8px; background: ${fill}; color: ${contrastInk(fill)}">${MAIL_TEXTS.text(locale, 'openButton')}</b>
      <p style="margin-bottom: 0; color: #5b6170; font-size: 12px">${MAIL_TEXTS.text(locale, 'poweredBy')}</p>
    </main>
  </body>
</html>`;
  // The address is the one in effect, which can differ from the chosen sender's while that is not
  // ready.
  return {
    from: { name: senderDisplayName(senderName, locale), address: effectiveFromOf(caller).address },
    replyTo: replyAddressOf(caller, senderId),
    subject,
    html: String(page),
  };
}
