import { deviceStorage } from '#core/browser/web-storage.ts';

const STORAGE_KEY = 'kari:office-code:v1';
/** By then, the office has fetched what it shows at once. */
const SETTLED_MS = 5000;
/** Each build has names of its own for its files. */
const BUILD = import.meta.url;

/** Notes the scripts that an office needed, for `readOfficeCodeAhead`. Gives the way to stop it. */
export function rememberOfficeCode(): () => void {
  const timer = setTimeout(() => {
    const links = document.querySelectorAll<HTMLLinkElement>('link[rel="modulepreload"]');
    const files = [...new Set([...links].map(({ href }) => href))];
    deviceStorage.setItem(STORAGE_KEY, JSON.stringify({ build: BUILD, files }));
  }, SETTLED_MS);
  return () => clearTimeout(timer);
}

/**
 * Where people have been in an office, its code lies on the device. There the browser reads and
 * compiles it beside the dashboard's work, and runs it only once they enter.
 */
export function readOfficeCodeAhead(): void {
  const noted = deviceStorage.getJson(STORAGE_KEY) as { build: string; files: string[] } | null;
  if (noted?.build !== BUILD) return;
  const known = new Set([...document.querySelectorAll('link')].map(({ href }) => href));
  for (const href of noted.files.filter((file) => !known.has(file))) {
    document.head.append(
      Object.assign(document.createElement('link'), { rel: 'modulepreload', href }),
    );
  }
}
