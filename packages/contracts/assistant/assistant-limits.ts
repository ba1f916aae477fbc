/**
 * Limits for the assistant and AI employees, read by the zod schemas of their calls. Single
 * numbers are greatest lengths; pairs give both ends.
 */
export const MAX_QUESTION_LENGTH = 8000;
export const MAX_THREAD_TITLE_LENGTH = 160;
export const MAX_CHECKIN_NOTE_LENGTH = 2000;
export const MAX_CHECKIN_SUMMARY_LENGTH = 1500;

/**
 * `capacityVoice` begins at 0 and `capacityText` at 1: an AI employee may do without voice, but
 * not without text.
 */
export const AI_LIMITS = {
  name: 80,
  title: 120,
  purpose: 1000,
  greeting: 500,
  instructions: 4000,
  keyword: { min: 2, max: 60 },
  capacityText: { min: 1, max: 200 },
  capacityVoice: { min: 0, max: 5 },
  replies: { min: 1, max: 50 },
  memoryDays: { min: 1, max: 365 },
  /** Of the assistant's conversations. */
  retentionDays: { min: 7, max: 3650 },
} as const;
