import { keyName } from '#core/browser/key-name.ts';

/** Opens and closes the search, in the dashboard and in the office. */
export function isSearchShortcut(event: KeyboardEvent): boolean {
  return (event.ctrlKey || event.metaKey) && keyName(event) === 'k';
}

/** As it is written on this computer's keyboard. */
export function searchShortcut(): string {
  return /mac/i.test(navigator.platform) ? '⌘ K' : 'Ctrl K';
}
