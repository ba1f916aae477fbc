/*
 * Shows one person's working week and the current time in the zone of that schedule. The card
 * picks a schedule from the organization's list and passes its rules to the week view. The clock
 * is a component of its own, so its regular tick redraws the time and not the whole card.
 */
import { isValidTimeZone } from '#contracts/time-zones.ts';
import { useNow } from '#core/async/use-now.ts';
import { Card } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { WeekView } from '#people/hr/schedules/week-view.tsx';

const CLOCK_TICK_MS = 15_000;

/** Absent where no schedule is known. */
export function WorkingHoursCard({ userId }: { userId: string }) {
  const { h } = useHrText();
  const { organizationId } = useWorkspace();
  const { data } = useResource(() => hrApi(organizationId).schedules(), [organizationId]);
  // A person who is not in the list gives undefined here, which matches no schedule id, so the
  // default schedule is shown instead.
  const inForce = data?.people.find((person) => person.userId === userId)?.effective.id;
  const schedule =
    data?.schedules.find(({ id }) => id === inForce) ??
    data?.schedules.find(({ isDefault }) => isDefault);
  if (!schedule) return null;
  const { timezone, rules } = schedule;
  return (
    <Card
      title={h('workingHours')}
      action={isValidTimeZone(timezone) && <LocalTime timeZone={timezone} />}
    >
      <WeekView rules={rules} />
    </Card>
  );
}

function LocalTime({ timeZone }: { timeZone: string }) {
  const { h } = useHrText();
  const now = useNow(CLOCK_TICK_MS);
  // `Intl.DateTimeFormat` throws a RangeError for an unknown zone, so the card checks the zone
  // before it draws this component.
  const format = new Intl.DateTimeFormat('en-GB', { hour: '2-digit', minute: '2-digit', timeZone });
  return (
    <span className="app-note" title={timeZone}>
      {h('localTime')} <b dir="ltr">{format.format(now)}</b>
    </span>
  );
}
