import { deviceStorage } from '#core/browser/web-storage.ts';

const ENTERED_KEY = 'kari:office-entered:v1';

/** From the next visit on, `readOfficeCodeAhead` has something to read. */
export function rememberEntering(): void {
  deviceStorage.setItem(ENTERED_KEY, 'yes');
}

/**
 * Where people have been in an office, its code most likely lies on the device. There the browser
 * reads and compiles it beside the dashboard's work, and runs it only once they enter.
 */
export function readOfficeCodeAhead(): void {
  const list = document.querySelector<HTMLMetaElement>('meta[name="office-code"]');
  if (!list || !deviceStorage.getItem(ENTERED_KEY)) return;
  for (const href of list.content.split(' ')) {
    const link = Object.assign(document.createElement('link'), { rel: 'modulepreload', href });
    link.fetchPriority = 'low';
    document.head.append(link);
  }
  list.remove();
}
