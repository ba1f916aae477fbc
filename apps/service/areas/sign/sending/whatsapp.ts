/*
 * Writes WhatsApp messages from a fixed set of templates and tells what keeps a company from doing
 * so. The company's settings name a channel and one template for each use; both are checked again
 * at every sending, since a channel can lose its connection after it was chosen. The finished text
 * goes to the outbox.
 */
import { LANGUAGES } from '#contracts/language.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { verificationSettings } from '#service/areas/sign/sign-settings.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type TemplateUse = keyof typeof CATEGORIES;

/**
 * Ties each use to the category that its template must have. The keys are also the names under
 * which the settings keep the choice.
 */
const CATEGORIES = { otpTemplate: 'AUTHENTICATION', linkTemplate: 'UTILITY' } as const;

const TEMPLATE_TEXTS = defineTexts({
  sign_code: [
    'Your verification code is {code}. Do not pass it on.',
    'رمز التحقق هو {code}. يُرجى عدم مشاركته مع أحد.',
  ],
  sign_link: [
    '{company} sent you “{title}”. Review it here: {link}',
    'وصلك من {company} «{title}». للمراجعة: {link}',
  ],
});

/** Here every number has the same. */
export const APPROVED_TEMPLATES = LANGUAGES.flatMap(
  (language) =>
    [
      { name: 'sign_code', language, category: CATEGORIES.otpTemplate },
      { name: 'sign_link', language, category: CATEGORIES.linkTemplate },
    ] as const,
);

/** In the words of the chosen template. False while the company cannot write by WhatsApp. */
export function sendWhatsapp(
  company: CompanyContext,
  to: string,
  use: TemplateUse,
  values: Record<string, string>,
): boolean {
  const template = chosenTemplate(company, use);
  // Both templates must be in order even when just one is used here, because `whatsappObstacle`
  // asks for the pair.
  if (!template || whatsappObstacle(company)) return false;
  // The language is that of the chosen template, not one passed in by the caller.
  const text = mailText(TEMPLATE_TEXTS, template.language, template.name, values);
  sendOut(company, { channel: 'sms', to, subject: 'WhatsApp', text, link: values.link });
  return true;
}

/**
 * Gives the first obstacle, or null for none. The channel is looked at before the templates, so a
 * company with neither hears 'no_channel'.
 */
export function whatsappObstacle(company: CompanyContext) {
  const { channelId } = verificationSettings.of(company).whatsapp;
  if (!channelId) return 'no_channel';
  if (channelsOf(company).find(channelId)?.status !== 'connected') return 'channel_needs_attention';
  const hasBoth = chosenTemplate(company, 'otpTemplate') && chosenTemplate(company, 'linkTemplate');
  return hasBoth ? null : 'templates_missing';
}

/** One made for the other use has no place for what must be said. */
function chosenTemplate(company: CompanyContext, use: TemplateUse) {
  // With nothing chosen the name is undefined and matches no template. 'sign_link' stored as the
  // `otpTemplate` isn't found either, for its category is 'UTILITY' and not 'AUTHENTICATION'.
  const chosen = verificationSettings.of(company).whatsapp[use];
  return APPROVED_TEMPLATES.find(
    ({ name, language, category }) =>
      name === chosen?.name && language === chosen.language && category === CATEGORIES[use],
  );
}
