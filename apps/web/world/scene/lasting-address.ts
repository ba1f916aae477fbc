/** By path, the fingerprint of each public file that offices load. Only a build has it. */
declare const PUBLIC_FINGERPRINTS: Record<string, string> | undefined;

const fingerprints = typeof PUBLIC_FINGERPRINTS === 'undefined' ? {} : PUBLIC_FINGERPRINTS;

/**
 * Names a public file together with its content, so that it can be cached for good. Documents and
 * catalogues keep the plain path; any other address stays as it is.
 */
export function lastingAddress(path: string): string {
  return Object.hasOwn(fingerprints, path) ? `${path}?v=${fingerprints[path]}` : path;
}
