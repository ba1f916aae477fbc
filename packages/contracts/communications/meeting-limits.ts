export const MOST_INVITEES = 100;
export const MAX_MEETING_TITLE = 160;
export const MAX_MEETING_DESCRIPTION = 4000;
export const MAX_MEETING_AGENDA = 8000;

/** What a company may choose, both ends included. Until it does, `meeting-policy.ts` holds. */
export const MEETING_POLICY_RANGES = {
  maxParticipants: { min: 2, max: 100 },
  retentionDays: { min: 1, max: 3650 },
} as const;

/** Without a media service people connect directly, which suits no more than these. */
export const MOST_CONNECTED_DIRECTLY = 25;
