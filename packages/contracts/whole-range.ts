/** Both ends belong to it. */
export interface WholeRange {
  min: number;
  max: number;
}

export function isWholeIn(value: number, { min, max }: WholeRange): boolean {
  return Number.isInteger(value) && value >= min && value <= max;
}
