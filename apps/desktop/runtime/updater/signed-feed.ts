/*
 * Gives electron-updater its update information only after checking a signature.
 * `getLatestVersion` fetches the channel's manifest and the `.sig` file beside it, has
 * `verifyManifest` check them against the public key, and only then parses the manifest.
 * `resolveFiles` turns the file names in it into URLs under the same base.
 */
import { createPublicKey, verify } from 'node:crypto';
import { type CustomPublishOptions, newError, type UpdateInfo } from 'builder-util-runtime';
import type { AppUpdater } from 'electron-updater';
import {
  Provider,
  type ProviderRuntimeOptions,
  parseUpdateInfo,
  resolveFiles,
} from 'electron-updater/out/providers/Provider.js';
import { getChannelFilename, newUrlFromBase } from 'electron-updater/out/util.js';
import { signedMessage } from '#contracts/desktop/desktop-updates.ts';

const SIGNATURE_BYTES = 64;

/**
 * A broken key or signature gives false rather than an exception, so the caller has one kind of
 * refusal to handle.
 */
export function verifyManifest(
  publicKeyPem: string,
  channelFile: string,
  manifest: string,
  signatureBase64: string,
): boolean {
  try {
    const key = createPublicKey(publicKeyPem);
    const signature = Buffer.from(signatureBase64.trim(), 'base64');
    // Decoding base64 skips characters it does not know instead of failing, so a damaged signature
    // can show up here by its length.
    if (key.asymmetricKeyType !== 'ed25519' || signature.length !== SIGNATURE_BYTES) return false;
    // Ed25519 does its own hashing, hence null for the digest.
    return verify(null, signedMessage(channelFile, manifest), key, signature);
  } catch {
    return false; // It was no key.
  }
}

/**
 * Believes a manifest only with our signature beside it. The manifest holds the files' checksums,
 * so whoever takes over the feed's host still cannot have anything installed.
 */
export class SignedFeedProvider extends Provider<UpdateInfo> {
  readonly #base: URL;
  readonly #publicKey: string;
  readonly #updater: AppUpdater;

  constructor(options: CustomPublishOptions, updater: AppUpdater, runtime: ProviderRuntimeOptions) {
    super(runtime);
    // Without the closing slash, a file name would replace the last part of the path instead of
    // being added to it.
    this.#base = new URL(options.url.replace(/\/?$/, '/'));
    this.#publicKey = options.publicKey;
    this.#updater = updater;
  }

  async getLatestVersion(): Promise<UpdateInfo> {
    const { channel } = this.#updater;
    const name = channel ? this.getCustomChannelName(channel) : this.getDefaultChannelName();
    const channelFile = getChannelFilename(name);
    const manifestUrl = this.#uncachedUrl(channelFile);
    // A signature that cannot be fetched becomes null and is refused below as unsigned, while a
    // failed manifest request rejects as it is.
    const [manifest, signature] = await Promise.all([
      this.httpRequest(manifestUrl),
      this.httpRequest(this.#uncachedUrl(`${channelFile}.sig`)).catch(() => null),
    ]);
    if (!manifest) {
      throw newError(`Cannot find channel "${channelFile}"`, 'ERR_UPDATER_CHANNEL_FILE_NOT_FOUND');
    }
    if (!signature || !verifyManifest(this.#publicKey, channelFile, manifest, signature)) {
      throw newError(
        `The update manifest ${channelFile} is not signed by Velkari`,
        'ERR_VELKARI_UPDATE_SIGNATURE',
      );
    }
    return parseUpdateInfo(manifest, channelFile, manifestUrl);
  }

  resolveFiles(updateInfo: UpdateInfo) {
    return resolveFiles(updateInfo, this.#base);
  }

  /** A cache on the way could pair a new manifest with the old signature. */
  #uncachedUrl(file: string): URL {
    return newUrlFromBase(file, this.#base, true);
  }
}
