/*
 * Shows a team's check-ins for a week: the weekly summary if there is one, who was blocked, and a
 * grid of people by day. Moving the week bar changes the week state, which loads the history
 * again, and the loaded data feeds BlockedList and TeamGrid. Pressing a day in the grid opens that
 * record in a card below it.
 */
import { Users } from 'lucide-react';
import { useState } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { CheckinDay, TeamCheckins } from '#contracts/assistant/checkins.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { Card } from '#core/kit/page/card.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { CheckinDayCard, CheckinWeekBar } from './checkin-days.tsx';
import { checkinDayLook } from './checkin-rules.ts';
import { useCheckinDates } from './use-checkin-dates.ts';

export function TeamUpdatesPage() {
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  const api = useAssistantApi();
  // The week asked for, undefined until the first move. Inside the ResourceView below, week is
  // another thing: the loaded summary of that week, which may be absent.
  const [week, setWeek] = useState<string>();
  const history = useResource(() => api.checkinsTeam(week), [api, week]);
  return (
    <>
      <PageHeader title={c('team')} />
      {history.data && <CheckinWeekBar {...history.data} onMove={setWeek} />}
      <ResourceView resource={history} keep>
        {({ week, blocked, people, from }) => (
          <>
            {week && (
              <Card
                title={c('weekTitle', { date: plain(week.weekEnd) })}
                lead={!week.interpreted && c('weekPlain')}
              >
                <p className="ci-words">{week.summary}</p>
              </Card>
            )}
            <BlockedList blocked={blocked} />
            {people.length === 0 ? (
              <EmptyState icon={<Users />} title={c('noPeople')} />
            ) : (
              <TeamGrid people={people} from={from} />
            )}
          </>
        )}
      </ResourceView>
    </>
  );
}

/**
 * The card stays when nobody is blocked and says so. One person can be blocked on several days, so
 * the key of a row joins user and day. Line breaks in a summary become dots to keep it in one
 * paragraph: 'Login\nWaiting' reads 'Login · Waiting'.
 */
function BlockedList({ blocked }: Pick<TeamCheckins, 'blocked'>) {
  const { c } = useCheckinText();
  const { plain } = useCheckinDates();
  return (
    <Card title={c('blockedThisWeek')}>
      {blocked.length === 0 && <p className="app-lead">{c('nothingBlocked')}</p>}
      <ul className="ci-lines">
        {blocked.map(({ userId, name, day, summary }) => (
          <li key={userId + day}>
            <p>
              <strong>{isolateText(name)}</strong> · {plain(day)}
              {summary && ` · ${isolateText(summary.replaceAll('\n', ' · '))}`}
            </p>
          </li>
        ))}
      </ul>
    </Card>
  );
}

function TeamGrid({ people, from }: Pick<TeamCheckins, 'people' | 'from'>) {
  const { c } = useCheckinText();
  const { long, short } = useCheckinDates();
  // Holds the name with the record because the record is shown outside its person's row. The
  // pressed button is matched by record id, not by object, so it is still found after a reload
  // brings new objects.
  const [selected, setSelected] = useState<{ name: string; record: CheckinDay }>();
  // Offsets 0 to 6 give seven days, with from as the first. Columns come from these dates and not
  // from the records, so people with missing days still line up.
  const dates = Array.from({ length: 7 }, (_, offset) => addDays(from, offset));

  const titleOf = (name: string, { day }: CheckinDay) => `${isolateText(name)} · ${long(day)}`;

  function dayButton(name: string, record: CheckinDay | undefined) {
    // The empty span stands where the button would be, above the date that each day shows.
    if (!record) return <span />;
    // The symbol alone says little to a screen reader, so the button's label spells out the name,
    // the day and the meaning.
    const { tone, label, symbol } = checkinDayLook(record);
    return (
      <button
        type="button"
        data-tone={tone}
        title={c(label)}
        aria-label={`${titleOf(name, record)} · ${c(label)}`}
        aria-pressed={selected?.record.id === record.id}
        onClick={() => setSelected({ name, record })}
      >
        {symbol}
      </button>
    );
  }

  return (
    <>
      <Card>
        <ul className="ci-rows">
          {people.map(({ userId, name, days }) => (
            <li key={userId}>
              <div className="ci-name">
                <bdi>{name}</bdi>
              </div>
              <ol className="ci-days">
                {dates.map((date) => (
                  <li key={date}>
                    {dayButton(
                      name,
                      days.find(({ day }) => day === date),
                    )}
                    <small>{short(date)}</small>
                  </li>
                ))}
              </ol>
            </li>
          ))}
        </ul>
      </Card>
      {selected && (
        <CheckinDayCard title={titleOf(selected.name, selected.record)} day={selected.record} />
      )}
    </>
  );
}
