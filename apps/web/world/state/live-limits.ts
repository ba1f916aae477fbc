/** The longest wait for the live service to confirm a join. */
export const JOIN_TIMEOUT_MS = 8000;

/** A correction that moves the player farther, or onto another floor, is shown with a fade. */
export const FADED_CORRECTION_M = 3;

/** In a crowd only the nearest people get full updates; they are chosen again twice a second. */
export const FULLY_UPDATED_PEOPLE = 24;
export const NEAREST_PEOPLE_REFRESH_MS = 500;
