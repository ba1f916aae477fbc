import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { MeetingPolicy } from './meeting-policy.ts';
export const MEETING_TYPES = [
  'instant',
  'scheduled',
  'huddle',
  'direct_call',
  'team',
  'customer',
  'support',
] as const;

type MeetingType = (typeof MEETING_TYPES)[number];

export type MeetingStatus =
  'draft' | 'scheduled' | 'waiting' | 'active' | 'ended' | 'cancelled' | 'failed';

type MeetingRole = 'host' | 'co_host' | 'presenter' | 'participant' | 'guest' | 'observer';

type MeetingAdmission = 'invited' | 'waiting' | 'admitted' | 'denied' | 'removed';

export type CallStatus =
  'ringing' | 'accepted' | 'connecting' | 'active' | 'declined' | 'missed' | 'ended' | 'cancelled';

export interface MeetingTitle {
  title: string;
  /** @ours The reader may not know it, and `title` says so in the company's language. */
  titleWithheld?: true;
}

export interface Meeting extends MeetingTitle {
  id: string;
  description: string;
  type: MeetingType;
  status: MeetingStatus;
  startsAt?: string | null;
  endsAt?: string | null;
  timezone: string;
  worldId?: string | null;
  roomId?: string | null;
  /** User ids. */
  invitees: string[];
  agenda: string;
  links: string[];
  waitingRoom: boolean;
  /** Of a direct call, as is `recipientId`. */
  callStatus?: CallStatus | null;
  recipientId?: string | null;
  recordingState?: string | null;
  /** @ours */
  hostName?: string;
  /** The reader's own part in it. */
  self?: {
    role: MeetingRole;
    admission: MeetingAdmission;
    /** @ours What is known of a guest before they type it. */
    name?: string;
  } | null;
}

export interface MeetingParticipant {
  /** Their identity in the media room. */
  id: string;
  /** Who that is in the live office. */
  actorId: string;
  name?: string;
  role?: MeetingRole;
  admission?: MeetingAdmission;
  /** Has joined and not left since. */
  present?: boolean;
  /** By a host, until a host allows the microphone again. */
  muted?: boolean;
}

export interface MeetingDetail extends Meeting {
  participants?: MeetingParticipant[];
  locked?: boolean;
  /** Guest links that nobody has come by yet; told to those who can withdraw them. */
  unusedLinks?: number;
  /** @ours */
  may?: MeetingRights;
  /** @ours Told to those who can call it off: appointments of customers, which would end with it. */
  reliedOnBy?: RelyingRecord[];
}

/** What the reader may do in a meeting. */
export interface MeetingRights {
  moderate: boolean;
  admit: boolean;
  inviteGuests: boolean;
  upload: boolean;
}

export interface MeetingFile {
  id: string;
  name: string;
  mimeType: string;
  size: number;
  senderName: string;
  sharedAt: string;
}

export function isOver({ status }: Pick<Meeting, 'status'>): boolean {
  return status === 'ended' || status === 'cancelled' || status === 'failed';
}

export function ringsFor(
  userId: string,
  { callStatus, recipientId }: Pick<Meeting, 'callStatus' | 'recipientId'>,
): boolean {
  return callStatus === 'ringing' && recipientId === userId;
}

export interface CommunicationsStatus {
  /** Meetings are set up for the company. */
  enabled: boolean;
  provider?: string | null;
  policy?: MeetingPolicy | null;
  /** @ours Where it is missing, the last save wins. */
  policyVersion?: number;
  recordingConfigured: boolean;
  transcriptionConfigured: boolean;
  /** What the member may start now. */
  capabilities: { recording: boolean; transcription: boolean };
  /** @ours How many a meeting takes at a time. The policy may allow more. */
  mostPeople?: number;
  reason?: string | null;
  /** Anything but "available" counts as a provider that is down. */
  health: string;
}

/** A meeting with a customer, which any agent may take. */
export interface SupportSession {
  id: string;
  name: string;
  status: 'waiting' | 'assigned' | 'active' | 'ended' | 'cancelled';
  ticketId: string | null;
  meetingId: string;
}
