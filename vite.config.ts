import { join } from 'node:path';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { publicFingerprints } from '#scripts/public-fingerprints.ts';
import { DATA_DIRECTORY, WEB_ROOT } from '#scripts/settings.ts';

export default defineConfig({
  root: WEB_ROOT,
  cacheDir: join(DATA_DIRECTORY, 'vite'),
  plugins: [react(), publicFingerprints()],
  build: {
    // `assets/` belongs to the furniture packs of the public folder.
    assetsDir: 'bundle',
    // The public folder is served from where it is, so that a build stays quick.
    copyPublicDir: false,
    emptyOutDir: true,
    manifest: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 3000,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // What every page needs stays in one file, however many areas share parts of it.
            // First, because a group takes along all that it imports.
            { name: 'start', tags: ['$initial'], priority: 1 },
            { name: 'engine-3d', test: /engine-bundle\.ts$/ },
          ],
        },
      },
    },
  },
});
