import { withoutMarks } from './typed-digits.ts';

const MAILBOX = String.raw`[^\s/?#@:]+@[^\s/?#@:]+\.[^\s/?#@:]+$`;
const SITE = /^[^\s/?#@:]+\.\p{L}[\p{L}\d-]+(?::\d+)?(?:[/?#]|$)/u;

/** Fields begin with "https://", and what is pasted behind it is whole without that. */
const NEEDLESS_START = new RegExp(`^(?:https?://)+(?=https?://|mailto:|${MAILBOX})`, 'i');
/** Or in front of it. */
const NEEDLESS_END = /(?<=.)https?:\/\/$/i;

/**
 * For a link, what somebody typed or pasted: "www.shop.example", "https://https://shop.example" and
 * "anna@shop.example" lead where they should. What is none of these stays as it is.
 */
export function readAddress(typed: string): string {
  const address = withoutMarks(typed).trim().replace(NEEDLESS_END, '').replace(NEEDLESS_START, '');
  if (new RegExp(`^${MAILBOX}`).test(address)) return `mailto:${address}`;
  return SITE.test(address) ? `https://${address}` : address;
}
