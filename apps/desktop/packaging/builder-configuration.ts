import { fileURLToPath } from 'node:url';
import { DESKTOP_SCHEME } from '#contracts/desktop/desktop.ts';
import { APPLICATION_ID, PRODUCT_NAME, UNSIGNED_MAC_MARKER } from '#desktop/main/platform.ts';

const ENTITLEMENTS = fileURLToPath(new URL('./entitlements.plist', import.meta.url));

const FILES = [
  '*.cjs',
  UNSIGNED_MAC_MARKER,
  'renderer/**',
  'resources/**',
  '!renderer/.*{,/**}',
  // All is bundled; the builder would take the project's packages from further up.
  '!**/node_modules/**',
];

/** Burnt into the binary, so that nobody can borrow the signed program and its permissions. */
const FUSES = {
  runAsNode: false,
  enableNodeOptionsEnvironmentVariable: false,
  enableNodeCliInspectArguments: false,
  grantFileProtocolExtraPrivileges: false,
  enableCookieEncryption: true,
  enableEmbeddedAsarIntegrityValidation: true,
  onlyLoadAppFromAsar: true,
};

interface Settings {
  electronVersion: string;
  /** The service's. */
  domain: string;
  output: string;
  updateFeed: string;
  /** Whether there is a certificate for macOS. */
  isSigned: boolean;
}

/** For electron-builder, run in the folder of the bundled application. */
export function builderConfiguration(settings: Settings) {
  const { electronVersion, domain, output, updateFeed, isSigned } = settings;
  return {
    appId: APPLICATION_ID,
    productName: PRODUCT_NAME,
    electronVersion,
    directories: { output },
    // By the name of its desktop entry, Linux finds the application for a link and a window.
    extraMetadata: { homepage: `https://${domain}`, desktopName: `${APPLICATION_ID}.desktop` },
    files: FILES,
    npmRebuild: false,
    icon: 'resources/icon.png',
    protocols: [{ name: PRODUCT_NAME, schemes: [DESKTOP_SCHEME] }],
    // Changing fuses breaks the signature without which Apple's processors start nothing.
    electronFuses: { ...FUSES, resetAdHocDarwinSignature: !isSigned },
    publish: updateFeed ? { provider: 'generic', url: updateFeed } : null,
    // Who follows the beta channel gets the stable releases too.
    generateUpdatesFilesForAllChannels: true,
    mac: {
      // People install from the disk image; the updater needs the archive.
      target: ['dmg', 'zip'],
      category: 'public.app-category.business',
      ...(!isSigned && { identity: null }),
      hardenedRuntime: true,
      entitlements: ENTITLEMENTS,
      entitlementsInherit: ENTITLEMENTS,
      extendInfo: {
        NSCameraUsageDescription: 'Velkari shows your camera to the people in your meeting.',
        NSMicrophoneUsageDescription: 'Velkari lets you talk in meetings and in the office.',
        NSAudioCaptureUsageDescription: 'Velkari shares your computer’s sound with your screen.',
      },
    },
    win: { target: ['nsis'] },
    linux: {
      // Only an installed package has a desktop entry, which links need.
      target: ['AppImage', 'deb'],
      category: 'Office',
      maintainer: `${PRODUCT_NAME} <support@${domain}>`,
      syncDesktopName: true,
      // Unless told otherwise, the AppImage's entry starts it without the sandbox.
      executableArgs: [],
    },
  };
}
