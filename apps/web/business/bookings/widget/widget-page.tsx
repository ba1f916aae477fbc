/*
 * Stacks the embed panel above the settings form, both fed by one overview. Only the form gets
 * onSaved, since the panel saves nothing.
 */
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { BookingEmbedPanel } from './embed-panel.tsx';
import { BookingPageSettingsForm } from './settings-form.tsx';
import './widget-page.css';

export function BookingWidgetPage({
  overview,
  onSaved,
}: {
  overview: BookingsOverview;
  onSaved(): void;
}) {
  return (
    <div className="bk-stack bk-widget">
      <BookingEmbedPanel overview={overview} />
      <BookingPageSettingsForm overview={overview} onSaved={onSaved} />
    </div>
  );
}
