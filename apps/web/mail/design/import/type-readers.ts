/*
 * Reads the edited HTML of a block back into its stored fields by comparing it with a baseline
 * rendering. `readFields` picks a reader by the type of the previous block. Apart from raw HTML, a
 * reader first makes sure that nothing outside its editable parts differs, often by blanking those
 * parts on both sides and comparing signatures, and then reads them within the length limits.
 * Undefined at any step means that the fields cannot express the edit, and it is passed up
 * unchanged.
 */
import type { BlockOf, BlockType, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { textStyles } from '#contracts/mail/design/render-marks.ts';
import { BLOCK_LENGTHS, MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { hasOnlyTextStyles, isRunning, plainText, shortText, TEXT_TAGS } from './element-rules.ts';
import { htmlSignature, removeComments, settledHtml } from './html-signature.ts';
import { canonicalStyle, dropStyles, readPixels } from './style-values.ts';

/** Reads an edited block's fields back. Nothing where the edit says more than the fields can. */
type Reader<Block> = (
  edited: Element,
  baseline: Element,
  previous: Block,
) => Partial<Block> | undefined;

/**
 * Divider, spacer and footer have no reader, so `readFields` returns undefined for them even if
 * nothing was edited.
 */
const READERS: { [Type in BlockType]?: Reader<BlockOf<Type>> } = {
  // The tag name is not part of `shapeOf`, so an h1 turned into an h2 with the same attributes is
  // read as level 2. An h4, or a second element beside the heading, is refused.
  heading(edited, baseline) {
    const [heading, before] = [onlyChild(edited), onlyChild(baseline)];
    const level = /^h([123])$/.exec(heading?.localName ?? '')?.[1];
    if (!heading || !before || !level || shapeOf(heading) !== shapeOf(before)) return undefined;
    const text = plainText(heading);
    if (text === undefined || text.length > BLOCK_LENGTHS.heading) return undefined;
    return { text, level: Number(level) as 1 | 2 | 3 };
  },

  // The wrapping div has to keep its attributes, because only what is inside it is stored. The
  // limit counts the HTML with its tags, not just the visible letters.
  text(edited, baseline) {
    const [text, before] = [onlyChild(edited), onlyChild(baseline)];
    if (text?.localName !== 'div' || !before || shapeOf(text) !== shapeOf(before)) return undefined;
    const html = readText(text);
    return html !== undefined && html.length <= BLOCK_LENGTHS.text ? { html } : undefined;
  },

  button(edited, baseline, previous) {
    // Blanks the address and the label, the two things that may differ. Any other difference, such
    // as a new style on the link, still shows in the signatures and refuses the edit.
    const mask = (copy: Element) => {
      const link = copy.querySelector('a');
      link?.removeAttribute('href');
      link?.replaceChildren();
    };
    const [link, before] = [edited.querySelector('a'), baseline.querySelector('a')];
    if (!link || !before || !isSameApart(edited, baseline, mask)) return undefined;
    const text = plainText(link);
    const url = changedAddress(link, before, previous.url);
    if (text === undefined || text.length > BLOCK_LENGTHS.button || url === undefined)
      return undefined;
    return { text, url };
  },

  image: (edited, baseline, previous) =>
    readPicture(edited, baseline, {
      link: previous.link,
      longestAlt: BLOCK_LENGTHS.alt.image,
      widest: 1200,
    }),

  logo(edited, baseline, previous) {
    const limits = { link: previous.link, longestAlt: BLOCK_LENGTHS.alt.logo, widest: 600 };
    return readPicture(edited, baseline, limits);
  },

  unsubscribe(edited, baseline) {
    // Only the labels are blanked. The addresses stay in the comparison, so changing one refuses
    // the edit.
    const mask = (copy: Element) => {
      for (const link of copy.querySelectorAll('a')) link.replaceChildren();
    };
    if (!isSameApart(edited, baseline, mask)) return undefined;
    // Told apart by order alone: the first link is the way out, the second the preferences.
    const [text, preferenceText] = [...edited.querySelectorAll('a')].map((link) =>
      shortText(link, BLOCK_LENGTHS.unsubscribe),
    );
    // The baseline decides whether a second label is due; without this an emptied one would pass
    // as if the block had none.
    const hasPreferences = baseline.querySelectorAll('a').length > 1;
    if (!text || (hasPreferences && !preferenceText)) return undefined;
    return { text, ...(preferenceText && { preferenceText }) };
  },

  menu(edited, baseline, previous) {
    const links = readLinks(edited, baseline, previous.items, BLOCK_LENGTHS.menuLabel);
    return links && { items: links.map(({ text, url }) => ({ label: text, url })) };
  },

  social(edited, baseline, previous) {
    const links = readLinks(edited, baseline, previous.links, BLOCK_LENGTHS.socialLabel);
    if (!links) return undefined;
    // Starts from the stored links so that fields the HTML does not show, such as the network,
    // survive. A label is written only if the text differs from the baseline; otherwise a name
    // that was merely rendered would become a stored label.
    return {
      links: previous.links.map((link, at) => {
        // `readLinks` returns as many links as are stored, so these defaults serve the type
        // checker.
        const { text = '', url = link.url, isRenamed = false } = links[at] ?? {};
        return { ...link, url, ...(isRenamed && { label: text }) };
      }),
    };
  },

  // Raw HTML has no fixed frame around it, so there is nothing to compare with the baseline.
  html: (edited) => ({ html: edited.innerHTML.trim() }),
};

export function readFields(
  edited: Element,
  baseline: Element,
  previous: EmailBlock,
): Partial<EmailBlock> | undefined {
  // The cast holds because the reader is looked up by the type of the very block that it is given.
  const read = READERS[previous.type] as Reader<EmailBlock> | undefined;
  return read?.(edited, baseline, previous);
}

/**
 * Whitespace and comments around the child are ignored; any other loose text means that it does
 * not stand alone.
 */
function onlyChild(parent: Element): Element | undefined {
  const hasText = [...parent.childNodes].some(
    (node) => node instanceof Text && node.data.trim() !== '',
  );
  return parent.children.length === 1 && !hasText ? parent.children[0] : undefined;
}

/** An element's own attributes. */
function shapeOf(element: Element): string {
  // Attributes are joined in their written order, so the same ones in another order count as a
  // change. Styles are compared in canonical form.
  return [...element.attributes]
    .map(({ name, value }) => `${name}=${name === 'style' ? canonicalStyle(value) : value}`)
    .join('|');
}

function isSameApart(edited: Element, baseline: Element, mask: (copy: Element) => void): boolean {
  return (
    htmlSignature(edited.childNodes, { mask }) === htmlSignature(baseline.childNodes, { mask })
  );
}

/** An unchanged address keeps its stored form, which may hold a tag. */
function changedAddress(link: Element, before: Element, stored: string): string | undefined {
  // An emptied address comes back as an empty string, so callers have to test for undefined and
  // not for a falsy value.
  const href = link.getAttribute('href') ?? '';
  if (href === before.getAttribute('href')) return stored;
  return href.length <= MAX_WEB_ADDRESS_LENGTH ? href : undefined;
}

function readLinks(
  edited: Element,
  baseline: Element,
  previous: readonly { url: string }[],
  longest: number,
): { text: string; url: string; isRenamed: boolean }[] | undefined {
  const mask = (copy: Element) => {
    for (const link of copy.querySelectorAll('a')) {
      link.removeAttribute('href');
      link.replaceChildren();
    }
  };
  const [links, before] = [edited, baseline].map((one) => [...one.querySelectorAll('a')]);
  // Links are matched by position, so an added or removed one would pair the rest with the wrong
  // stored address.
  if (links?.length !== previous.length || before?.length !== previous.length) return undefined;
  if (!isSameApart(edited, baseline, mask)) return undefined;
  const read = links.flatMap((link, at) => {
    const [linkBefore, stored] = [before[at], previous[at]];
    const text = plainText(link);
    const url = linkBefore && stored && changedAddress(link, linkBefore, stored.url);
    if (text === undefined || text.length > longest || url === undefined) return [];
    return [{ text, url, isRenamed: text !== plainText(linkBefore as Element) }];
  });
  // Unreadable links were dropped above. If one of three has too long a label, two remain and the
  // whole edit is refused rather than saved in part.
  return read.length === links.length ? read : undefined;
}

interface PictureLimits {
  link: string | undefined;
  longestAlt: number;
  widest: number;
}

/**
 * Holds just what changed. A `width` key with the value undefined means full width, while a
 * missing key leaves the stored width alone.
 */
interface PictureFields {
  src?: string;
  alt?: string;
  width?: number | undefined;
  link?: string;
}

function readPicture(
  edited: Element,
  baseline: Element,
  { link: storedLink, longestAlt, widest }: PictureLimits,
): PictureFields | undefined {
  // Spans are emptied because, where there is no picture, a span shows the alternative text, which
  // may be edited.
  const mask = (copy: Element) => {
    for (const picture of copy.querySelectorAll('img')) {
      for (const name of ['src', 'alt', 'width']) picture.removeAttribute(name);
      dropStyles(picture, ['width', 'max-width']);
    }
    copy.querySelector('a')?.removeAttribute('href');
    for (const name of copy.querySelectorAll('span')) name.replaceChildren();
  };
  if (!isSameApart(edited, baseline, mask)) return undefined;
  const fields: PictureFields = {};
  const [picture, before] = [edited.querySelector('img'), baseline.querySelector('img')];
  if (picture && before) {
    const changed = (name: string) => {
      const value = picture.getAttribute(name) ?? '';
      return value === (before.getAttribute(name) ?? '') ? undefined : value;
    };
    const [src, alt, width] = [changed('src'), changed('alt'), changed('width')];
    // An unchanged source is undefined here and passes; an empty one means that the source was
    // taken away, which is refused.
    if (src === '' || (src?.length ?? 0) > MAX_WEB_ADDRESS_LENGTH) return undefined;
    if ((alt?.length ?? 0) > longestAlt) return undefined;
    if (src !== undefined) fields.src = src;
    if (alt !== undefined) fields.alt = alt;
    if (width !== undefined) {
      // '100%' clears the stored width. Any other value has to be readable as pixels within
      // `widest`, or the edit is refused.
      fields.width = width === '100%' ? undefined : readPixels(width, widest);
      if (width !== '100%' && fields.width === undefined) return undefined;
    }
  } else {
    const name = edited.querySelector('span');
    const alt = name && plainText(name);
    if (alt === null || alt === undefined || alt.length > longestAlt) return undefined;
    fields.alt = alt;
  }
  const [link, linkBefore] = [edited.querySelector('a'), baseline.querySelector('a')];
  if (!link || !linkBefore) return fields;
  const address = changedAddress(link, linkBefore, storedLink ?? '');
  return address === undefined ? undefined : { ...fields, link: address };
}

/** The text as it is stored, or nothing where it holds more than plain writing. */
function readText(rendered: Element): string | undefined {
  // Works on a clone, since rendered styles are stripped along the way and the edited element must
  // stay as it is.
  const copy = rendered.cloneNode(true) as Element;
  removeComments(copy);
  // The styles that rendering gives each tag follow from the style of the wrapper.
  const expected: Record<string, string> = textStyles(canonicalStyle(copy.getAttribute('style')));
  for (const element of copy.querySelectorAll('*')) {
    const name = element.localName;
    const style = expected[name];
    if (!TEXT_TAGS.has(name) || isRunning(element.getAttribute('href'))) return undefined;
    if (style === undefined && !hasOnlyTextStyles(element)) return undefined;
    if (style !== undefined) {
      // A rendered style has to be exactly the expected one. It is then removed, as it belongs to
      // the look of the block and not to the stored text.
      const own = canonicalStyle(element.getAttribute('style'));
      if (own !== canonicalStyle(style)) return undefined;
      element.removeAttribute('style');
    }
    // What may remain is `dir` with a valid value, `style`, and `href` or `target` on a link. A
    // class or an id refuses the text.
    const isKnown = [...element.attributes].every(({ name: attribute, value }) => {
      if (attribute === 'dir') return value === 'ltr' || value === 'rtl';
      return attribute === 'style' || (name === 'a' && /^(href|target)$/.test(attribute));
    });
    if (!isKnown) return undefined;
  }
  return settledHtml(copy);
}
