import { deviceStorage } from '#core/browser/web-storage.ts';

/** Where storage is blocked, it lasts as long as the page. */
let unsaved: string | undefined;

const keyFor = (company: string) => `velkari:visitor:${company}`;

/** Nothing for a browser that has never entered there. */
export function knownVisitorMark(company: string): string | undefined {
  return deviceStorage.getItem(keyFor(company)) ?? unsaved;
}

/** How one company's door knows this browser again. */
export function visitorMark(company: string): string {
  const known = knownVisitorMark(company);
  if (known) return known;
  const mark = crypto.randomUUID();
  if (!deviceStorage.setItem(keyFor(company), mark)) unsaved = mark;
  return mark;
}
