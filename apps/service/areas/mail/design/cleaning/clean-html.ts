import { createRequire } from 'node:module';
import type SanitizeHtml from 'sanitize-html';
import type { RemovedItem } from '#contracts/mail/design/design-preview.ts';
import { isSafeLink, isSafePicture } from '#service/areas/mail/design/markup/addresses.ts';
import { keepingConditionals } from './conditional-comments.ts';
import { withoutLooseCells } from './loose-cells.ts';

// Loaded on first use, so that starting stays quick, and at once, since a handler awaits nothing.
const load = createRequire(import.meta.url);

const TAGS =
  'a abbr b big blockquote br caption center code col colgroup dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre q s section small span strike strong sub sup table tbody td tfoot th thead tr u ul'.split(
    ' ',
  );
const PAGE_TAGS = ['html', 'head', 'body', 'title', 'meta', 'style'];
const ATTRIBUTES =
  'align alt background bgcolor border cellpadding cellspacing class color colspan dir face height href id lang name rel role rowspan size src start style target title valign width aria-*'.split(
    ' ',
  );
/** Goes with everything inside it, and is told to whoever wrote it. */
const ACTIVE =
  'script iframe object embed form link base noscript svg math template textarea select input button video audio'.split(
    ' ',
  );
const ADDRESSES = ['href', 'src', 'background'];

/** The HTML of one block. `styles` are laid under the styles that its elements have. */
export function cleanFragment(html: string, styles: Readonly<Record<string, string>> = {}): string {
  const clean = sanitize(html, { tags: TAGS, styles, remove: () => {} });
  return withoutLooseCells(clean);
}

/** A whole mail, with its head. A fragment stays one. */
export function cleanPage(html: string): { html: string; removed: RemovedItem[] } {
  const removed = new Map<string, number>();
  const cleaning: Cleaning = {
    tags: [...TAGS, ...PAGE_TAGS],
    styles: {},
    remove: (what) => removed.set(what, (removed.get(what) ?? 0) + 1),
  };
  const clean = keepingConditionals(html, (marked) => sanitize(marked, cleaning));
  const isPage = /^\s*<html\b/i.test(clean);
  return {
    html: isPage ? `<!doctype html>\n${clean.trimStart()}` : clean,
    removed: [...removed].map(([what, count]) => ({ what, count })),
  };
}

interface Cleaning {
  tags: string[];
  styles: Readonly<Record<string, string>>;
  remove: (what: string) => void;
}

function sanitize(html: string, { tags, styles, remove }: Cleaning): string {
  const clean: typeof SanitizeHtml = load('sanitize-html');
  return clean(html, {
    allowedTags: tags,
    // A style sheet can fetch and cover, but runs nothing, and mail is only shown in its own frame.
    allowVulnerableTags: true,
    nonTextTags: [...ACTIVE, 'style', 'option', 'xmp', 'title'],
    allowedAttributes: { '*': ATTRIBUTES, meta: ['charset', 'name', 'content'] },
    allowedSchemes: ['http', 'https', 'mailto', 'tel', 'sms'],
    allowedSchemesByTag: { img: ['http', 'https', 'data'] },
    // It would drop a whole style for one tag in double braces.
    parseStyleAttributes: false,
    transformTags: {
      '*': (tagName, attribs) => {
        if (ACTIVE.includes(tagName)) remove(`<${tagName}>`);
        const kept = Object.entries(attribs).filter(([name, value]) => {
          const fault = faultOf(tagName, name, value);
          if (fault) remove(fault);
          return !fault;
        });
        const { style = '', ...others } = Object.fromEntries(kept);
        const whole = (styles[tagName] ?? '') + style;
        return { tagName, attribs: whole ? { ...others, style: whole } : others };
      },
    },
  });
}

function faultOf(tag: string, name: string, value: string): string | undefined {
  if (/^on/i.test(name)) return name.toLowerCase();
  if (!ADDRESSES.includes(name)) return undefined;
  const isSafe = name === 'href' ? isSafeLink : isSafePicture;
  return isSafe(value) ? undefined : `${tag} ${name}`;
}
