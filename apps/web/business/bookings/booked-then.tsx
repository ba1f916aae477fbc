/*
 * Warns that customers are still booked within a span of days, with a link to the bookings. It
 * loads the bookings of one host or of everybody, counts the open ones that start within the span,
 * and renders nothing when there are none. What the viewer may see decides whether anything is
 * requested.
 */
import { Link } from 'react-router';
import { todayIso } from '#contracts/calendar-days.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { formatCount } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { useBookingPermissions, useBookingsApi } from './bookings-api.ts';

const TEXTS = defineTexts({
  bookedThen: [
    'Appointments with customers on these days: {count}. They stay booked: move them, or hand them to a colleague.',
    'مواعيد مع عملاء في هذه الأيام: {count}. ستبقى محجوزة: يلزم نقلها أو تسليمها إلى زميل.',
  ],
  showBookings: ['Show appointments', 'عرض المواعيد'],
});

interface BookedThenProps {
  from: string;
  to: string;
  /** Everybody's, unless given. */
  hostUserId?: string | undefined;
}

/** Before somebody is away, or everybody: customers who would come all the same. */
export function BookedThen({ from, to, hostUserId }: BookedThenProps) {
  const { t, language } = useTextsAndLanguage(TEXTS);
  const { organizationId, me } = useWorkspace();
  const { visible, admin } = useBookingPermissions();
  const api = useBookingsApi();
  const isOwn = hostUserId === me.user.id;
  // Both days must be filled in. One's own bookings need only the right to see them; a
  // colleague's, or everybody's when no host is given, need the admin right.
  const isSeen = Boolean(from && to) && (isOwn ? visible : admin);
  const load = async () => {
    // Hooks cannot be skipped, so the case without a request is settled inside the loader.
    if (!isSeen) return 0;
    const { items } = await api.list({ from, to, hostUserId, scope: isOwn ? 'mine' : 'all' });
    // ISO days sort as text in calendar order, so plain comparison works; both ends count.
    const isThen = (day: string) => from <= day && day <= to;
    return items.filter(
      (booking) =>
        booking.kind === 'booking' &&
        isOpenBooking(booking) &&
        isThen(todayIso(new Date(booking.startsAt))),
    ).length;
  };
  const { data: count } = useResource(load, [organizationId, from, to, hostUserId, isSeen]);
  // Covers zero as well as a count that has not been loaded.
  if (!count) return null;
  return (
    <p className="app-note" role="status">
      {t('bookedThen', { count: formatCount(count, language) })}{' '}
      <span className="app-relying">
        <Link to={`${companyHomePath(organizationId)}/bookings`}>{t('showBookings')}</Link>
      </span>
    </p>
  );
}
