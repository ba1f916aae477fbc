/** How far ahead visitors may book, where their booking type does not say. */
export const USUAL_DAYS_AHEAD = 60;
export const MAX_DAYS_AHEAD = 365;
export const MAX_ALLOWED_DOMAINS = 50;
export const MAX_REMINDER_MINUTES = 2880;
export const MAX_APPOINTMENT_MS = 43_200_000;
