import { useEffect, useState } from 'react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { isGuestIdentity } from '#contracts/communications/media.ts';
import { isRunning } from '#contracts/communications/meeting-captures.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';

/** For the room's live region: whoever only listens is told, too. */
export function RecordingNotice() {
  const text = useMeetingText();
  const { recordingState, participants } = usePanel().detail.data ?? {};
  const isRecorded = isRunning({ state: recordingState });
  const hasOutsider = participants?.some(({ id, present }) => present && isGuestIdentity(id));
  const [news, setNews] = useState<'cmRecorded' | 'cmRecordingStopped' | null>(null);
  // Only what comes into a region that stands already is read out.
  useEffect(() => {
    setNews((was) =>
      isRecorded ? 'cmRecorded' : was && hasOutsider ? 'cmRecordingStopped' : null,
    );
  }, [isRecorded, hasOutsider]);
  return news && <Callout tone="warning">{text(news)}</Callout>;
}
