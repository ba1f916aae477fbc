/*
 * Shows a warning that lists the readiness codes of the overview, each with a text and, for some
 * codes, a remedy beside it. Two remedies lead to another page and depend on the user's
 * permissions. The other two act in place and call onChanged afterwards, so the caller can load
 * the overview again. With no codes left, nothing is drawn.
 */
import { Link } from 'react-router';
import { type BookingsKey, useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingPermissions } from '#business/bookings/bookings-api.ts';
import { BOOKING_SECTION_LABELS } from '#business/bookings/section-words.ts';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { serviceSettingsPath } from '#core/administration/admin-paths.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AddOfficeButton } from '#entry/offices/add-office-button.tsx';
import { AllowGuests } from '#people/allow-guests.tsx';

/**
 * Keyed by plain strings, so a code without an entry is possible; it is shown with the
 * 'ready_unknown' text. A new code needs its entry here to get a text of its own.
 */
const READINESS_TEXT_KEYS: Readonly<Record<string, BookingsKey>> = {
  meetings_disabled: 'ready_meetings_disabled',
  external_guests_disabled: 'ready_external_guests_disabled',
  email_disabled: 'ready_email_disabled',
  host_has_left: 'ready_host_has_left',
  host_cannot_create_meetings: 'ready_host_cannot_create_meetings',
  world_guests_disabled: 'ready_world_guests_disabled',
  no_published_world: 'ready_no_published_world',
  no_published_types: 'ready_no_published_types',
};

interface BookingReadinessNoticeProps {
  overview: BookingsOverview;
  /**
   * When false, missing published types are not reported.
   */
  widget: boolean;
  onChanged(): void;
}

export function BookingReadinessNotice({
  overview,
  widget,
  onChanged,
}: BookingReadinessNoticeProps) {
  const { b } = useBookingsText();
  // Without these rights the matching line still appears, but without its link or button:
  // meetingsAdmin guards the guest policy link, admin the way to the booking types.
  const { meetingsAdmin, admin } = useBookingPermissions();
  const { organizationId, membership, go } = useWorkspace();
  const language = useLanguage();
  // With only 'no_published_types' in the overview and `widget` false, the list becomes empty and
  // the notice disappears. The codes also serve as list keys, so each should occur once.
  const codes = overview.readiness.filter((code) => widget || code !== 'no_published_types');
  // Has to stay below the hooks, since React needs the same hooks in the same order on every
  // render.
  if (codes.length === 0) return null;
  return (
    <Callout tone="warning">
      <div>
        <strong>{b('readinessTitle')}</strong>
        <ul>
          {codes.map((code) => (
            <li key={code}>
              {b(READINESS_TEXT_KEYS[code] ?? 'ready_unknown')}{' '}
              {code === 'external_guests_disabled' && meetingsAdmin && (
                <Link
                  className="vk-btn vk-btn-secondary vk-btn-sm"
                  to={`${serviceSettingsPath(organizationId, 'meetings')}/guest-policy`}
                >
                  {b('openGuestPolicy')}
                </Link>
              )}
              {code === 'host_has_left' && admin && (
                <SecondaryButton size="sm" onClick={() => go('bookings/types')}>
                  {BOOKING_SECTION_LABELS.types[language]}
                </SecondaryButton>
              )}
              {code === 'world_guests_disabled' && <AllowGuests onAllowed={onChanged} />}
              {code === 'no_published_world' && (
                <AddOfficeButton
                  size="sm"
                  {...{ organizationId, membership, onCreated: onChanged }}
                />
              )}
            </li>
          ))}
        </ul>
      </div>
    </Callout>
  );
}
