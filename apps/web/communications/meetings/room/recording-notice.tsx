import { useEffect, useState } from 'react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { isGuestIdentity } from '#contracts/communications/media.ts';
import { isRunning } from '#contracts/communications/meeting-captures.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';

type News = 'cmRecorded' | 'cmRecordedUntilLetIn' | 'cmRecordingStopped';

/** For the room's live region: whoever only listens is told, too. */
export function RecordingNotice() {
  const text = useMeetingText();
  const { recordingState, participants } = usePanel().detail.data ?? {};
  const isRecorded = isRunning({ state: recordingState });
  const outsiders = participants?.filter(({ id }) => isGuestIdentity(id)) ?? [];
  const hasOutsider = outsiders.some(({ present }) => present);
  const isKnocking = outsiders.some(({ admission }) => admission === 'waiting');
  const [news, setNews] = useState<News | null>(null);
  // Only what comes into a region that stands already is read out.
  useEffect(() => {
    setNews((was) => {
      if (isRecorded) return isKnocking ? 'cmRecordedUntilLetIn' : 'cmRecorded';
      // Nobody starts it again by leaving.
      return was && (hasOutsider || was === 'cmRecordingStopped') ? 'cmRecordingStopped' : null;
    });
  }, [isRecorded, hasOutsider, isKnocking]);
  return news && <Callout tone="warning">{text(news)}</Callout>;
}
