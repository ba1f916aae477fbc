/*
 * Draws one meeting as a list entry with its start, a status chip and one action. Opening the
 * entry and pressing the join button do the same thing: both show the meeting in the panel. Once
 * the meeting is over, the button gives way to one that asks the assistant about it. The title's
 * id ties these buttons to the meeting for screen readers.
 */
import { useId } from 'react';
import { AskAiluneButton } from '#assistant/ask-ailune-button.tsx';
import { CallIcon } from '#communications/meetings/call-icon.tsx';
import { callStatusFor } from '#communications/meetings/meeting-rules.ts';
import { isLeft } from '#communications/meetings/schedule-rules.ts';
import { SCHEDULE_TEXTS } from '#communications/meetings/schedule-texts.ts';
import { communicationsLabel } from '#communications/notices/labels.ts';
import { isOver, type Meeting } from '#contracts/communications/meetings.ts';
import type { Language } from '#contracts/language.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { localeOf } from '#rules/texts/formats.ts';
import { openMeetingInPanel } from '#world/state/communications-panel-store.ts';

export function MeetingRow({ meeting }: { meeting: Meeting }) {
  const language = useLanguage();
  const text = useTexts(SCHEDULE_TEXTS);
  const { id, title, status, startsAt, roomId } = meeting;
  const titleId = useId();
  const open = () => openMeetingInPanel(id);
  // Without a start time, a meeting that is not over reads as "now", while one that is over yields
  // false. The filter below drops false and empty parts, so no stray separator is left when the
  // start or the room is missing.
  const start = startsAt ? formatStart(startsAt, language) : !isOver(meeting) && text('meetingNow');
  const note = [start, roomId && text('roomLabel')].filter(Boolean).join(' · ');
  return (
    <li>
      {meeting.type === 'direct_call' && <CallIcon {...meeting} />}
      <ListEntry titleId={titleId} title={title} note={note} onOpen={open} />
      <StatusChip {...meeting} />
      {isOver(meeting) ? (
        <AskAiluneButton entity="meeting" id={id} label="" describedBy={titleId} />
      ) : (
        <Button
          size="sm"
          variant={status === 'active' ? 'primary' : 'secondary'}
          aria-describedby={titleId}
          onClick={open}
        >
          {text('joinMeeting')}
        </Button>
      )}
    </li>
  );
}

/**
 * The order of the checks matters: an active meeting shows as live even to someone who has left
 * it. After that the call's own label wins, then the one for 'cancelled', and last a general word
 * for scheduled or ended.
 */
function StatusChip(meeting: Meeting) {
  const language = useLanguage();
  const text = useTexts(SCHEDULE_TEXTS);
  const { status } = meeting;
  if (status === 'active') {
    return (
      <Chip tone="success" dot>
        {text('meetingLive')}
      </Chip>
    );
  }
  if (isLeft(meeting)) return <Chip tone="muted">{text('meetingLeft')}</Chip>;
  const isComing = status === 'scheduled' || status === 'waiting';
  const known =
    communicationsLabel('call', callStatusFor(meeting), language) ||
    (status === 'cancelled' && communicationsLabel('status', status, language));
  return (
    <Chip tone={isComing ? 'info' : 'muted'}>
      {known || text(isComing ? 'meetingScheduled' : 'meetingEnded')}
    </Chip>
  );
}

/**
 * Languages other than Arabic share the British format. No time zone is passed, so the time is
 * shown in that of the viewer's device.
 */
function formatStart(startsAt: string, language: Language): string {
  return new Date(startsAt).toLocaleString(language === 'ar' ? localeOf(language) : 'en-GB', {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    hour: '2-digit',
    minute: '2-digit',
  });
}
