/** On a clock of 24 hours: "09:30". */
export const TIME_PATTERN = /^([01]\d|2[0-3]):[0-5]\d$/;

/** Where a day's hours end, it may also be "24:00". */
export const END_TIME_PATTERN = /^(([01]\d|2[0-3]):[0-5]\d|24:00)$/;
