import { useMemo, useState } from 'react';
import type { ServiceNavEntry, ServiceNavRegistry, Surface } from '#core/kit/page/surface.ts';

/** In the order of first registration. */
type Entries = ReadonlyMap<string, ServiceNavEntry>;

/** Where pages leave their section navigation: `surface` is for them, `shown` for the sidebar. */
export function useNavRegistry() {
  const [entries, setEntries] = useState<Entries>(new Map());
  const [serviceNav] = useState<ServiceNavRegistry>({
    set: (id, entry) => setEntries((current) => withEntry(current, id, entry)),
  });
  const all = [...entries.values()];
  const outermost = all.find(({ depth }) => depth === 0);
  const greatestDepth = Math.max(...all.map(({ depth }) => depth));

  const surface = useMemo<Surface>(() => {
    const nav = outermost?.nav.current;
    const sectionTitle = nav?.items.find(({ value }) => value === nav.value)?.label ?? null;
    return { surface: 'dashboard', serviceNav, sectionTitle };
  }, [serviceNav, outermost]);

  return { surface, shown: all.findLast(({ depth }) => depth === greatestDepth) };
}

/** The very same map when nothing changes, or page and sidebar would redraw each other for ever. */
function withEntry(entries: Entries, id: string, entry: ServiceNavEntry | null): Entries {
  const known = entries.get(id);
  if (known?.signature === entry?.signature && known?.depth === entry?.depth) return entries;
  const next = new Map(entries);
  if (entry) next.set(id, entry);
  else next.delete(id);
  return next;
}
