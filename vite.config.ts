import { join } from 'node:path';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { checkBundlePatterns } from '#scripts/bundle-patterns.ts';
import { entranceModels } from '#scripts/entrance-models.ts';
import { publicFingerprints } from '#scripts/public-fingerprints.ts';
import { DATA_DIRECTORY, PROJECT_ROOT, WEB_ROOT } from '#scripts/settings.ts';

/** Stores and helpers of a few lines that most areas use: each would be a request of its own. */
const SMALL_PARTS = anyOf(
  /zustand|core\/(texts|browser(?!\/key-value))\/|packages\/rules\/texts\/|world\/state\/|live-store|contracts\/(calendar-days|times-of-day|colours|loopback-hosts)|admin-paths/,
  /chat-(limits|chime)|work-changes|use-room-project|before-quit|capture(-failure)?\.ts|sound-level|decide-visit|support\/(texts\/world|channel)-/,
  /contracts\/.*\/(admin|live)\.ts|\/(work-api|meeting-api|task-address|meetings\/schedule-rules)\.ts/,
);

/** All but what Home can do without: charts, tables, the office's own pieces. */
const KIT = anyOf(
  /lucide-react|core\/async\//,
  /core\/kit\/(?!charts|overlay|copying|files|.*(table|timezone|sections|provider-card|check-list|pickers|groups|number-input|versioned-form|side-panel|panel-parts|hold-row|load-more))/,
);

const SCHEMAS = /node_modules\/zod\/|contracts\/(fields|names|domain-names|weekly-hours)\.ts/;

/** What the office's AI agents and the ask button share with the assistant's pages. */
const ASSISTANT_PARTS =
  /\/assistant\/(assistant-(texts|links|avatar)|checkin-texts|checkins|voice-status)\.tsx?$/;

/** Without the shaders for WebGPU and for a material that we don't use: no page ever fetches them. */
const ENGINE_PARTS = /@babylonjs\/core\/(?!ShadersWGSL|.*openpbr)|world\/scene\//i;

/** The package names only its development build, which also carries that one's warnings. */
const ROUTER = join(PROJECT_ROOT, 'node_modules/react-router/dist/production/index.mjs');

function anyOf(...patterns: RegExp[]): RegExp {
  return new RegExp(patterns.map(({ source }) => source).join('|'));
}

const GROUPS = [
  // Left alone, what areas share splinters into a file for each set of them that does.
  // A group takes along all that it imports and that no earlier one has taken.
  { name: 'start', tags: ['$initial' as const] },
  // The trial's first page needs these, and nothing else of the next group.
  {
    name: 'trial',
    test: /\/(service\/guest-requests|texts\/local-name|contracts\/tokens|use-steady-callback|use-media-query|overlay\/callout)\.tsx?$/,
  },
  // Entry pages that few begin with, whole by themselves.
  {
    name: 'joining',
    test: /entry\/(join\/join-page|sign-in\/(reset-password|company-chooser)-page)\.tsx$/,
  },
  // It knows all countries and their time zones.
  { name: 'sign-up', test: /entry\/sign-up\/sign-up-page\.tsx$/ },
  { name: 'signed-in', test: /routes\/product-routes\.tsx$/ },
  { name: 'kit', test: KIT, minShareCount: 2 },
  { name: 'page-kit', test: /core\/kit\//, minShareCount: 2 },
  { name: 'small-parts', test: SMALL_PARTS, minShareCount: 2 },
  // Home shows tasks as Work's pages do: one request, not a dozen.
  { name: 'task-rows', test: /work\/rows\/task-row\.tsx$/, minShareCount: 2 },
  {
    name: 'chat',
    test: /communications\/(chat\/|.*\/unread-)/,
    minShareCount: 2,
  },
  { name: 'assistant', test: ASSISTANT_PARTS, minShareCount: 2 },
  // Before the office's rules, which would take the package along for all forms that check.
  { name: 'schemas', test: SCHEMAS, minShareCount: 2 },
  // What the first requests of an office need, asked for at the click.
  { name: 'opening', test: /\/(opening-requests|surface-pictures)\.ts$/ },
  // Also wanted without the engine: by the trial, the welcome, the studios and links for guests.
  {
    name: 'office-rules',
    test: /rules\/.*\/(world-codec|floor-geometry|looks)\.ts$|\/floor-names\.ts$/,
  },
  // The office and the headset's page are drawn with the same parts.
  { name: 'engine-parts', test: ENGINE_PARTS, minShareCount: 2 },
  // What the office's page and its layers share.
  { name: 'office-parts', test: /world\/page\/(labels|office-lookups|navigation\/.*)\.tsx?$/ },
  {
    name: 'headset-entry',
    test: /\/(xr-enter-button|use-xr-experience|xr-texts)\.tsx?$/,
  },
];

export default defineConfig({
  root: WEB_ROOT,
  cacheDir: join(DATA_DIRECTORY, 'vite'),
  plugins: [react(), publicFingerprints(), entranceModels(), checkBundlePatterns(GROUPS)],
  resolve: { alias: [{ find: /^react-router$/, replacement: ROUTER }] },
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
          groups: GROUPS,
        },
      },
    },
  },
});
