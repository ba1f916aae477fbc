import { fallbackWord, MERGE_TAG } from '#contracts/mail/design/merge-tags.ts';
import { isSafeLink, isSafePicture } from './markup/addresses.ts';
import { escapeMarkup } from './markup/markup.ts';

export type MergeValues = Readonly<Record<string, string>>;

/** Fills the tags of a plain text. What nothing fills is blank, and its name is noted. */
export function fillText(text: string, values: MergeValues, missing: Set<string>): string {
  return text.replace(MERGE_TAG, (_, name: string, fallback?: string) => {
    // Some names, such as "constructor", every object knows.
    const given = Object.hasOwn(values, name) ? values[name] : undefined;
    const value = given || fallbackWord(fallback);
    if (value === undefined) missing.add(name);
    return value ?? '';
  });
}

/** A value can never become markup, nor an address that runs something. */
export function fillHtml(html: string, values: MergeValues, missing: Set<string>): string {
  const escaped = Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, escapeMarkup(value)]),
  );
  return html
    .replace(/\b(href|src|background)="([^"]*\{\{[^"]*)"/g, (_, name: string, address: string) => {
      const filled = fillText(address, escaped, missing);
      const isSafe = name === 'href' ? isSafeLink : isSafePicture;
      return `${name}="${isSafe(filled) ? filled : '#'}"`;
    })
    .replace(MERGE_TAG, (tag) => fillText(tag, escaped, missing));
}
