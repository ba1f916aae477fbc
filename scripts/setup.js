// Installs what is missing. Runs before any package exists, so it uses nothing but Node.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { findChromium } from './find-chromium.js';

/**
 * Each package with one file that it installs; the file's presence stands for the package.
 */
const DEBIAN_FONTS = {
  'fonts-noto-core': '/usr/share/fonts/truetype/noto/NotoSansArabic-Regular.ttf',
  'fonts-noto-color-emoji': '/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf',
};

// npm and the relative paths below, such as `node_modules`, need the project's folder as the
// working directory.
process.chdir(fileURLToPath(new URL('..', import.meta.url)));
requireNode();
installPackages();
if (process.argv.includes('--browser')) installBrowser();

function requireNode() {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number);
  // 20.19 and 22.0 pass, 20.18 does not.
  if (major > 20 || (major === 20 && minor >= 19)) return;
  fail(`Velkari needs Node 20.19 or newer; this is ${process.versions.node}.`);
}

function installPackages() {
  // npm records here what it has installed, so comparing the two files can spare a run of npm. The
  // root project has an empty path and is skipped, and optional packages may be absent, as those
  // for other platforms are.
  const installed = lockedPackages('node_modules/.package-lock.json');
  const isComplete = Object.entries(lockedPackages('package-lock.json')).every(
    ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
  );
  if (isComplete) return;
  console.log('Installing packages…');
  // `npm ci` deletes `node_modules` before it installs, so it serves only where there is none.
  // `--include=dev` also holds under `NODE_ENV=production`.
  run(`npm ${existsSync('node_modules') ? 'install' : 'ci'} --include=dev --loglevel=error`);
}

/**
 * @param {string} file
 * @returns {Record<string, { version: string, optional?: boolean }>}
 */
function lockedPackages(file) {
  // A file that is missing gives no packages, so the required ones then count as not installed.
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {};
}

function installBrowser() {
  // Windows has no `getuid`, and the optional call then gives undefined. `apt-get` needs root and
  // a Debian-based system.
  const canInstall = process.getuid?.() === 0 && existsSync('/etc/debian_version');
  if (canInstall) installDebianPackages();
  // Looked for after the installation, so that a Chromium installed just now counts.
  if (findChromium()) return;
  fail('This needs Chrome or Chromium. Install one, or name its program in VELKARI_CHROMIUM.');
}

function installDebianPackages() {
  const missing = Object.entries(DEBIAN_FONTS)
    .filter(([, file]) => !existsSync(file))
    .map(([name]) => name);
  // Any browser already found is enough; the package joins the list only without one.
  if (!findChromium()) missing.push('chromium');
  if (missing.length === 0) return;
  console.log(`Installing ${missing.join(', ')}…`);
  run('apt-get update -qq');
  run(`DEBIAN_FRONTEND=noninteractive apt-get install -y -qq ${missing.join(' ')} >/dev/null`);
}

/** @param {string} command */
function run(command) {
  // The commands need a shell for the variable in front of `apt-get` and for `>/dev/null`.
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit' });
  if (status !== 0) fail(`Setting up stopped: "${command}" failed.`);
}

/** @param {string} sentence */
function fail(sentence) {
  console.error(sentence);
  process.exit(1);
}
