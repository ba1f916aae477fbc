import { tabStorage } from '#core/browser/web-storage.ts';
import type { SignApi } from './sign-api.ts';

export const SIGN_SESSION_KEY = 'velkari.sign.session';
export const SIGN_RETURN_KEY = 'velkari.sign.return';

let ceremonyOpener: (() => void) | null = null;

/** The office's sheet shows the ceremony in a layer, so that signing does not leave the office. */
export function registerCeremonyOpener(opener: (() => void) | null): void {
  ceremonyOpener = opener;
}

/** The way back is the page's own address, also from the sheet, whose router lives in memory. */
export function keepSigningSession(sessionToken: string): void {
  tabStorage.setItem(SIGN_SESSION_KEY, sessionToken);
  tabStorage.setItem(SIGN_RETURN_KEY, location.pathname + location.search);
}

export async function startMemberSigningSession(
  api: Pick<SignApi, 'startSession'>,
  envelopeId: string,
  recipientId: string,
): Promise<void> {
  const { sessionToken } = await api.startSession(envelopeId, recipientId);
  keepSigningSession(sessionToken);
  if (ceremonyOpener) ceremonyOpener();
  else location.assign('/sign');
}

/** Somebody from outside has no way back into the application. */
export function keepOutsiderSession(sessionToken: string): void {
  tabStorage.setItem(SIGN_SESSION_KEY, sessionToken);
  tabStorage.removeItem(SIGN_RETURN_KEY);
}
