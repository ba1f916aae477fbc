/*
 * Describes the answers that administrators get about the office: its settings and desks, who is
 * inside, recent conversations and bans. The settings records extend the output types of the
 * forms, so a field added to a form appears in its record too. These are types alone and check
 * nothing at run time.
 */
import type { AiDeskSettings, OfficeVisitorSettings, StaffDeskSettings } from './public-office.ts';

export interface OfficeSettingsRecord extends OfficeVisitorSettings {
  version: number;
  /** Where the public walks in. */
  address: string;
  visitorVoicePausedAt: string | null;
}

export interface StaffDeskRow extends StaffDeskSettings {
  version: number;
  name: string;
  title: string;
  inWorld: boolean;
}

export interface AiDeskRow extends AiDeskSettings {
  version: number;
  name: string;
  /** It is working now. */
  enabled: boolean;
  desk: { deskEntityId: string } | null;
}

export interface OfficeAdminData {
  settings: OfficeSettingsRecord;
  staff: StaffDeskRow[];
  ai: AiDeskRow[];
  /**
   * The settings forms hold bare ids for a widget, a booking type and a queue; these lists pair
   * such ids with names.
   */
  options: {
    widgets: { id: string; name: string; publicId: string }[];
    bookingTypes: { id: string; name: string }[];
    queues: { id: string; name: string }[];
  };
}

export interface VisitorInside {
  visitId: string;
  name: string;
  walkIn: boolean;
  muted: boolean;
  /**
   * Each of the three place ids can be null without the others.
   */
  roomId: string | null;
  floorId: string | null;
  zoneId: string | null;
  desk: { name: string } | null;
  /** They are in an office event. */
  attending: boolean;
}

export interface OfficeConversation {
  id: string;
  visitorName: string;
  /** The member or AI Employee spoken to, or the event. */
  targetName: string;
  mode: 'voice' | 'text' | 'event';
  status: 'requested' | 'active' | 'ended' | 'declined' | 'missed';
}

export interface OfficeActivity {
  insideNow: number;
  today: { walk_ins: number; desk: number; ai: number; events: number };
  visitors: VisitorInside[];
  recent: OfficeConversation[];
}

export interface OfficeBan {
  id: string;
  displayName: string;
  reason: string;
  /** Null lasts until it is lifted. */
  expiresAt: string | null;
}
