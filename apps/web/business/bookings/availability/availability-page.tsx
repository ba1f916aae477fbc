/*
 * Shows the weekly hours and the exceptions of one person, at first the viewer. Those who may
 * manage can pick somebody else, which changes the target and loads that person's availability.
 * Both editors get the same loaded view and reload it after a change, so they stay in step.
 * Without the right to update, they are shown for reading, with a note below.
 */
import { useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { hostOptions } from '#business/bookings/parts/booking-fields.tsx';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { Select } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AvailabilityExceptions } from './exceptions.tsx';
import { WeeklyAvailabilityEditor } from './weekly-editor.tsx';
import './availability.css';

export function BookingAvailabilityPage({ overview }: { overview: BookingsOverview }) {
  const { b } = useBookingsText();
  const me = useWorkspace().me.user;
  const api = useBookingsApi();
  const [chosen, setChosen] = useState(me.id);
  // The viewer's own id becomes undefined, which the API and both editors take as "mine". The id
  // itself would name the viewer as if they were somebody else.
  const target = chosen === me.id ? undefined : chosen;
  const availability = useResource(() => api.availability(target), [api, target]);
  const { can, members } = overview;
  // The viewer need not be among the members. They are then put first, since the select starts
  // with their id and needs an option for it.
  const people = members.some(({ userId }) => userId === me.id)
    ? members
    : [{ userId: me.id, name: me.name }, ...members];
  const named = people.map(({ userId, name }) => ({
    userId,
    name: userId === me.id ? b('myself', { name }) : name,
  }));
  return (
    <div className="bk-stack">
      {can.manage && members.length > 0 && (
        <div className="bk-row bk-whose">
          <span className="app-lead" aria-hidden="true">
            {b('availabilityOf')}
          </span>
          <Select
            size="sm"
            label={b('availabilityOf')}
            options={hostOptions(named)}
            value={chosen}
            onChange={setChosen}
          />
        </div>
      )}
      <ResourceView resource={availability} keep>
        {(view) => (
          <div key={view.userId} className="bk-availability">
            <WeeklyAvailabilityEditor
              view={view}
              target={target}
              canEdit={can.update}
              onSaved={availability.reload}
            />
            <AvailabilityExceptions
              view={view}
              target={target}
              canEdit={can.update}
              onChanged={availability.reload}
            />
          </div>
        )}
      </ResourceView>
      {!can.update && <p className="app-note">{b('notPermittedLead')}</p>}
    </div>
  );
}
