/** What lets a guest, a signer or a trial's owner in: 32 random bytes in URL-safe Base64. */
export const TOKEN_PATTERN = /^[\w-]{43}$/;

/** The links of invitations and new passwords may bring longer ones. */
export function isLinkToken(text: string): boolean {
  return /^[\w-]{40,128}$/.test(text);
}
