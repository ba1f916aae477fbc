/*
 * Looks for a Chromium program in the environment variable, then in the folders of `PATH`, then at
 * usual install paths of macOS and Windows.
 */
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const USUAL_PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Google\\Chrome\\Application\\chrome.exe',
];

/**
 * The browser named in `VELKARI_CHROMIUM`, else an installed Chromium or Chrome.
 * @returns {string | undefined}
 */
export function findChromium() {
  // Given back as it is, with no test that the file exists.
  if (process.env.VELKARI_CHROMIUM) return process.env.VELKARI_CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  // The command counts before the folder: `chromium` in the last folder wins over `google-chrome`
  // in the first.
  const onPath = COMMANDS.flatMap((command) => folders.map((folder) => join(folder, command)));
  return [...onPath, ...USUAL_PLACES].find((path) => existsSync(path));
}
