import { fallbackWord, MERGE_TAG } from '#contracts/mail/design/merge-tags.ts';
import { isSafeLink, isSafePicture } from './markup/addresses.ts';
import { escapeMarkup } from './markup/markup.ts';

type MergeValues = Readonly<Record<string, string>>;

/** As other systems write them, in designs that were made there. */
const FOREIGN_TAG = /\*\|[\w:. ]+\|\*|%%\w[\w. ]*%%|\{%[^{}]*%\}|\{\{[^{}]*\}\}/g;
/** No reader sees it: the mail has its own subject. */
const TITLES = /<title>[^<]*<\/title>/g;

/** Fills tags, and notes the names that nothing fills. */
export class TagFiller {
  readonly missing = new Set<string>();
  readonly designed = new Map<string, string>();
  readonly #values: MergeValues;
  readonly #escaped: MergeValues;
  readonly #keepsUnknown: boolean;

  /** With `keepsUnknown` a tag that nothing fills stays; else it is its fallback, or blank. */
  constructor(values: MergeValues, { keepsUnknown = false } = {}) {
    this.#values = values;
    this.#escaped = Object.fromEntries(
      Object.entries(values).map(([name, value]) => [name, escapeMarkup(value)]),
    );
    this.#keepsUnknown = keepsUnknown;
  }

  fillText(text: string): string {
    this.#noteForeign(text);
    return this.#fill(text, this.#values);
  }

  /** A value can never become markup, nor an address that runs something. */
  fillHtml(html: string): string {
    this.#noteForeign(html);
    return html
      .replace(
        /\b(href|src|background)="([^"]*\{\{[^"]*)"/g,
        (_, name: string, address: string) => {
          const filled = this.#fill(address, this.#escaped);
          this.designed.set(filled, address);
          const isSafe = name === 'href' ? isSafeLink : isSafePicture;
          return `${name}="${isSafe(filled) ? filled : '#'}"`;
        },
      )
      .replace(MERGE_TAG, (tag) => this.#fill(tag, this.#escaped));
  }

  #noteForeign(text: string): void {
    const others = text.replace(TITLES, '').replace(MERGE_TAG, '').match(FOREIGN_TAG);
    for (const tag of others ?? []) this.missing.add(tag);
  }

  #fill(text: string, values: MergeValues): string {
    return text.replace(MERGE_TAG, (tag, name: string, fallback?: string) => {
      // Some names, such as "constructor", every object knows.
      const given = Object.hasOwn(values, name) ? values[name] : undefined;
      if (!given && this.#keepsUnknown) {
        this.missing.add(name);
        return tag;
      }
      const value = given || fallbackWord(fallback);
      if (value === undefined) this.missing.add(name);
      return value ?? '';
    });
  }
}
