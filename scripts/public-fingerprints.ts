/*
 * Computes a fingerprint for each matching public file while a build is being configured, and puts
 * the table into the code as the constant `PUBLIC_FINGERPRINTS`.
 */
import { readdir } from 'node:fs/promises';
import { join, sep } from 'node:path';
import type { Plugin } from 'vite';
import { PUBLIC_DIRECTORY } from '#scripts/settings.ts';
import { fingerprintOf } from '#service/web/fingerprint.ts';

/**
 * WebP files count only if their path begins with `textures`; the other endings count in any
 * folder.
 */
const LOADED_BY_OFFICES = /\.(glb|light|jpg)$|^textures.*\.webp$/;

/** Hands `world/scene/lasting-address.ts` its table. */
export function publicFingerprints(): Plugin {
  return {
    name: 'public-fingerprints',
    apply: 'build',
    async config() {
      const files = await readdir(PUBLIC_DIRECTORY, { recursive: true });
      const table: Record<string, string> = {};
      for (const file of files.filter((name) => LOADED_BY_OFFICES.test(name)).sort()) {
        // Keys are web addresses: on Windows, `models\desk.glb` becomes `/models/desk.glb`.
        table[`/${file.replaceAll(sep, '/')}`] = await fingerprintOf(join(PUBLIC_DIRECTORY, file));
      }
      return { define: { PUBLIC_FINGERPRINTS: JSON.stringify(table) } };
    },
  };
}
