/** The search names the sections too, without the area's other texts. */
export const BOOKING_SECTION_LABELS = {
  types: { en: 'Booking types', ar: 'أنواع الحجز' },
  availability: { en: 'Availability', ar: 'أوقات التوفر' },
  widget: { en: 'Page and widget', ar: 'الصفحة والودجة' },
} as const;
