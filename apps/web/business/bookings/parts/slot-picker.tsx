/*
 * Lets the user choose a day and then one of its free start times. The caller owns both values;
 * the picker loads the slots for them and empties the chosen time when it no longer fits. Its own
 * state remembers which query a time was chosen under, and as long as that query stays the same,
 * the time is kept even if a new answer lacks it.
 */
import { useEffect, useState } from 'react';
import { formatBookingTime } from '#business/bookings/booking-formats.ts';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { dayOfIso } from '#rules/bookings/booking-rules.ts';
import { DayField } from './booking-fields.tsx';
import './booking-parts.css';

interface SlotPickerProps {
  typeId: string;
  hostUserId?: string | undefined;
  /** A booking that is being moved. */
  movingId?: string;
  day: string;
  onDay(day: string): void;
  /** The chosen start; empty for none. */
  value: string;
  onChange(startsAt: string): void;
  /**
   * A new value loads the slots again and, as part of `asked`, also ends the hold on a time chosen
   * before.
   */
  reloadKey: number;
}

export function SlotPicker({
  typeId,
  hostUserId,
  movingId,
  day,
  onDay,
  value,
  onChange,
  reloadKey,
}: SlotPickerProps) {
  const { b, language } = useBookingsText();
  const api = useBookingsApi();
  const free = useResource(async () => {
    if (!typeId || !day) return [];
    const { slots } = await api.slots(typeId, { from: day, to: day, hostUserId, movingId });
    // A slot that dayOfIso puts on a neighbouring day is dropped, even though the request asks for
    // this day alone.
    return slots.filter((slot) => dayOfIso(slot) === day);
  }, [api, typeId, day, hostUserId, movingId, reloadKey]);

  // A string can be compared by value, which an array made anew on each render cannot. A missing
  // host is written as null, so it gives the same text each time.
  const asked = JSON.stringify([typeId, day, hostUserId, reloadKey]);
  const [chosenFrom, setChosenFrom] = useState('');
  // Taken since, perhaps by this very booking, whose answer was lost: another time would book twice.
  const isKept = value !== '' && chosenFrom === asked;
  // A time that was not chosen under the current query goes when it lies on another day, or when
  // the loaded list lacks it. While the list is still loading, only the day counts, so a valid
  // time is not dropped too early.
  const isGone =
    value !== '' &&
    !isKept &&
    (dayOfIso(value) !== day || (free.state === 'ready' && !free.data?.includes(value)));
  // Changes the caller's state, which must not happen during rendering. Once the value is empty,
  // isGone is false and the effect rests.
  useEffect(() => {
    if (isGone) onChange('');
  }, [isGone, onChange]);

  // A kept time is added to the slots, the Set removes it again if it is there already, and
  // sorting puts it in its place.
  return (
    <>
      <DayField label={b('day')} min={todayIso()} value={day} onChange={onDay} />
      <ResourceView resource={free}>
        {(slots) =>
          slots.length === 0 && !isKept ? (
            <p className="app-note">{b('noFreeTimes')}</p>
          ) : (
            <fieldset className="bk-group">
              <legend>{b('freeTimes')}</legend>
              <div className="bk-slots">
                {[...new Set(isKept ? [...slots, value] : slots)].sort().map((slot) => (
                  <button
                    key={slot}
                    type="button"
                    aria-pressed={slot === value}
                    onClick={() => {
                      setChosenFrom(asked);
                      onChange(slot);
                    }}
                  >
                    {formatBookingTime(slot, language)}
                  </button>
                ))}
              </div>
            </fieldset>
          )
        }
      </ResourceView>
    </>
  );
}
