import { createMiddleware } from 'hono/factory';
import { z } from 'zod';
import { compareVersions } from '#contracts/desktop/desktop-updates.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import type { PublicEnv } from '#service/frame/route.ts';
import { keptInMemory } from '#service/store/memory.ts';

const Version = z.string().regex(/^\d+\.\d+\.\d+$/);

export const Compatibility = z.object({
  apiCompatibility: z.number().int().default(1),
  minimumVersion: Version.default('0.0.0'),
  latestVersion: Version.optional(),
});

/** A switch for trying out updates, so a restart admits every version again. */
export const compatibilitySwitchIn = keptInMemory(() => ({ current: Compatibility.parse({}) }));

/** An outdated application may still ask what it needs to be, and nothing else. */
export const refuseOutdatedDesktop = createMiddleware<PublicEnv>(async (c, next) => {
  const version = c.req.header('x-velkari-desktop-version');
  if (version && isOutdated(c.var, version) && !c.req.path.endsWith('/desktop/compatibility')) {
    throw new Refusal(426, 'UPDATE_REQUIRED', 'Update the desktop application to continue.');
  }
  await next();
});

function isOutdated(context: ServiceContext, version: string): boolean {
  const { minimumVersion } = compatibilitySwitchIn(context).current;
  return compareVersions(version, minimumVersion) < 0;
}
