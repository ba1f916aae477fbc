/** A region that has only just come is not listened to yet. */
const LISTENING_MS = 100;

let region: HTMLElement | undefined;

/** For what the eye sees at once, such as where something was moved to: it is only read out. */
export function announce(text: string): void {
  region ??= document.body.appendChild(document.createElement('div'));
  region.className = 'vk-visually-hidden';
  region.role = 'status';
  const listened = region;
  setTimeout(() => {
    listened.textContent = text;
  }, LISTENING_MS);
}
