import type { ReactNode } from 'react';

const MOST_ITEMS = 24;

export type PaletteSection = 'recent' | 'people' | 'records' | 'rooms' | 'worlds' | 'commands';

export interface PaletteItem {
  /** Begins with its kind: "room:", "person:", "world:", "record:", "new:" or "cmd:". */
  id: string;
  section: PaletteSection;
  icon: ReactNode;
  title: string;
  subtitle?: ReactNode;
  /** The short verb at the end of its row. */
  action: string;
  run(): void;
}

/** What was run lately moves to the front, in the order of `recentIds`. */
export function arrange(items: readonly PaletteItem[], recentIds: readonly string[]) {
  const recent = recentIds.flatMap((wanted) => items.find(({ id }) => id === wanted) ?? []);
  return [
    ...recent.map((item): PaletteItem => ({ ...item, section: 'recent' })),
    ...items.filter((item) => !recent.includes(item)),
  ].slice(0, MOST_ITEMS);
}
