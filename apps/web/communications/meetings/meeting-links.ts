import { linkIn } from '#contracts/language.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';

/** The token is in the fragment, which no server and no log gets to see. */
export function guestLinkFor(token: string): string {
  const { language } = usePreferences.getState();
  return linkIn(language, `${serviceOrigin()}/meeting/guest#invite=${token}`);
}
