import { deviceStorage } from '#core/browser/web-storage.ts';

/** Where storage is blocked, it lasts as long as the page. */
let unsaved: string | undefined;

/** How one company's door knows this browser again. */
export function visitorMark(company: string): string {
  const key = `velkari:visitor:${company}`;
  const saved = deviceStorage.getItem(key);
  if (saved) return saved;
  const mark = crypto.randomUUID();
  if (deviceStorage.setItem(key, mark)) return mark;
  unsaved ??= mark;
  return unsaved;
}
