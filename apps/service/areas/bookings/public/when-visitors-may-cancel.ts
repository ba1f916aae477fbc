import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { findType, type StoredBooking } from '#service/areas/bookings/booking-records.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Without a type there are no free times to move to, and no notice to keep. */
export function visitorMay(company: CompanyContext, booking: StoredBooking) {
  const type = findType(company, booking.typeId);
  const isInTime = (noticeMinutes = 0) =>
    isOpenBooking(booking) &&
    company.clock.now() + noticeMinutes * MINUTE_MS < Date.parse(booking.startsAt);
  return {
    cancel: (type?.allowCancel ?? true) && isInTime(type?.cancelNoticeMinutes),
    reschedule:
      !!type?.allowReschedule &&
      type.status !== 'disabled' &&
      isInTime(type.rescheduleNoticeMinutes),
  };
}
