import { createRequire } from 'node:module';
import type SanitizeHtml from 'sanitize-html';
import type { MessageBody } from '#contracts/mailbox/mail.ts';
import type { StoredContent } from '#service/areas/mailbox/threads.ts';
import { pictureTypeOf } from '#service/bytes/pictures.ts';
import type { CompanyContext } from '#service/frame/context.ts';

// Loaded on first use, so that starting stays quick, and at once, since a handler awaits nothing.
const load = createRequire(import.meta.url);

const LAYOUT_ATTRIBUTES =
  'style dir align valign width height bgcolor color face size border cellpadding cellspacing colspan rowspan'.split(
    ' ',
  );
const EMBEDDED_PICTURE = /^data:image\/(png|gif|jpeg|webp);/i;
/** An escape could spell any of the others. */
const FETCHING_STYLE = /url|image|src|@|\\/i;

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
    direction: /^\P{L}*[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(content.text) ? 'rtl' : 'ltr',
    attachments: content.attachments.map(({ id, filename, inline, content }) => ({
      id,
      filename,
      inline,
      sizeBytes: content.size,
    })),
  };
}

/** Keeps text, tables and inline styles. The page's frame guards once more against all the rest. */
function cleanHtml(html: string, pictureAt: (source: string) => string | undefined): string {
  const sanitize: typeof SanitizeHtml = load('sanitize-html');
  const withSafeStyle = ({ style = '', ...others }: SanitizeHtml.Attributes) => ({
    ...others,
    style: style
      .split(';')
      .filter((rule) => !FETCHING_STYLE.test(rule))
      .join(';'),
  });
  return sanitize(html, {
    allowedTags: [...sanitize.defaults.allowedTags, 'img', 'font', 'center'],
    nonTextTags: ['script', 'style', 'textarea', 'option', 'title', 'noscript', 'button'],
    allowedAttributes: { '*': LAYOUT_ATTRIBUTES, a: ['href', 'rel'], img: ['src', 'alt'] },
    allowedSchemesByTag: { img: ['data'] },
    parseStyleAttributes: false,
    exclusiveFilter: ({ tag, attribs }) => tag === 'img' && !attribs.src,
    transformTags: {
      '*': (tagName, attribs) => ({ tagName, attribs: withSafeStyle(attribs) }),
      img: (tagName, attribs) => ({
        tagName,
        attribs: { ...attribs, src: pictureAt(attribs.src?.trim() ?? '') ?? '' },
      }),
      // A link without a scheme would lead into the application itself.
      a: (tagName, { href = '', ...others }) => ({
        tagName,
        attribs: {
          ...others,
          rel: 'noopener noreferrer',
          ...(/^\s*(https?:\/\/|mailto:)/i.test(href) && { href }),
        },
      }),
    },
  });
}
