import type { NotificationState } from '#core/session/workspace.tsx';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';

/** Who waits to be let into a meeting. In the meeting itself its host sees them anyway. */
export function useMeetingKnocks(notifications: NotificationState | null) {
  const enteredId = communicationsPanelStore((state) => isInMeeting(state) && state.meeting?.id);
  return (notifications?.items ?? []).filter(
    ({ kind, read_at, link }) =>
      kind === 'visit_requested' &&
      !read_at &&
      link?.startsWith('meetings') &&
      link !== `meetings?meeting=${enteredId}`,
  );
}
