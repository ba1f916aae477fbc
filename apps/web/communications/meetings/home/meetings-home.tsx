/*
 * The meetings page: it loads the organization's meetings, splits them into coming and recent, and
 * shows each half in a card. Joining, planning and reading a meeting happen in the communications
 * panel, which this page opens through communicationsPanelStore. The list in turn watches that
 * store and reloads when the panel closes or the current meeting changes. Links to this page can
 * also open a meeting or a new draft by way of the query string.
 */
import { Video } from 'lucide-react';
import { type ReactNode, useEffect } from 'react';
import { useSearchParams } from 'react-router';
import { continueDraft } from '#communications/meetings/list/draft-store.ts';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { splitSchedule } from '#communications/meetings/schedule-rules.ts';
import { SCHEDULE_TEXTS } from '#communications/meetings/schedule-texts.ts';
import type { Meeting } from '#contracts/communications/meetings.ts';
import {
  SETTINGS_LABEL,
  ServiceSettingsLink,
} from '#core/administration/service-settings-link.tsx';
import { useShownPart } from '#core/async/use-shown-part.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isUuid } from '#core/session/paths.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import {
  communicationsPanelStore,
  openCommunicationsPanel,
  openMeetingInPanel,
} from '#world/state/communications-panel-store.ts';
import { MeetingRow } from './meeting-row.tsx';

/**
 * This counts per card, so up to sixteen rows stand on the page before anyone loads more.
 */
const LISTED_AT_ONCE = 8;

export function MeetingsHome() {
  const language = useLanguage();
  const text = useTexts(SCHEDULE_TEXTS);
  const may = useMay();
  const meetings = useMeetings();
  useLinkedMeeting();
  const actions = (
    <>
      <ServiceSettingsLink
        service="meetings"
        label={SETTINGS_LABEL[language]}
        className="vk-btn vk-btn-secondary"
      />
      {meetings.data && may('communications.create') && (
        <PrimaryButton icon={<Video />} onClick={openCommunicationsPanel}>
          {text('openMeetings')}
        </PrimaryButton>
      )}
    </>
  );
  return (
    <Page>
      <PageHeader
        service
        title={text('navMeetings')}
        lead={text('meetingsLead')}
        actions={actions}
      />
      <ResourceView resource={meetings} keep>
        {(loaded) => <Schedule {...splitSchedule(loaded)} />}
      </ResourceView>
    </Page>
  );
}

/**
 * Whoever may not create meetings gets false as the action, and the empty state then stands
 * without a button.
 */
function Schedule({ coming, recent }: Record<'coming' | 'recent', Meeting[]>) {
  const text = useTexts(SCHEDULE_TEXTS);
  const plan = useMay()('communications.create') && (
    <SecondaryButton size="sm" onClick={planMeeting}>
      {text('newMeeting')}
    </SecondaryButton>
  );
  return (
    <div className="app-halves">
      <MeetingsCard
        title={text('upcomingMeetings')}
        empty={
          <EmptyState icon={<Video />} title={text('noUpcomingMeetingsTitle')} action={plan} />
        }
        meetings={coming}
      />
      <MeetingsCard
        title={text('recentMeetings')}
        empty={<EmptyState icon={<Video />} title={text('noRecentMeetings')} />}
        meetings={recent}
      />
    </div>
  );
}

/**
 * The empty state goes by the whole list and not by the part shown, so it appears only when there
 * are no meetings at all.
 */
function MeetingsCard(props: { title: string; empty: ReactNode; meetings: Meeting[] }) {
  const { title, empty, meetings } = props;
  const { t } = useText();
  const part = useShownPart(meetings, LISTED_AT_ONCE);
  return (
    <Card flush title={title} aria-label={title}>
      {meetings.length === 0 ? (
        empty
      ) : (
        <ul className="app-list">
          {part.items.map((meeting) => (
            <MeetingRow key={meeting.id} meeting={meeting} />
          ))}
        </ul>
      )}
      <LoadMore pager={part} label={t('loadMore')} />
    </Card>
  );
}

/** Meetings are planned, begun and ended in the panel, so the list follows its comings and goings. */
function useMeetings() {
  const { organizationId } = useWorkspace();
  const meetings = useResource(() => meetingApi(organizationId).list(), [organizationId]);
  const { reload } = meetings;
  useNews(reload);
  // Opening the panel changes nothing in the list, so only the step from open to closed reloads
  // it. A changed meeting id covers joining (none to A), leaving (A to none) and moving (A to B).
  // The function returned by subscribe serves as the effect's cleanup and ends the subscription.
  useEffect(
    () =>
      communicationsPanelStore.subscribe((now, before) => {
        if ((before.open && !now.open) || now.meeting?.id !== before.meeting?.id) reload();
      }),
    [reload],
  );
  return meetings;
}

/**
 * An existing draft is kept, so pressing the button twice does not wipe what has been typed.
 */
function planMeeting(): void {
  openCommunicationsPanel();
  continueDraft();
}

/** A link names a meeting, or asks for a new one. */
function useLinkedMeeting(): void {
  const [query, setQuery] = useSearchParams();
  const mayPlan = useMay()('communications.create');
  // A valid meeting id wins over new=1; an invalid one is passed over. With new=1 but no right to
  // plan, the query stays as it is, and the effect acts on it if the right arrives later.
  useEffect(() => {
    const id = query.get('meeting') ?? '';
    if (isUuid(id)) openMeetingInPanel(id);
    else if (query.get('new') === '1' && mayPlan) planMeeting();
    else return;
    // The two handled names are removed and the others kept: "?meeting=ID&new=1&tab=x" opens the
    // meeting and leaves "?tab=x". Without this, a reload would open the panel again. Replacing
    // the history entry keeps the back button from returning to the handled link. The effect then
    // runs once more, finds neither name and returns.
    setQuery(
      [...query].filter(([name]) => name !== 'meeting' && name !== 'new'),
      { replace: true },
    );
  }, [query, setQuery, mayPlan]);
}
