/** The office's page marks the document while it is on screen. */
export function isWorldShown(): boolean {
  return document.documentElement.dataset.velkariWorld === 'true';
}
