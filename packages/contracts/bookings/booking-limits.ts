/** The greatest length of each text of a booking type, and of what a visitor tells. */
export const BOOKING_TYPE_LENGTHS = { name: 120, slug: 60, description: 2000 } as const;
export const BOOKING_GUEST_LENGTHS = {
  name: 120,
  email: 254,
  phone: 40,
  company: 160,
  notes: 2000,
} as const;
/** Of a booking type's place as of an appointment's. */
export const MAX_LOCATION_LENGTH = 300;

/** How far ahead visitors may book, where their booking type does not say. */
export const USUAL_DAYS_AHEAD = 60;
export const MAX_DAYS_AHEAD = 365;
export const MAX_ALLOWED_DOMAINS = 50;
export const MAX_REMINDER_MINUTES = 2880;
export const MAX_APPOINTMENT_MS = 43_200_000;
