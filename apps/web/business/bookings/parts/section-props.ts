import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';

/** Of a section that the header's button creates something in. */
export interface SectionProps {
  overview: BookingsOverview;
  /** Loads the overview again. */
  onChanged(): void;
  creating: boolean;
  onCreating(creating: boolean): void;
}
