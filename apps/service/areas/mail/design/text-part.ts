/*
 * Makes the plain text of a mail from its finished HTML, through a chain of replacements whose
 * order matters.
 */
import { RAISED, raised } from '#service/bytes/plain-text.ts';

const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' };

/**
 * The closing tag must have the same name as the opening one.
 */
const STRUCK_OUT = /<((?:s|strike|del)\b|\w+(?=[^>]*\bline-through\b))[^>]*>(.*?)<\/\1>/gi;

/** A rendered mail for programs that show no HTML. */
export function textPartOf(html: string): string {
  const body = html.replace(/^[\s\S]*<body[^>]*>/i, '').replace(/<style[\s\S]*?<\/style>/gi, '');
  // White space is collapsed before tags become line breaks, or those would be lost too. Entities
  // are decoded after the tags are gone, so that "&lt;b&gt;" stays as the text "<b>".
  return (
    body
      .replace(/<div class="vk-preheader"[\s\S]*?<\/div>/, '')
      .replace(/\s+/g, ' ')
      .replace(/<a\b[^>]*href="([^"]*)"[^>]*>(.*?)<\/a>/gi, (_, address: string, text: string) =>
        address.startsWith('http') && address !== text ? `${text} (${address})` : text,
      )
      .replace(/<img\b[^>]*alt="([^"]*)"[^>]*>/gi, '$1')
      .replace(RAISED, raised)
      // An old price must not look like the new one.
      .replace(STRUCK_OUT, '~$2~')
      .replace(/<li\b[^>]*>/gi, '\n• ')
      .replace(/<br\b[^>]*>|<\/(p|div|h\d|tr|table|ul|ol)>/gi, '\n')
      .replace(/<\/t[dh]>/gi, ' ')
      .replace(/<[^>]*>/g, '')
      .replace(/&(amp|lt|gt|quot|nbsp);/g, (_, name: string) => ENTITIES[name] ?? '')
      .replace(/[ \t]*\n[ \t]*/g, '\n')
      .replace(/\n{3,}/g, '\n\n')
      .trim()
  );
}
