/** On sign-in answers to the desktop application: `IssuedTokens` as JSON in URL-safe Base64. */
export const DESKTOP_SESSION_HEADER = 'x-velkari-desktop-session';

export interface IssuedTokens {
  accessToken: string;
  refreshToken: string;
  /** Seconds for which the access token is valid. */
  expiresIn: number;
}

/** A computer on which the person is signed in to the desktop application. */
export interface DesktopDevice {
  id: string;
  label: string | null;
  version: string | null;
  lastActiveAt: string;
  /** The one that asks. */
  current: boolean;
}
