/**
 * Turns sound or measured levels into bar heights from 4 to 100, and milliseconds into a clock
 * text. Both bar functions reduce their input to one value per bar and pass it to normalised,
 * which scales the loudest bar to 100, so quiet and loud clips fill the same height.
 */
export const STORED_BARS = 48;
export const LOWEST_BAR = 4;

export function flatBars(count: number, height = LOWEST_BAR): number[] {
  return Array.from({ length: count }, () => height);
}

export function clampBar(height: number): number {
  return Math.min(100, Math.max(LOWEST_BAR, height));
}

/** The root mean square of each stretch of the channels' mean. */
export function barsOfSound(channels: readonly Float32Array[]): number[] {
  const length = channels[0]?.length ?? 0;
  // At least one frame per bar; a clip with fewer than 48 frames leaves its last bars empty.
  const size = Math.max(1, Math.floor(length / STORED_BARS));
  const loudness = Array.from({ length: STORED_BARS }, (_, bar) => {
    const from = bar * size;
    // The last bar takes the remainder: of 100 frames, bars 0 to 46 get two each and the last gets
    // six.
    const to = bar === STORED_BARS - 1 ? length : Math.min(length, from + size);
    let energy = 0;
    for (let frame = from; frame < to; frame++) {
      let sum = 0;
      for (const channel of channels) sum += channel[frame] ?? 0;
      energy += (sum / channels.length) ** 2;
    }
    return to > from ? Math.sqrt(energy / (to - from)) : 0;
  });
  return normalised(loudness);
}

/** From the levels that were measured while recording. */
export function barsOfLevels(levels: readonly number[], count = STORED_BARS): number[] {
  // With fewer levels than bars, neighbouring bars share a level, as each slice holds at least
  // one. No levels at all give 0.
  const startOf = (bar: number) => Math.floor((bar * levels.length) / count);
  const peaks = Array.from({ length: count }, (_, bar) =>
    Math.max(0, ...levels.slice(startOf(bar), Math.max(startOf(bar) + 1, startOf(bar + 1)))),
  );
  return normalised(peaks);
}

export function formatVoiceTime(milliseconds: number, minuteDigits = 1): string {
  // NaN and negative values count as 0, and part seconds are dropped: 65_900 gives '1:05'.
  const seconds = Math.floor(Math.max(0, milliseconds || 0) / 1000);
  const minutes = String(Math.floor(seconds / 60)).padStart(minuteDigits, '0');
  return `${minutes}:${String(seconds % 60).padStart(2, '0')}`;
}

function normalised(values: readonly number[]): number[] {
  const loudest = Math.max(...values);
  // Silence would otherwise be divided by zero.
  if (loudest <= 0) return flatBars(values.length);
  return values.map((value) => clampBar(Math.round((value / loudest) * 100)));
}
