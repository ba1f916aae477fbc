/*
 * Builds what a reader gets of one message: cleaned HTML, plain text, direction and a list of
 * attachments without their bytes. The cleaner asks `pictures` about each image, and the answer
 * takes `withheld` from the same object afterwards.
 */
import type { MessageBody } from '#contracts/mailbox/mail.ts';
import { textDirection } from '#rules/mailbox/line-direction.ts';
import type { StoredContent } from '#service/areas/mailbox/threads.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { cleanHtml } from './clean-html.ts';
import { MailPictures } from './withheld-pictures.ts';

/** Generators write the other value whatever the language is. */
const SAYS_RTL = /<(?:html|body)\b[^<>]*\bdir=["']?rtl/i;

export function bodyFor(
  company: CompanyContext,
  content: StoredContent,
  { trustedSender, showsImages }: { trustedSender: boolean; showsImages: boolean },
): MessageBody {
  const pictures = new MailPictures(company, content, showsImages);
  // Passed without its object, so `pictureAt` must not rely on the call to set `this`.
  const html = content.html === null ? null : cleanHtml(content.html, pictures.pictureAt);
  // Only an explicit rtl mark in the original HTML settles the direction; otherwise the plain text
  // decides.
  return {
    html,
    blockedImages: pictures.withheld,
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
