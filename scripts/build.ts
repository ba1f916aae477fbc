/*
 * Builds the web application into `dist` on each run, with the public files and without Vite's
 * manifest.
 */
import { join, relative } from 'node:path';
import { buildInto } from './build-web.ts';
import { PROJECT_ROOT } from './settings.ts';

const folder = join(PROJECT_ROOT, 'dist');

await buildInto(folder, { copyPublicDir: true, manifest: false });
console.log(`The web application is in ${relative(process.cwd(), folder) || '.'}.`);
