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
  const { detail, may } = usePanel();
  const { recordingState, participants } = detail.data ?? {};
  const isRecorded = isRunning({ state: recordingState });
  const outsiders = participants?.filter(({ id }) => isGuestIdentity(id)) ?? [];
  const hasOutsider = outsiders.some(({ present }) => present);
  const isKnocking = outsiders.some(({ admission }) => admission === 'waiting');
  const [news, setNews] = useState<News | null>(null);
  // Only what comes into a region that stands already is read out.
  useEffect(() => {
    setNews((was) => {
      if (isRecorded) return isKnocking ? 'cmRecordedUntilLetIn' : 'cmRecorded';
      // It does not go on by itself when they leave, which concerns whoever can start it again.
      const isToKnow = hasOutsider || (may.moderate && was === 'cmRecordingStopped');
      return was && isToKnow ? 'cmRecordingStopped' : null;
    });
  }, [isRecorded, hasOutsider, isKnocking, may.moderate]);
  return news && <Callout tone="warning">{text(news)}</Callout>;
}
