import { openKeyValueStore } from '#core/browser/key-value-store.ts';
import { logger } from '#core/kit/logger.ts';

/** Finished texts by the name under which the 3D engine shares a shader between materials. */
export type ShaderTexts = ReadonlyMap<string, { vertex: string; fragment: string }>;

interface KeptShaders {
  /** The code and the graphics that they were made for; others need texts of their own. */
  madeFor: string;
  texts: ShaderTexts;
}

const KEY = 'shaders';

let early: Promise<KeptShaders | undefined> | undefined;

/** Reads them while the 3D engine's code is still on its way. */
export function readShadersEarly(): void {
  early ??= read();
}

/** What the last visit left on this device; nothing where the device keeps nothing. */
export async function takeKeptShaders(madeFor: string): Promise<ShaderTexts> {
  const reading = early ?? read();
  early = undefined;
  const kept = await reading;
  return kept?.madeFor === madeFor ? kept.texts : new Map();
}

/** In place of those of any earlier visit. */
export async function keepShaders(madeFor: string, texts: ShaderTexts): Promise<void> {
  const kept: KeptShaders = { madeFor, texts };
  try {
    await openKeyValueStore().write({ [KEY]: kept });
  } catch (failure) {
    logger.debug('The shaders could not be kept for the next visit.', failure);
  }
}

async function read(): Promise<KeptShaders | undefined> {
  try {
    return (await openKeyValueStore().get(KEY)) as KeptShaders | undefined;
  } catch (failure) {
    logger.debug('The shaders of the last visit could not be read.', failure);
    return undefined;
  }
}
