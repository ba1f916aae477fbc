/*
 * Keeps the notification list of one company up to date and chimes for arrivals. A poll fills the
 * state, and news or a manual reload restarts that poll through a counter. Visiting a page clears
 * its section counts at once on screen and then at the service, followed by a reload if anything
 * was updated there.
 */
import { useCallback, useEffect, useReducer, useRef, useState } from 'react';
import { poll } from '#core/async/poll.ts';
import { sectionsToClear } from '#core/dashboard/badge-counts.ts';
import { onNews } from '#core/live/use-news.ts';
import type { NotificationState } from '#core/session/workspace.tsx';
import { useNotificationChime } from './notification-chime.ts';
import { notificationsApi } from './notifications-api.ts';

const POLL_EVERY_MS = 60_000;
const FAILED: NotificationState = { items: [], unread: 0, failed: true };

/** With its company, so that not even one drawing shows the former company's list. */
interface Loaded {
  organizationId: string;
  state: NotificationState;
}

export function useNotifications(organizationId: string, enabled: boolean) {
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  // The number itself means nothing; a change makes the polling effect clean up and start again.
  const [revision, reload] = useReducer((count: number) => count + 1, 0);
  const lastCleared = useRef('');
  const state = enabled && loaded?.organizationId === organizationId ? loaded.state : null;

  // Runs on leaving a company, on a change of enabled and on unmount, so coming back starts from
  // null and not from an old list.
  useEffect(() => () => setLoaded(null), [organizationId, enabled]);

  useEffect(() => {
    if (!enabled) return;
    async function load(signal: AbortSignal) {
      try {
        const answer = await notificationsApi(organizationId).notifications();
        if (!signal.aborted) setLoaded({ organizationId, state: answer });
      } catch {
        // What is shown stays; the next poll tries again.
        if (!signal.aborted) setLoaded((shown) => shown ?? { organizationId, state: FAILED });
      }
    }
    return poll(load, { everyMs: POLL_EVERY_MS, alsoOn: ['focus'] });
  }, [organizationId, enabled, revision]);

  useEffect(() => onNews(reload), []);
  // A failed state is passed as undefined because its empty list would become the chime's starting
  // mark, and the first real list would then ring for old unread items.
  useNotificationChime(state?.failed ? undefined : state?.items, organizationId);

  const clearPage = useCallback(
    async (route: string) => {
      // The unread count is part of the key, so staying on a route is handled again once the count
      // changes, say from 3 to 4, but not on every render.
      const visit = `${organizationId}|${route}|${state?.unread}`;
      if (visit === lastCleared.current) return;
      const target = sectionsToClear(state?.sections, route);
      // Also without a target: one that was read and one that came since make the same count again.
      lastCleared.current = target ? visit : '';
      if (!target) return;
      if ('sections' in target)
        setLoaded((shown) => shown && withoutSections(shown, target.sections));
      const { updated } = await notificationsApi(organizationId).readSections(target);
      if (updated) reload();
    },
    [organizationId, state?.sections, state?.unread],
  );

  return { state, reload, clearPage };
}

/**
 * Removes the cleared keys alone; items and the unread total wait for the next load.
 */
function withoutSections({ organizationId, state }: Loaded, cleared: readonly string[]): Loaded {
  const kept = Object.entries(state.sections ?? {}).filter(([key]) => !cleared.includes(key));
  return { organizationId, state: { ...state, sections: Object.fromEntries(kept) } };
}
