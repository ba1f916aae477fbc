/**
 * Picks a project's colour from a fixed list by hashing its id.
 */
const PROJECT_COLORS = [
  '#4f7df9',
  '#16a34a',
  '#9333ea',
  '#ea580c',
  '#0891b2',
  '#db2777',
  '#ca8a04',
  '#4338ca',
  '#0d9488',
  '#dc2626',
];
const NO_PROJECT_COLOR = '#9aa3b2';

/** The same for one id, everywhere and always. */
export function projectColor(id: string | null | undefined): string {
  if (!id) return NO_PROJECT_COLOR;
  // `>>> 0` keeps the sum within 32 unsigned bits. The id `ab` gives 97 * 31 + 98 = 3105, so index
  // 5.
  const hash = id.split('').reduce((sum, unit) => (sum * 31 + unit.charCodeAt(0)) >>> 0, 0);
  return PROJECT_COLORS[hash % PROJECT_COLORS.length] ?? NO_PROJECT_COLOR;
}
