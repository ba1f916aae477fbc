import type { LooselyVersioned } from '#contracts/fields.ts';
import type { OfficeEvent } from './office-events.ts';
import type { VisitorArea, VisitorSettings } from './public-office.ts';
import type { VisitStatus } from './vocabulary.ts';

/** A visit as the administration lists it. */
export interface VisitRecord {
  id: string;
  name: string;
  email?: string | undefined;
  company?: string | undefined;
  purpose?: string | undefined;
  kind: 'office' | 'event' | 'meeting';
  eventId?: string | undefined;
  eventName?: string | undefined;
  hostName: string | null;
  status: VisitStatus;
  requestedAt?: string | undefined;
  createdAt: string;
  admittedAt: string | null;
  endedAt: string | null;
  durationMinutes: number | null;
  filesExchanged: number;
  meetingsJoined: number;
  signEnvelopes: number;
  /** @ours Asked to come in and closed the page. Whoever opens it again goes on waiting. */
  hasClosedPage?: boolean;
}

export interface VisitorsOverview {
  /** `emergency` is true while visitor access is stopped. */
  enabled: { emergency: boolean; officeVisitors: boolean };
  activeNow: number;
  waiting: number;
  today: number;
  month: number;
  averageMinutes: number | null;
  noShowsMonth: number | null;
  topPurposes: { purpose: string; visits: number }[];
  upcomingEvents: UpcomingEvent[];
}

interface UpcomingEvent
  extends Pick<OfficeEventRecord, 'id' | 'name' | 'startsAt' | 'expectedAttendees'> {
  /** @ours */
  timezone?: string | undefined;
}

export interface VisitorSettingsRecord extends VisitorSettings {
  version: number;
  /** Since when visitor access is stopped. */
  emergencyDisabledAt: string | null;
}

export interface EmergencyAnswer {
  disabled: boolean;
  endedVisits: number;
}

export interface VisitorAreaRecord extends VisitorArea, LooselyVersioned {
  id: string;
  /** Set while the published world lacks the area. */
  missingSince: string | null;
}

export interface OfficeEventRecord extends OfficeEvent {
  id: string;
  status: 'draft' | 'scheduled' | 'live' | 'ended' | 'cancelled';
  version: number;
}

export interface OfficeEventStats {
  registered: number;
  invited: number;
  admitted: number;
  /** In the world now. */
  active: number;
  left: number;
  rejected: number;
  noShow: number;
  /** Not arrived yet. */
  awaiting: number;
}

export interface OfficeEventView extends OfficeEventRecord {
  stats: OfficeEventStats;
  /** The public link, in the one answer that issued it. */
  link?: string | undefined;
}

export interface EventInvitationResult {
  invited: { id: string; email: string; link: string }[];
  emailsQueued: number;
}
