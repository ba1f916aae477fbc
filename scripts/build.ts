import { join, relative } from 'node:path';
import { buildWithVite } from './build-web.ts';
import { PROJECT_ROOT } from './settings.ts';

const outDir = join(PROJECT_ROOT, 'dist');

await buildWithVite({ build: { outDir, copyPublicDir: true, manifest: false } });
console.log(`The web application is in ${relative(process.cwd(), outDir) || '.'}.`);
