import { createRequire } from 'node:module';
import type SanitizeHtml from 'sanitize-html';
import { cleanDeclarations, cleanSheet } from './clean-styles.ts';

// Loaded on first use, so that starting stays quick, and at once, since a handler awaits nothing.
const load = createRequire(import.meta.url);

const MORE_TAGS =
  'img font center del ins strike big tt style details summary fieldset legend label'.split(' ');
const LAYOUT_ATTRIBUTES =
  'style class id dir lang title hidden align valign nowrap width height bgcolor color face size border cellpadding cellspacing colspan rowspan'.split(
    ' ',
  );
const LIST_ATTRIBUTES = ['start', 'type', 'value', 'reversed'];
/** Inside a cell that leaves pictures no gaps, letters would have no height. */
const PICTURE_TEXT =
  'width:auto;height:auto;margin-inline-end:.4em;font-size:max(1em,13px);line-height:1.4;';
const SIZE = /(?:^|;)\s*(?:(?:max|min)-)?(?:width|height|line-height|font-size)\s*:[^;]*/gi;

/**
 * Keeps what a stranger's mail says and how it looks, and nothing that runs or fetches. The page's
 * frame guards once more against both. `pictureAt` gives the picture as a data URL, if it may show.
 */
export function cleanHtml(html: string, pictureAt: (source: string) => string | undefined): string {
  const sanitize: typeof SanitizeHtml = load('sanitize-html');
  const cleaned = sanitize(html, {
    allowedTags: [...sanitize.defaults.allowedTags, ...MORE_TAGS],
    allowVulnerableTags: true,
    nonTextTags: ['script', 'textarea', 'option', 'title', 'noscript'],
    allowedAttributes: {
      '*': LAYOUT_ATTRIBUTES,
      a: ['href', 'rel'],
      img: ['src', 'alt'],
      ol: LIST_ATTRIBUTES,
      ul: LIST_ATTRIBUTES,
      li: LIST_ATTRIBUTES,
    },
    allowedSchemesByTag: { img: ['data'] },
    parseStyleAttributes: false,
    transformTags: {
      '*': (tagName, { style = '', ...others }) => ({
        tagName,
        attribs: { ...others, style: cleanDeclarations(style) },
      }),
      html: asBlock,
      body: asBlock,
      button: 'span',
      input: (_, { type = '', checked, style = '', ...others }) => ({
        tagName: 'span',
        attribs: { ...others, style: cleanDeclarations(style) },
        text: type.toLowerCase() !== 'checkbox' ? '' : checked === undefined ? '☐ ' : '☑ ',
      }),
      img(tagName, { src = '', title = '', alt = title, style = '', ...others }) {
        const picture = pictureAt(src.trim());
        if (picture) return { tagName, attribs: { ...others, alt, style, src: picture } };
        const text = alt.trim();
        // The class may hide one of two pictures, such as a logo for each theme.
        const { class: name = '' } = others;
        const look = PICTURE_TEXT + style.replace(SIZE, '');
        const attribs: SanitizeHtml.Attributes = text ? { class: name, style: look } : {};
        return { tagName: 'span', attribs, text };
      },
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
  // Only real sheets are left unescaped.
  return cleaned.replace(
    /(<style[^>]*>)([\s\S]*?)(<\/style>)/g,
    (_, start, css, end) => start + cleanSheet(css) + end,
  );
}

/** The frame has a body of its own, and this one may bring colours and a direction. */
function asBlock(_: string, { bgcolor, text, style = '', ...others }: SanitizeHtml.Attributes) {
  const colours = `${bgcolor ? `background-color:${bgcolor};` : ''}${text ? `color:${text};` : ''}`;
  return { tagName: 'div', attribs: { ...others, style: colours + style } };
}
