import type { OfficeEvent } from './office-events.ts';
import type { VisitorProfileField, VisitPurpose, VisitStatus } from './vocabulary.ts';

export interface EntranceEvent
  extends Pick<OfficeEvent, 'name' | 'startsAt' | 'endsAt' | 'visibility'> {
  /** @ours */
  isCancelled?: boolean | undefined;
  /** @ours Only who was invited can still register. */
  isBookedOut?: boolean | undefined;
}

/** How somebody comes in, and what reception asks of them. */
export interface GuestEntrance {
  kind: 'meeting' | 'event' | 'office' | 'guest';
  profileFields: VisitorProfileField[];
  purpose: VisitPurpose;
  termsRequired: boolean;
  registrationFields: OfficeEvent['registrationFields'];
  /** By the personal link of somebody who is registered for the event. */
  viaRegistration: boolean;
  event?: EntranceEvent | undefined;
}

export interface VisitScope {
  floorId?: string | null;
  roomId?: string | null;
}

/** What the holder of a link or of a visit's token is told. */
export interface GuestVisitView {
  organizationId: string;
  organizationName: string;
  worldId: string;
  worldName: string;
  /** Absent for a link. */
  status?: VisitStatus;
  /** Fixed by the link, or given at reception. */
  displayName: string | null;
  /** Once admitted. The token is told once, on entering, also to somebody who has to wait. */
  visit?: { id: string; token?: string; hostName?: string | null };
  capabilities?: string[];
  entrance?: GuestEntrance;
  expiresAt: string;
  scope: VisitScope;
  hostName?: string | null;
  approvalRequired: boolean;
}

export interface VisitProgress {
  status: VisitStatus;
  capabilities?: string[];
  /** @ours When their time is up, which the end of an event moves. */
  expiresAt?: string | undefined;
  /** @ours The host's running meeting, for a guest who has no office to be invited in. */
  meetingId?: string | undefined;
}

/** A member whom the guest may see or write to. */
export interface VisitContact {
  userId: string;
  name: string;
  host: boolean;
  /** @ours Job title and department, as far as the company tells visitors. */
  title?: string | undefined;
  /** In the office now. Not told of who keeps it from visitors. */
  present?: boolean | undefined;
}

export interface EventRegistered {
  event: Pick<EntranceEvent, 'name'> & Partial<EntranceEvent>;
  link: string;
  delivery: { status: string };
}

/** A random mark that a browser keeps and shows at the door, where it sends no cookie. */
export const VISITOR_MARK_HEADER = 'X-Velkari-Visitor';
