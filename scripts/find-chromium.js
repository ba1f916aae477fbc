import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const COMMANDS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
export const WINDOWLESS = 'chromium-headless-shell';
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
  return (
    process.env.VELKARI_CHROMIUM || findFirst([...COMMANDS.flatMap(placesOf), ...USUAL_PLACES])
  );
}

/** The same, preferably without windows: pages cost it a third less. It shares no screens. */
export function findWindowlessChromium() {
  return process.env.VELKARI_CHROMIUM || findFirst(placesOf(WINDOWLESS)) || findChromium();
}

/** @param {string} command */
function placesOf(command) {
  return (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, command));
}

/** @param {string[]} paths */
function findFirst(paths) {
  return paths.find((path) => existsSync(path));
}
