import type { ReactNode } from 'react';
import { useServiceNav } from '#core/kit/page/surface.ts';

interface DrawnNav {
  title: string;
  render(): ReactNode;
  onBack?(): void;
}

/**
 * Offers the dashboard's sidebar a navigation that draws its own links, anew whenever `shows`
 * changes. True when the sidebar took it.
 */
export function useSidebarNav(nav: DrawnNav | null, shows: unknown[]): boolean {
  const offer = nav && { ...nav, label: nav.title, items: [], value: '', onChange() {} };
  return useServiceNav(offer, JSON.stringify(shows));
}
