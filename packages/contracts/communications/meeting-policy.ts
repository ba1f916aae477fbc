/** For meetings and chat alike. */
export interface MeetingPolicy {
  externalGuests: boolean;
  screenSharing: boolean;
  video: boolean;
  waitingRoom: boolean;
  /**
   * The default of 25 lies within the 2 to 100 that MeetingPolicyInput accepts.
   */
  maxParticipants: number;
  recording: 'disabled' | 'host_only';
  guestUpload: boolean;
  guestRestrictedFiles: boolean;
  transcription: boolean;
  encryption: 'transport' | 'e2ee_required';
  retentionDays: number;
  /** Null keeps messages for ever. */
  chatRetentionDays: number | null;
  chatReadReceipts: boolean;
}

/**
 * MeetingPolicyInput reads its defaults here, so a changed value also changes what an omitted
 * field becomes. Readonly binds the compiler only; the object is not frozen.
 */
export const DEFAULT_MEETING_POLICY: Readonly<MeetingPolicy> = {
  externalGuests: false,
  screenSharing: true,
  video: true,
  waitingRoom: true,
  maxParticipants: 25,
  recording: 'disabled',
  guestUpload: false,
  guestRestrictedFiles: false,
  transcription: false,
  encryption: 'transport',
  retentionDays: 90,
  chatRetentionDays: null,
  chatReadReceipts: true,
};
