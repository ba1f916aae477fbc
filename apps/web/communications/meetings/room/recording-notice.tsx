import { useEffect, useState } from 'react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';

/** For the room's live region: whoever only listens is told, too. */
export function RecordingNotice() {
  const text = useMeetingText();
  const { recordingNews } = usePanel();
  const [news, setNews] = useState<typeof recordingNews>(null);
  // Only what comes into a region that stands already is read out.
  useEffect(() => setNews(recordingNews), [recordingNews]);
  return news && <Callout tone="warning">{text(news)}</Callout>;
}
