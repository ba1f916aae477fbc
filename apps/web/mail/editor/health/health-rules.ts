/*
 * Reads a design for faults that its readers would notice. designHealth walks the blocks that are
 * not hidden, collects a report on each, adds what concerns the mail as a whole and sorts the
 * result. A report depends on its block alone and is kept under that block object, so an edit must
 * put a new object in its place; one changed in place would keep its old report. HTML is searched
 * with patterns and never parsed into elements.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { MERGE_TAG } from '#contracts/mail/design/merge-tags.ts';
import { DESIGN_WORDS } from '#mail/design/design-words.ts';
import { walkBlocks } from '#rules/mail/design/document-rules.ts';
import { readAddress } from '#rules/reading/addresses.ts';

/** By their levels. */
const CODES = {
  error: ['image_missing', 'image_not_uploaded', 'button_no_text', 'button_no_link'],
  warning: [
    'image_no_alt',
    'link_placeholder',
    'link_invalid',
    'text_empty',
    'text_placeholder',
    'variable_no_fallback',
    'too_wide',
    'no_text',
  ],
} as const;

type HealthLevel = keyof typeof CODES;
/**
 * Drawn from CODES, so a code added to either list there belongs to this type at once.
 */
export type HealthCode = (typeof CODES)[HealthLevel][number];

export interface HealthFinding {
  code: HealthCode;
  /** None for what concerns the whole mail. */
  blockId?: string;
  level: HealthLevel;
}

const WIDEST = 640;
const FEWEST_WORDS = 20;
const NAME_TAGS = new Set(['first_name', 'last_name']);

/** What will make the mail look broken or unwanted; errors first. */
export function designHealth(document: EmailDocument): HealthFinding[] {
  const findings: HealthFinding[] = [];
  let words = 0;
  let images = 0;
  for (const { block } of walkBlocks(document)) {
    // Hidden blocks add no codes, words or pictures. One hidden on phones only is still read.
    if (block.hidden) continue;
    const report = reportOf(block);
    words += report.words;
    // Only image blocks count here, not logos or pictures inside HTML.
    if (block.type === 'image') images += 1;
    for (const code of report.codes)
      findings.push({ code, blockId: block.id, level: levelOf(code) });
  }
  if (document.settings.contentWidth > WIDEST)
    findings.push({ code: 'too_wide', level: 'warning' });
  if (images > 0 && words < FEWEST_WORDS) findings.push({ code: 'no_text', level: 'warning' });
  // Sorting is stable, so within a level the findings keep the order of the blocks.
  return findings.sort(
    (one, other) => Number(other.level === 'error') - Number(one.level === 'error'),
  );
}

interface BlockReport {
  words: number;
  codes: readonly HealthCode[];
}

// An edit leaves all other blocks as they are, so a long mail is not read anew for each letter.
const reports = new WeakMap<EmailBlock, BlockReport>();

function reportOf(block: EmailBlock): BlockReport {
  const known = reports.get(block);
  if (known) return known;
  const text = blockText(block);
  const codes = [
    ...(lacksFallback(text) ? ['variable_no_fallback' as const] : []),
    ...faultsOf(block),
    ...present(
      linksOf(block).some(isPlaceholderLink) && 'link_placeholder',
      linksOf(block).some(leadsNowhere) && 'link_invalid',
    ),
  ];
  // Splitting an empty text gives one empty part; dropping it makes the count zero.
  const report = { words: text.split(/\s+/).filter(Boolean).length, codes };
  reports.set(block, report);
  return report;
}

function faultsOf(block: EmailBlock): HealthCode[] {
  switch (block.type) {
    case 'image': {
      const picture = block.src ? pictureFault(block.src, block.alt) : 'image_missing';
      return present(picture);
    }
    case 'logo':
      // A logo without an address gives an empty string, which present drops, so it raises
      // nothing.
      return present(block.src && pictureFault(block.src, block.alt));
    case 'button': {
      const hasLink = block.url.trim() !== '';
      return present(!block.text.trim() && 'button_no_text', !hasLink && 'button_no_link');
    }
    case 'heading':
      return present(textFault(block));
    case 'text':
      return present(textFault(block), hasLocalImage(block.html) && 'image_not_uploaded');
    case 'html':
    case 'footer':
      return present(hasLocalImage(block.html) && 'image_not_uploaded');
    default:
      return [];
  }
}

/** What new blocks say, whoever's language they were added in. */
const FIRST_TEXTS = [...DESIGN_WORDS.bDefaultHeading, ...DESIGN_WORDS.bDefaultParagraph];

