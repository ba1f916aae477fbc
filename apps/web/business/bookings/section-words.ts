import type { Words } from '#rules/texts/text-table.ts';

/** The search names the sections too, without the area's other texts. */
export const BOOKING_SECTION_WORDS = {
  tabTypes: ['Booking types', 'أنواع الحجز'],
  tabAvailability: ['Availability', 'أوقات التوفر'],
  tabWidget: ['Page and widget', 'الصفحة والودجة'],
} as const satisfies Words;
