import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

export const PROJECT_ROOT = fileURLToPath(new URL('..', import.meta.url));
export const WEB_ROOT = join(PROJECT_ROOT, 'apps/web');
export const PUBLIC_DIRECTORY = join(WEB_ROOT, 'public');

/** The local service's data and everything that is built at start. */
export const DATA_DIRECTORY = resolve(PROJECT_ROOT, process.env.VELKARI_DATA || '.velkari');
/** Of the last test run, for a second try. */
export const FAILED_FILES = join(DATA_DIRECTORY, 'failed-tests.json');
export const PORT = Number(process.env.PORT || 4600);
export const SAMPLE_PASSWORD = process.env.VELKARI_SAMPLE_PASSWORD || 'velkari-sample';
export const ADVERTISING_TAG = process.env.VITE_ADS_TAG_SCRIPT;
