/** As a `ref`: what answers a press further down the page comes into sight. */
export function reveal(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: 'nearest' });
}
