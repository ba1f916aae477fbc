/**
 * What a code says, for one that has no text: a service may know more than this page. "least_busy",
 * "leastBusy" and "LEAST_BUSY" all read "Least busy".
 */
export function plainWords(code: string | null | undefined): string {
  const words = (code ?? '')
    .replace(/([a-z\d])(?=[A-Z])/g, '$1 ')
    .replace(/[\s_.:-]+/g, ' ')
    .trim()
    .toLowerCase();
  return words ? words.charAt(0).toUpperCase() + words.slice(1) : '—';
}
