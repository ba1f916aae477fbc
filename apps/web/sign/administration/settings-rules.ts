import { REPLY_ADDRESS_FORM, type WhatsappTemplate } from '#contracts/sign/administration.ts';
import type { SignDeliverySettings } from '#contracts/sign/requests/settings-requests.ts';
import type { SignAuthMethod } from '#contracts/sign/sign.ts';

/** The last one stays. The default is chosen among them in the order in which they were allowed. */
export function withAuthMethod(
  allowed: SignAuthMethod[],
  method: SignAuthMethod,
  isTicked: boolean,
): SignAuthMethod[] {
  const others = allowed.filter((one) => one !== method);
  if (isTicked) return allowed.includes(method) ? allowed : [...allowed, method];
  return others.length > 0 ? others : allowed;
}

export function defaultAmong(allowed: SignAuthMethod[], chosen: SignAuthMethod): SignAuthMethod {
  return allowed.includes(chosen) ? chosen : (allowed[0] ?? chosen);
}

export function whatsappTemplateValue(template: WhatsappTemplate | null): string {
  return template ? `${template.name}|${template.language}` : '';
}

export function parseWhatsappTemplateValue(value: string) {
  const [name, language] = value.split('|');
  return name && language ? { name, language } : null;
}

/** The chosen one comes first when the number no longer has it. */
export function whatsappTemplateOptions(
  chosen: WhatsappTemplate | null,
  loaded: readonly WhatsappTemplate[],
) {
  const isListed = loaded.some(
    (one) => whatsappTemplateValue(one) === whatsappTemplateValue(chosen),
  );
  return (chosen && !isListed ? [chosen, ...loaded] : loaded).map((template) => ({
    value: whatsappTemplateValue(template),
    label: [template.name, template.language, template.category?.toLowerCase()]
      .filter(Boolean)
      .join(' · '),
  }));
}

type ReplyChoice = Pick<SignDeliverySettings, 'replyTo' | 'companyReplyTo'>;

export function isReplyAddressValid({ replyTo, companyReplyTo }: ReplyChoice): boolean {
  return replyTo !== 'company' || replyAddressToSave(companyReplyTo) !== null;
}

/** A half-typed address, hidden again by choosing the sender, must not keep the rest from being saved. */
export function replyAddressToSave(typed: string | null): string | null {
  const address = typed?.trim() ?? '';
  return REPLY_ADDRESS_FORM.test(address) ? address : null;
}
