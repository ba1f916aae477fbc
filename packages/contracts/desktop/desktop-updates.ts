import { DESKTOP_API_COMPATIBILITY, type UpdateChannel } from './desktop.ts';

export interface DesktopCompatibility {
  apiCompatibility: number;
  minimumVersion: string;
  latestVersion?: string;
}

interface Version {
  major: number;
  minor: number;
  patch: number;
  preRelease: string[];
}

/** Keeps a signature that was made for other data from passing as an update's. */
const SIGNATURE_DOMAIN = 'VELKARI-DESKTOP-UPDATE-V1';

const VERSION = /^v?(\d{1,6})\.(\d{1,6})\.(\d{1,6})(?:-([A-Za-z0-9.-]+))?(?:\+[A-Za-z0-9.-]+)?$/;
const DIGITS = /^\d+$/;

/** With the file's name in it, a beta manifest cannot be served as the stable one. */
export function signedMessage(channelFile: string, manifest: string): Uint8Array {
  return new TextEncoder().encode(`${SIGNATURE_DOMAIN}\n${channelFile}\n${manifest}`);
}

export function parseVersion(text: unknown): Version | null {
  const match = typeof text === 'string' ? VERSION.exec(text.trim()) : null;
  if (!match) return null;
  const [, major, minor, patch, preRelease] = match;
  return {
    major: Number(major),
    minor: Number(minor),
    patch: Number(patch),
    preRelease: preRelease?.split('.') ?? [],
  };
}

/** -1, 0 or 1. A text that is no version ranks below every version. */
export function compareVersions(one: unknown, other: unknown): number {
  const a = parseVersion(one);
  const b = parseVersion(other);
  if (!a || !b) return Number(a !== null) - Number(b !== null);
  const byNumbers = a.major - b.major || a.minor - b.minor || a.patch - b.patch;
  return Math.sign(byNumbers || comparePreReleases(a.preRelease, b.preRelease));
}

function comparePreReleases(a: string[], b: string[]): number {
  // A release comes after all of its pre-releases.
  if (a.length === 0 || b.length === 0) return b.length - a.length;
  for (const [index, part] of a.entries()) {
    const other = b[index];
    if (other === undefined) return 1;
    if (part !== other) return compareParts(part, other);
  }
  return a.length - b.length;
}

function compareParts(a: string, b: string): number {
  if (DIGITS.test(a) !== DIGITS.test(b)) return DIGITS.test(a) ? -1 : 1;
  const byNumber = DIGITS.test(a) ? Number(a) - Number(b) : 0;
  return byNumber || (a < b ? -1 : 1);
}

export function updateRequirement(
  current: string,
  compatibility: DesktopCompatibility | null,
): 'none' | 'incompatible-api' | 'mandatory' | 'optional' {
  if (!compatibility) return 'none';
  const { apiCompatibility, minimumVersion, latestVersion } = compatibility;
  if (apiCompatibility !== DESKTOP_API_COMPATIBILITY) return 'incompatible-api';
  if (compareVersions(current, minimumVersion) < 0) return 'mandatory';
  return compareVersions(current, latestVersion) < 0 ? 'optional' : 'none';
}

/** Never a downgrade: an old manifest stays validly signed for ever. */
export function acceptableUpdate(current: string, offered: string, channel: UpdateChannel) {
  const version = parseVersion(offered);
  if (!version || compareVersions(offered, current) <= 0) return false;
  return channel === 'beta' || version.preRelease.length === 0;
}
