interface NumberLimits {
  min?: number;
  max?: number;
  /** From 1 on, numbers are whole. */
  step?: number;
}

/** Nothing for an empty text and for what is no number. */
export function numberTyped(
  text: string,
  { min = 0, max = 1000, step = 1 }: NumberLimits = {},
): number | undefined {
  const number = text.trim() === '' ? Number.NaN : Number(text);
  if (!Number.isFinite(number)) return undefined;
  return Math.min(max, Math.max(min, step >= 1 ? Math.round(number) : number));
}
