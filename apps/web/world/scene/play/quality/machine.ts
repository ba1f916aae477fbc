// What only some browsers tell about the machine.
import { logger } from '#core/kit/logger.ts';

interface Battery extends EventTarget {
  charging: boolean;
}

/**
 * Both members are optional because a browser may lack them, so callers have to allow for their
 * absence.
 */
type TellingNavigator = Navigator & { deviceMemory?: number; getBattery?(): Promise<Battery> };
type TellingPerformance = Performance & { memory?: { usedJSHeapSize: number } };

const USUAL_CORES = 4;

/**
 * An absent or zero count becomes 4, which `guessQualityTier` still puts in its lowest group of
 * cores.
 */
export function coreCount(): number {
  return navigator.hardwareConcurrency || USUAL_CORES;
}

/**
 * Null means unknown, not small: the tier guess then skips its memory test.
 */
export function deviceMemoryGB(): number | null {
  return (navigator as TellingNavigator).deviceMemory ?? null;
}

export function usedHeapBytes(): number | null {
  return (performance as TellingPerformance).memory?.usedJSHeapSize ?? null;
}

/** Reports once and then at every change, until the signal ends it. */
export async function followBattery(
  report: (onBattery: boolean) => void,
  signal: AbortSignal,
): Promise<void> {
  // Without `getBattery` the whole chain, `catch` included, is skipped and gives undefined.
  const battery = await (navigator as TellingNavigator)
    .getBattery?.()
    .catch((failure) => logger.debug('The battery cannot be read', failure));
  // The signal may have been aborted during the wait, and the first report below does not look at
  // it.
  if (!battery || signal.aborted) return;
  battery.addEventListener('chargingchange', () => report(!battery.charging), { signal });
  report(!battery.charging);
}
