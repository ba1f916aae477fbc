/*
 * Lists an organization's meetings inside the panel, grouped into live, planned and past. The
 * shared draft store decides what is shown: as soon as it holds a draft, the form for a new
 * meeting takes the place of the list, and dropping the draft brings the list back. Selecting a
 * row opens that meeting through the panel store. Loading, failure and an empty list each have
 * their own display.
 */
import { CalendarClock, Plus, Video } from 'lucide-react';
import { CallIcon } from '#communications/meetings/call-icon.tsx';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { callStatusFor, groupMeetings } from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { isLeft } from '#communications/meetings/schedule-rules.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useFollowed } from '#communications/meetings/session/use-followed.ts';
import { communicationsLabel } from '#communications/notices/labels.ts';
import type { Meeting } from '#contracts/communications/meetings.ts';
import { useShownPart } from '#core/async/use-shown-part.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayEmptyState, OverlayLoading } from '#core/kit/overlay/states.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { openMeetingInPanel } from '#world/state/communications-panel-store.ts';
import { beginDraft, draftStore } from './draft-store.ts';
import { NewMeetingForm } from './new-meeting-form.tsx';

const LIST_EVERY_MS = 10_000;
/**
 * Each group counts for itself, so a long past does not push live or planned meetings out of the
 * first part.
 */
const LISTED_AT_ONCE = 20;

export function MeetingList({ org }: { org: string }) {
  const text = useMeetingText();
  const { holds, statusNotice, describe } = usePanel();
  // This hook stands before the early return for the draft because hooks must run in the same
  // order on each render. It therefore stays mounted while the form is open.
  const { data, failure } = useFollowed(org, () => meetingApi(org).list(), LIST_EVERY_MS);
  const { draft } = draftStore();
  if (draft) return <NewMeetingForm org={org} draft={draft} />;

  // Until data arrives the groups are empty and draw nothing. A failure does not hide meetings
  // that are already loaded: the banner then stands above them. The empty state needs a loaded
  // list of length 0, so it cannot flash up during loading.
  const { live, planned, past } = groupMeetings(data ?? []);
  return (
    <>
      {holds('communications.create') && !statusNotice?.callsUnavailable && (
        <PrimaryButton size="lg" icon={<Plus />} onClick={beginDraft}>
          {text('cmNewMeeting')}
        </PrimaryButton>
      )}
      {Boolean(failure) && <NoticeBanner notice={describe(failure)} />}
      {!data && !failure && <OverlayLoading label={text('cmLoading')} />}
      {data?.length === 0 && (
        <OverlayEmptyState
          icon={<Video />}
          title={text('cmNoMeetings')}
          lead={holds('communications.create') && text('cmNoMeetingsLead')}
        />
      )}
      <Group title={text('cmGroupLive')} meetings={live} />
      <Group title={text('cmGroupPlanned')} meetings={planned} />
      <Group title={text('cmGroupPast')} meetings={past} />
    </>
  );
}

/**
 * The hook is called before the check for an empty group, since returning earlier would change the
 * number of hooks once the first meeting arrives.
 */
function Group({ title, meetings }: { title: string; meetings: Meeting[] }) {
  const { t } = useText();
  const part = useShownPart(meetings, LISTED_AT_ONCE);
  if (meetings.length === 0) return null;
  return (
    <section className="meeting-group">
      <h3>{title}</h3>
      <ul>
        {part.items.map((meeting) => (
          <li key={meeting.id}>
            <Row meeting={meeting} />
          </li>
        ))}
      </ul>
      <LoadMore pager={part} label={t('loadMore')} />
    </section>
  );
}

function Row({ meeting }: { meeting: Meeting }) {
  const { language } = useText();
  const { id, title, type, status, startsAt } = meeting;
  const callStatus = callStatusFor(meeting);
  // A call's own status says more than the meeting's, so it is used for the label whenever there
  // is one.
  const state = callStatus
    ? communicationsLabel('call', callStatus, language)
    : communicationsLabel('status', status, language);
  // The chip is left out where it would add nothing. An ended meeting without a call status falls
  // back to 'ended' and is plain; an ended one with any other call status keeps its chip. A
  // meeting one has left shows no chip even while it is active, though its mark still has the
  // success tone.
  const isPlain = status === 'scheduled' || isLeft(meeting) || (callStatus ?? status) === 'ended';
  return (
    <button type="button" className="meeting-row" onClick={() => openMeetingInPanel(id)}>
      <span className="meeting-row-mark" data-tone={status === 'active' ? 'success' : 'muted'}>
        <KindIcon {...meeting} />
      </span>
      <span className="meeting-row-text">
        <bdi>{title}</bdi>
        <small>
          {formatDateTime(startsAt, language)} · {communicationsLabel('type', type, language)}
        </small>
      </span>
      {!isPlain && <Chip tone={status === 'active' ? 'success' : 'muted'}>{state}</Chip>}
    </button>
  );
}

/**
 * Direct calls are sorted out first, so a scheduled one would still get the call icon and not the
 * calendar.
 */
function KindIcon(meeting: Meeting) {
  if (meeting.type === 'direct_call') return <CallIcon {...meeting} />;
  return meeting.status === 'scheduled' ? <CalendarClock /> : <Video />;
}
