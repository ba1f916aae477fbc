/*
 * Serves an update feed in which the manifest, its signature and the update file are worked out on
 * request from one release held in memory. A PUT replaces that release, and the next GET already
 * follows it. The manifest carries the hash and size of the file, and the signature covers the
 * manifest, so checking the signature also vouches for the file.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { Hono } from 'hono';
import { z } from 'zod';
import { parseVersion, signedMessage } from '#contracts/desktop/desktop-updates.ts';
import { notFound } from '#service/frame/refusals.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { keptInMemory } from '#service/store/memory.ts';

const Release = z.object({
  version: z.string().refine((text) => parseVersion(text) !== null),
  notes: z.string().optional(),
});

type Release = z.infer<typeof Release>;

/**
 * Lets through 'latest.yml' and 'beta-linux-arm64.yml' but not 'alpha.yml'. Whichever name
 * matches, the manifest is the same.
 */
const CHANNEL_FILE = /^(latest|beta)(-[a-z0-9-]+)?\.yml$/;
const UPDATE_FILE = 'velkari-update.bin';

/** The key is made at each start and never written down: no real build can come to trust it. */
const feedIn = keptInMemory(() => ({
  ...generateKeyPairSync('ed25519'),
  release: Release.parse({ version: '0.0.0' }),
}));

/** A signed feed with one release for every system and channel. Its file installs nothing. */
export function updateFeedRoutes() {
  const routes = new Hono<PublicEnv>();

  routes.put('/', async (c) => {
    // A body that does not parse throws here, before the assignment, and the former release stays
    // in place.
    const release = Release.parse(await c.req.json());
    feedIn(c.var).release = release;
    return c.json(release);
  });

  routes.get('/public-key.pem', (c) =>
    c.text(feedIn(c.var).publicKey.export({ type: 'spki', format: 'pem' }).toString()),
  );

  routes.get(`/${UPDATE_FILE}`, (c) => c.text(contentOf(feedIn(c.var).release)));

  // Has to be registered after the fixed paths: Hono tries routes in order, and this one would
  // answer 'public-key.pem' with not found.
  routes.get('/:file', (c) => {
    const file = c.req.param('file');
    // 'latest-mac.yml.sig' becomes 'latest-mac.yml', so a signature is offered for exactly the
    // names that have a manifest.
    const channelFile = file.replace(/\.sig$/, '');
    if (!CHANNEL_FILE.test(channelFile)) throw notFound();
    const { release, privateKey } = feedIn(c.var);
    const manifest = manifestOf(release);
    if (file === channelFile) return c.text(manifest);
    // Ed25519 does its own hashing, so sign takes null as the algorithm. The message is built from
    // the name as well as the manifest.
    return c.text(sign(null, signedMessage(channelFile, manifest), privateKey).toString('base64'));
  });

  return routes;
}

function contentOf({ version }: Release): string {
  return `In place of Velkari ${version}\n`;
}

/** JSON is also YAML. */
function manifestOf(release: Release): string {
  const content = contentOf(release);
  const sha512 = createHash('sha512').update(content).digest('base64');
  const files = [{ url: UPDATE_FILE, sha512, size: Buffer.byteLength(content) }];
  // Without notes, releaseNotes is undefined and JSON.stringify drops the key.
  return JSON.stringify({ version: release.version, releaseNotes: release.notes, files }, null, 2);
}
