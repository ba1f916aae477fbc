/*
 * Shows the attendance page: the person's own day, a month they choose and, where there is one,
 * their team. The chosen month is held in `AttendanceTab` and passed to `useAttendance`, which
 * loads the person's and the team's attendance and returns a single `reload` for both. A change on
 * the day card, saved settings, news and links all end in that `reload`. Where the policy has
 * attendance switched off, one card takes the place of the others.
 */
import { CalendarClock, Settings } from 'lucide-react';
import { useState } from 'react';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { keepShown } from '#core/resources/keep-shown.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useStays } from '#core/resources/use-stays.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { useReloadOnLink } from '#people/page/use-reload-on-link.ts';
import { MonthCard } from './month-card.tsx';
import { MyDayCard } from './my-day-card.tsx';
import { AttendanceSettingsDialog } from './settings-dialog.tsx';
import { TeamAttendanceCard } from './team-card.tsx';
import '#people/hr/hr.css';

export function AttendanceTab({ onOpenApprovals }: { onOpenApprovals?: () => void }) {
  // Undefined until a month is picked; the select then shows the month that came with the data.
  const [month, setMonth] = useState<string>();
  const [isSetting, setSetting] = useState(false);
  const { mine, team, reload } = useAttendance(month);
  useReloadOnLink(reload);
  // A workday also ends by itself, and the hours in which one can start it begin so.
  useNews(reload);
  // Stays undefined until the team has loaded, and for whoever may not manage, so neither card is
  // given a way to the settings.
  const onSettings = team?.canManage ? () => setSetting(true) : undefined;
  const isOn = useStays(mine.data?.current.policy.enabled === true);
  // Corrections count as well: no people but one waiting correction still brings up the team card.
  const hasTeam = team && team.people.length + team.corrections.length > 0;

  function finishSetting() {
    setSetting(false);
    reload();
  }

  return (
    <div className="hr-stack">
      <ResourceView resource={mine} keep>
        {({ current, chosen }) =>
          isOn ? (
            <>
              <MyDayCard mine={current} onSettings={onSettings} onChanged={reload} />
              <MonthCard mine={chosen} month={month ?? chosen.month} onMonth={setMonth} />
              {hasTeam && (
                <TeamAttendanceCard
                  team={team}
                  zone={current.schedule.timezone}
                  onOpenApprovals={onOpenApprovals}
                />
              )}
            </>
          ) : (
            <AttendanceOffCard onTurnOn={onSettings} />
          )
        }
      </ResourceView>
      {isSetting && (
        <AttendanceSettingsDialog onClose={() => setSetting(false)} onSaved={finishSetting} />
      )}
    </div>
  );
}

function useAttendance(month: string | undefined) {
  const { organizationId } = useWorkspace();
  const api = hrApi(organizationId);
  // "My day" stays about today, whichever month is looked at below it.
  const mine = useResource(async () => {
    // Both calls run at once, and if one fails the whole load fails. With no month chosen the
    // second place is null and no second call is made.
    const [current, chosen] = await Promise.all([
      api.myAttendance(),
      month ? api.myAttendance(month) : null,
    ]);
    // Without a chosen month both cards share the same answer.
    return { current, chosen: chosen ?? current };
  }, [organizationId, month]);
  const team = useResource(() => api.teamAttendance(month), [organizationId, month]);

  function reload() {
    mine.reload();
    team.reload();
  }

  // The cards also stay while another month loads, so that its select keeps the focus.
  return { mine: keepShown(mine), team: team.data, reload };
}

function AttendanceOffCard({ onTurnOn }: { onTurnOn?: () => void }) {
  const { a } = useAttendanceText();
  // Without `onTurnOn` there is no button, and the lead below tells that the company does not
  // record attendance.
  const action = onTurnOn && (
    <PrimaryButton icon={<Settings />} onClick={onTurnOn}>
      {a('turnOn')}
    </PrimaryButton>
  );
  return (
    <Card>
      <EmptyState
        icon={<CalendarClock />}
        title={a('offTitle')}
        lead={onTurnOn ? undefined : a('offMember')}
        action={action}
      />
    </Card>
  );
}
