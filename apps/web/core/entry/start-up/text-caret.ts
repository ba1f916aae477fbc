/**
 * Whoever comes back to a draft writes on at its end: a text that is there when its field appears
 * would be gone on with before its first letter. A press into the text still chooses the place.
 */
export function writeOnAtEnd(page: Document = document): void {
  const visited = new WeakSet<EventTarget>();
  page.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLTextAreaElement) || visited.has(target)) return;
    visited.add(target);
    if (target.selectionEnd === 0)
      target.setSelectionRange(target.value.length, target.value.length);
  });
}