function textFault(block: EmailBlock): HealthCode | undefined {
  // Tags and hard spaces are gone by now, so a paragraph holding only &nbsp; counts as empty.
  const text = blockText(block);
  if (!text) return 'text_empty';
  return FIRST_TEXTS.some((first) => first === text) ? 'text_placeholder' : undefined;
}

/** Wherever a reader can follow one. */
function linksOf(block: EmailBlock): (string | undefined)[] {
  switch (block.type) {
    case 'image':
    case 'logo':
      return [block.link];
    case 'button':
      return [block.url];
    case 'social':
      return block.links.map(({ url }) => url);
    case 'menu':
      return block.items.map(({ url }) => url);
    case 'text':
    case 'html':
    case 'footer':
      return attributesIn(block.html, 'a', 'href');
    default:
      return [];
  }
}

/**
 * Lets callers write a condition and its code in one expression; whatever did not apply falls out
 * here.
 */
function present(...codes: (HealthCode | '' | false | undefined)[]): HealthCode[] {
  return codes.filter((code): code is HealthCode => Boolean(code));
}

function pictureFault(source: string, alt: string): HealthCode | undefined {
  // The address is judged first, so a local picture without words for it is reported once, as not
  // uploaded.
  if (isLocalFile(source)) return 'image_not_uploaded';
  return alt.trim() ? undefined : 'image_no_alt';
}

/** An address that only the computer of whoever wrote the mail can open. */
export function isLocalFile(source: string | undefined): boolean {
  return /^\s*(file:|blob:|[a-z]:[\\/]|\\\\|~\/|\/(Users|home|Volumes)\/|[^/:?#]+\.(png|jpe?g|gif|webp|svg)\s*$)/i.test(
    source ?? '',
  );
}

/** New buttons and links begin as a bare "https://". */
function isPlaceholderLink(link: string | undefined): boolean {
  // An empty link does not match, so a button without one is reported as button_no_link only.
  return /^\s*(https?:\/\/|#|https?:\/\/(www\.)?example\.(com|org|net)\b.*)\s*$/i.test(link ?? '');
}

/** What a tag is filled with may be a whole address. */
const ADDRESS = /^(https?:\/\/[^/]*[.{]|mailto:.|tel:.|sms:.|\{\{)/i;

/** In a mail, neither "www.shop.example" nor "/sale" belongs to any website. */
function leadsNowhere(link: string | undefined): boolean {
  const address = link?.trim();
  // Empty links and placeholders have codes of their own and are not reported twice.
  if (!address || isPlaceholderLink(address)) return false;
  return readAddress(address) !== address || !ADDRESS.test(address);
}

function lacksFallback(text: string): boolean {
  return [...text.matchAll(MERGE_TAG)].some(([, name = '', fallback]) => {
    // Only the two name tags need a fallback; other tags pass without one.
    return NAME_TAGS.has(name) && !fallback;
  });
}

/** Saving takes the address from a picture that lies on somebody's computer. */
function hasLocalImage(html: string): boolean {
  return attributesIn(html, 'img', 'src').some((source) => !source?.trim() || isLocalFile(source));
}

/** Of each such element, in their order. */
function attributesIn(html: string, element: string, attribute: string): (string | undefined)[] {
  // The space demanded before the name keeps data-src from being read as src.
  const value = new RegExp(`\\s${attribute}\\s*=\\s*(?:"([^"]*)"|'([^']*)'|([^\\s>]+))`, 'i');
  // Quoted values are passed over whole, so the > in alt="A > b" does not end the tag early.
  const tags = html.match(new RegExp(`<${element}\\b(?:"[^"]*"|'[^']*'|[^>"'])*>`, 'gi')) ?? [];
  return tags.map((tag) => {
    // An element without the attribute still gives an entry, undefined, which hasLocalImage counts
    // as a lost address.
    const [, double, single, bare] = tag.match(value) ?? [];
    return double ?? single ?? bare;
  });
}

/** What is there to read. */
export function blockText(block: EmailBlock): string {
  // Style blocks go with all they contain, and each tag becomes a space, so words of neighbouring
  // paragraphs do not run together.
  switch (block.type) {
    case 'heading':
    case 'button':
    case 'unsubscribe':
      return block.text.trim();
    case 'text':
    case 'html':
    case 'footer':
      return block.html
        .replace(/<style\b.*?<\/style>|<[^>]*>/gis, ' ')
        .replace(/&nbsp;|&#160;/g, ' ')
        .trim();
    case 'menu':
      return block.items.map(({ label }) => label).join(' ');
    default:
      return '';
  }
}

function levelOf(code: HealthCode): HealthLevel {
  return CODES.error.some((one) => one === code) ? 'error' : 'warning';
}
