import { schemeOf } from '#rules/mail/design/address-rules.ts';

const LINKS = new Set(['http', 'https', 'mailto', 'tel', 'sms']);
const PICTURE_DATA = /^\s*data:image\/(png|gif|jpe?g|webp|svg\+xml)[;,]/i;

/** Without a scheme an address leads to the company's own site, or is a tag to be filled. */
export function isSafeLink(address: string): boolean {
  const scheme = schemeOf(address);
  return !scheme || LINKS.has(scheme);
}

export function isSafePicture(address: string): boolean {
  const scheme = schemeOf(address);
  return !scheme || scheme === 'http' || scheme === 'https' || PICTURE_DATA.test(address);
}
