import { useEffect, useEffectEvent } from 'react';
import { tabStorage } from '#core/browser/web-storage.ts';
import { isRecord } from '#rules/office/plain-data.ts';
import { openSheet } from '#world/page/navigation/destinations.ts';
import { useMemberSession, type WorldMember } from '#world/state/world-contexts.ts';

const STORAGE_KEY = 'velkari:sheet-place';

const ownerOf = ({ organizationId, me }: WorldMember) => `${organizationId} ${me.user.id}`;

/** Notes where the sheet is for as long as it is open. A page that is left whole leaves the note. */
export function useKeptPlace(member: WorldMember, area: string, path: string): void {
  const owner = ownerOf(member);
  useEffect(() => {
    tabStorage.setItem(STORAGE_KEY, JSON.stringify({ owner, area, path }));
    return () => void tabStorage.removeItem(STORAGE_KEY);
  }, [owner, area, path]);
}

/** After a reload, or on the way back, the sheet is where it was, as a dashboard's page would be. */
export function useReopenedSheet(): void {
  const session = useMemberSession();
  const reopen = useEffectEvent(() => {
    const place = tabStorage.getJson(STORAGE_KEY);
    tabStorage.removeItem(STORAGE_KEY);
    if (!isRecord(place) || !performance.getEntriesByType('navigation').some(isReturn)) return;
    // A link that leads to a room or person is followed again, and would close the sheet.
    if (!session || session.focus) return;
    if (place.owner === ownerOf(session.member)) openSheet(String(place.area), String(place.path));
  });
  useEffect(() => reopen(), []);
}

/** A reload of another page, from which the office was then entered, is none. */
function isReturn(arrival: PerformanceEntry): boolean {
  return (
    arrival instanceof PerformanceNavigationTiming &&
    arrival.type !== 'navigate' &&
    new URL(arrival.name).pathname === location.pathname
  );
}
