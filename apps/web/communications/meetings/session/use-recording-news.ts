import { useEffect, useState } from 'react';
import { isGuestIdentity } from '#contracts/communications/media.ts';
import { isRunning } from '#contracts/communications/meeting-captures.ts';
import type { MeetingDetail } from '#contracts/communications/meetings.ts';

type News = 'cmRecorded' | 'cmRecordedUntilLetIn' | 'cmRecordingStopped' | null;

/** Of the joined meeting, also while its panel is closed: a recording may stop just then. */
export function useRecordingNews(meeting: MeetingDetail | null, mayStart: boolean): News {
  const { id = '', recordingState, participants } = meeting ?? {};
  const isRecorded = isRunning({ state: recordingState });
  const outsiders = participants?.filter(({ id }) => isGuestIdentity(id)) ?? [];
  const hasOutsider = outsiders.some(({ present }) => present);
  const isKnocking = outsiders.some(({ admission }) => admission === 'waiting');
  const [last, setLast] = useState<{ id: string; news: News }>({ id, news: null });
  useEffect(() => {
    setLast((last) => {
      const was = last.id === id ? last.news : null;
      if (isRecorded) return { id, news: isKnocking ? 'cmRecordedUntilLetIn' : 'cmRecorded' };
      // It does not go on by itself when they leave, which concerns whoever can start it again.
      const isToKnow = hasOutsider || (mayStart && was === 'cmRecordingStopped');
      return { id, news: was && isToKnow ? 'cmRecordingStopped' : null };
    });
  }, [id, isRecorded, hasOutsider, isKnocking, mayStart]);
  return last.id === id ? last.news : null;
}
