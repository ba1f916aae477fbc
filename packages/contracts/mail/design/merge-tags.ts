/**
 * What a text may ask for in double braces, as "{{ first_name }}". A word to fall back on follows
 * a bar: "{{ first_name | there }}", or "{{ first_name | default:"there" }}".
 */
export const MERGE_TAGS = [
  'first_name',
  'last_name',
  'email',
  'company',
  'unsubscribe_url',
  'preference_url',
  'brand_name',
  'company_address',
] as const;
export type MergeTag = (typeof MERGE_TAGS)[number];

/** Each match gives the name, and the fallback where one stands. */
export const MERGE_TAG = /\{\{\s*([a-zA-Z][\w.]*)\s*(?:\|\s*([^{}]*?)\s*)?\}\}/g;

/** Of what a match gives as its fallback, the word itself. In HTML its quotes may be escaped. */
export function fallbackWord(written: string | undefined): string | undefined {
  return written?.replace(/^default:\s*("|'|&quot;|&#39;)(.*)\1$/, '$2');
}

export const mergeTag = (name: MergeTag) => `{{ ${name} }}`;
