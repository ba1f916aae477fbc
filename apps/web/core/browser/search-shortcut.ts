/** As it is written on this computer's keyboard. */
export function searchShortcut(): string {
  return /mac/i.test(navigator.platform) ? '⌘ K' : 'Ctrl K';
}
