import type { MessageBody } from '#contracts/mailbox/mail.ts';
import { textDirection } from '#rules/mailbox/line-direction.ts';
import type { StoredContent } from '#service/areas/mailbox/threads.ts';
import { pictureTypeOf } from '#service/bytes/pictures.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { cleanHtml } from './clean-html.ts';

const EMBEDDED_PICTURE = /^data:image\/(png|gif|jpeg|webp);/i;
/** Generators write the other value whatever the language is. */
const SAYS_RTL = /<(?:html|body)\b[^>]*\bdir=["']?rtl/i;

export function bodyFor(
  company: CompanyContext,
  content: StoredContent,
  { trustedSender, showsImages }: { trustedSender: boolean; showsImages: boolean },
): MessageBody {
  let blockedImages = 0;

  function pictureAt(source: string): string | undefined {
    if (EMBEDDED_PICTURE.test(source)) return source;
    if (/^(https?:)?\/\//i.test(source) && !showsImages) {
      blockedImages += 1;
      return undefined;
    }
    // An address found in a mail is never fetched: a picture shows only if it came stored with it.
    const stored = content.attachments.find((one) => one.source === source);
    const bytes = stored && company.bytes.read(stored.content);
    const type = bytes && pictureTypeOf(bytes);
    return type ? `data:${type};base64,${bytes.toString('base64')}` : undefined;
  }

  const html = content.html === null ? null : cleanHtml(content.html, pictureAt);
  return {
    html,
    blockedImages,
    trustedSender,
    text: content.text,
    direction: SAYS_RTL.test(content.html ?? '') ? 'rtl' : textDirection(content.text),
    attachments: content.attachments.map(({ id, filename, inline, content }) => ({
      id,
      filename,
      inline,
      sizeBytes: content.size,
    })),
  };
}
