/*
 * Picks at most one banner from several sources of trouble. Failures that can be dismissed come
 * first, then a failed refresh of the meeting, then the general status notice.
 */
import { localMediaStore } from '#communications/meetings/media/local-media-store.ts';
import { closedBecause } from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useInterruption } from '#core/session/interruption.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** The one failure that matters most now. */
export function PanelNotices() {
  const text = useMeetingText();
  const { action, lateFailure, tellLate, describe, statusNotice, detail } = usePanel();
  const mediaError = communicationsPanelStore(({ error }) => error);
  const isReconnecting = communicationsPanelStore((state) => state.connection === 'reconnecting');
  const previewError = localMediaStore(({ error }) => error);
  // Why a meeting that is shown is no longer refreshed.
  const isSaidByFrame = useInterruption(({ shown }) => shown !== null) && detail.data !== null;
  // The first one present wins: the person's own action, a late failure, the meeting's media, then
  // the preview.
  const failure = action.failure ?? lateFailure ?? mediaError ?? previewError;
  const notice = failure && describe(failure);
  // The closed meeting says so itself, below.
  const isSaidBelow =
    notice?.code === 'MEETING_ENDED' && detail.data !== null && closedBecause(detail.data) !== null;

  // Clears all four sources at once, so that no failure hidden behind the first one appears next.
  // The other two banners have no dismissal.
  function dismiss() {
    action.clear();
    tellLate(null);
    communicationsPanelStore.setState({ error: null });
    localMediaStore.setState({ error: null });
  }

  // A failure that is said below does not end the search: a failed refresh or a status notice may
  // still be shown.
  if (notice && !isSaidBelow) return <NoticeBanner notice={notice} onDismiss={dismiss} />;
  // With no meeting data loaded, an interruption shown elsewhere does not hold this banner back.
  if (detail.failure && !isReconnecting && !isSaidByFrame) {
    const notice = describe(detail.failure);
    // A reload forgets the token, and the link itself may well be good.
    const hint =
      notice.code === 'INVALID_LINK' ? `${text('cmOpenLinkAgain')} ${notice.hint}` : notice.hint;
    return <NoticeBanner notice={{ ...notice, hint }} />;
  }
  return statusNotice && <NoticeBanner notice={statusNotice} />;
}
