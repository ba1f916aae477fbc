import { serviceOrigin } from '#core/service/desktop-bridge.ts';

/** In the fragment, which no server and no log gets to see. */
export function guestLinkFor(token: string): string {
  return `${serviceOrigin()}/meeting/guest#invite=${token}`;
}
