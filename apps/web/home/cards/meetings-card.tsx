import { Video } from 'lucide-react';
import { upcomingMeetings } from '#communications/meetings/schedule-rules.ts';
import { SCHEDULE_TEXTS } from '#communications/meetings/schedule-texts.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { formatStart } from '#home/home-rules.ts';
import { useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { HomeCard, MoreLink, Rows } from './home-card.tsx';

const LISTED = 4;

export function MeetingsCard() {
  const { language } = useHomeText();
  const text = useTexts(SCHEDULE_TEXTS);
  const { go } = useWorkspace();
  // Others' private ones would push one's own out of the card.
  const meetings = useSource(async (org) =>
    (await productApi.meetings(org).list({ current: true })).filter((one) => !one.titleWithheld),
  );
  const plan = useMay()('communications.create') && (
    <SecondaryButton size="sm" onClick={() => go('meetings?new=1')}>
      {text('newMeeting')}
    </SecondaryButton>
  );
  return (
    <HomeCard
      title={text('upcomingMeetings')}
      action={<MoreLink onClick={() => go('meetings')} />}
      source={meetings}
    >
      {(all) => (
        <Rows
          of={upcomingMeetings(all).slice(0, LISTED)}
          empty={
            <EmptyState icon={<Video />} title={text('noUpcomingMeetingsTitle')} action={plan} />
          }
        >
          {({ id, title, startsAt, status }) => (
            <li key={id}>
              <Video />
              <ListEntry
                title={title}
                note={startsAt ? formatStart(startsAt, language) : text('meetingNow')}
                onOpen={() => go(encoded`meetings?meeting=${id}`)}
              />
              {status === 'active' && (
                <Chip dot tone="success">
                  {text('meetingLive')}
                </Chip>
              )}
            </li>
          )}
        </Rows>
      )}
    </HomeCard>
  );
}
