import { isAnythingUnsaved } from '#core/browser/unsaved.ts';

const ANSWERS_WITHIN_MS = 5000;

/** Whether the host has another version by now: its page then begins with another script. */
export async function isReplaced(): Promise<boolean> {
  const own = firstScriptOf(document);
  const page = await fetchPage().catch(() => '');
  const present = firstScriptOf(new DOMParser().parseFromString(page, 'text/html'));
  return Boolean(own && present && own !== present);
}

/** In place of this one, or beside it as long as something unsaved stands here. */
export function openNewVersion(): void {
  if (isAnythingUnsaved()) window.open(location.href, '_blank', 'noopener');
  else location.reload();
}

async function fetchPage(): Promise<string> {
  const signal = AbortSignal.timeout(ANSWERS_WITHIN_MS);
  const answer = await fetch('/', { cache: 'no-cache', signal });
  return answer.ok ? answer.text() : '';
}

function firstScriptOf(page: Document): string | null | undefined {
  return page.querySelector('script[type="module"][src]')?.getAttribute('src');
}
