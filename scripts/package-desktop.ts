/*
 * Makes the desktop packages for the domain in `VELKARI_DOMAIN`. It clears the former output,
 * stages the web build, bundles the code for Electron, runs the builder in the staged folder and
 * signs the update manifests. Each step works on what the earlier ones left in `directory` or
 * `output`, so their order is fixed. Without an update key the target gets no public key and
 * nothing is signed.
 */
import { spawnSync } from 'node:child_process';
import { createPrivateKey, createPublicKey, type KeyObject, sign } from 'node:crypto';
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { signedMessage } from '#contracts/desktop/desktop-updates.ts';
import { type BuildTarget, validate } from '#desktop/main/build-target.ts';
import { UNSIGNED_MAC_MARKER } from '#desktop/main/platform.ts';
import { builderConfiguration } from '#desktop/packaging/builder-configuration.ts';
import { productionTarget } from '#desktop/packaging/production-target.ts';
import { bundleForElectron, ELECTRON_PACKAGE, stageFiles } from './build-desktop.ts';
import { buildWeb } from './build-web.ts';
import { DATA_DIRECTORY } from './settings.ts';

// Fetched when it is needed: with its tools it would make every first start much slower.
const BUILDER = 'electron-builder@26.18.1';
/**
 * Matches `latest.yml` and `beta-linux-arm64.yml`, but not `latest.yml.sig`, so signatures are not
 * signed in turn.
 */
const MANIFEST = /^(latest|beta)(-[a-z0-9-]+)?\.yml$/;

const { VELKARI_DOMAIN, VELKARI_UPDATE_KEY, CSC_LINK, CSC_NAME } = process.env;
if (!VELKARI_DOMAIN) {
  console.error('Name the domain of the service in VELKARI_DOMAIN; see apps/desktop/README.md.');
  process.exit(1);
}

const directory = join(DATA_DIRECTORY, 'package/application');
const output = join(DATA_DIRECTORY, 'package/release');
/**
 * The variable holds the path of a private key file, not the key. The public half goes into the
 * target, and the private half is used only in `signManifests`.
 */
const key = VELKARI_UPDATE_KEY ? createPrivateKey(await readFile(VELKARI_UPDATE_KEY)) : null;
if (!key) console.log('Without VELKARI_UPDATE_KEY this build never updates itself.');
const publicKey = key && createPublicKey(key).export({ type: 'spki', format: 'pem' }).toString();
const target = validate(productionTarget(VELKARI_DOMAIN, publicKey));

await rm(join(DATA_DIRECTORY, 'package'), { recursive: true, force: true });
await stageFiles(await buildWeb(), directory);
await bundleForElectron(target, directory);
await runBuilder(target, VELKARI_DOMAIN);
if (key) await signManifests(key);
console.log(`The packages are in ${output}.`);

async function runBuilder({ updateFeed }: BuildTarget, domain: string): Promise<void> {
  const isSigned = Boolean(CSC_LINK || CSC_NAME);
  // The marker must be in the staged folder before the builder packs it.
  if (!isSigned) await writeFile(join(directory, UNSIGNED_MAC_MARKER), '{}');
  // The version is that of the installed Electron package, so an upgrade there carries over to the
  // packages.
  const electron = JSON.parse(await readFile(join(ELECTRON_PACKAGE, 'package.json'), 'utf8'));
  const settings = { electronVersion: electron.version, domain, output, updateFeed, isSigned };
  const configuration = JSON.stringify(builderConfiguration(settings), null, 2);
  await writeFile(join(directory, 'electron-builder.json'), configuration);

  // Arguments of this script go on to the builder: `--linux` ends up after `--publish never`.
  const command = ['npx --yes', BUILDER, '--publish never', ...process.argv.slice(2)].join(' ');
  const { status } = spawnSync(command, { cwd: directory, shell: true, stdio: 'inherit' });
  // A builder that a signal ended has a null status, which becomes 1. Leaving here also means that
  // no manifest of a failed run is signed.
  if (status !== 0) process.exit(status ?? 1);
}

/**
 * The signature covers the manifest's name and its text, so any later edit or renaming needs a new
 * one. That of `latest.yml` lands beside it in `latest.yml.sig`.
 */
async function signManifests(privateKey: KeyObject): Promise<void> {
  for (const name of (await readdir(output)).filter((file) => MANIFEST.test(file))) {
    const message = signedMessage(name, await readFile(join(output, name), 'utf8'));
    // The null algorithm leaves the digest to the type of the key, as Ed25519 keys require.
    await writeFile(
      join(output, `${name}.sig`),
      sign(null, message, privateKey).toString('base64'),
    );
  }
}
