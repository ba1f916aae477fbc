/*
 * Guesses a quality ceiling from the graphics card's name, the processor cores and the memory. The
 * first matching rule wins, and names that match no pattern are judged by cores alone.
 */
import type { QualityTier } from '#world/state/quality-tiers.ts';

const SOFTWARE = /swiftshader|llvmpipe|softpipe|microsoft basic render|software/;
/**
 * Tested before `INTEGRATED`, because names can match both: "Intel Arc A770" also contains
 * "intel". All patterns are in lower case, like the text they are given.
 */
const DISCRETE = [
  /nvidia|geforce|rtx|gtx|quadro/,
  /radeon\s*(rx|pro|vii)|radeon\(tm\)\s*rx/,
  /arc\s*a\d/,
  /apple\s*m\d/,
];
const INTEGRATED = [
  /intel|uhd|iris/,
  /radeon(\(tm\))? graphics|vega\s*\d+\s*graphics/,
  /mali|adreno|powervr|apple gpu/,
];
const SMALL_MEMORY_GB = 2;

/** The highest tier that "auto" may use on this machine. "ultra" is only ever chosen by hand. */
export function guessQualityTier(
  gpuText: string,
  cores: number,
  memoryGB: number | null,
): QualityTier {
  const gpu = gpuText.toLowerCase();
  // Comes first, so 2 GB means "low" even beside a strong card.
  if (SOFTWARE.test(gpu) || (memoryGB !== null && memoryGB <= SMALL_MEMORY_GB)) return 'low';
  if (DISCRETE.some((pattern) => pattern.test(gpu))) return cores <= 4 ? 'medium' : 'high';
  if (INTEGRATED.some((pattern) => pattern.test(gpu))) return cores >= 8 ? 'medium' : 'low';
  if (cores <= 4) return 'low';
  return cores <= 8 ? 'medium' : 'high';
}
