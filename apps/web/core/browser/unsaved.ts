/** By the page's own answer, which it would give to a browser that closes it. */
export function isAnythingUnsaved(): boolean {
  return !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
}
