/*
 * Maps the method and path of each administrative request about the office to the body it takes
 * and the answer it gives. Bodies are zod schemas, three of them the settings forms themselves and
 * the rest built here, while answers are types alone, given as type arguments.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { flag, orNull, text, whole } from '#contracts/fields.ts';
import type { OfficeActivity, OfficeAdminData, OfficeBan } from './office-admin.ts';
import { AiDeskSettings, OfficeVisitorSettings, StaffDeskSettings } from './public-office.ts';

export type Removal = z.output<typeof Removal>;
/**
 * The longest ban with an end is 8760 hours, which is 365 days of 24 hours; anything longer has to
 * be null.
 */
const Removal = z.object({
  ban: flag(false),
  /** Null bans until it is lifted. */
  hours: orNull(whole(1, 8760)),
  reason: text(300).default(''),
});

/**
 * Picking keeps the desk form's four states and its default, so an empty body parses as
 * "available".
 */
const OwnAvailability = StaffDeskSettings.pick({ availability: true });

const VoicePause = z.object({ paused: z.boolean(), reason: text(300).min(3) });

export const OFFICE_ADMIN_CALLS = {
  'GET visitors/office': gives<OfficeAdminData>(),
  'PUT visitors/office/settings': takes(OfficeVisitorSettings).gives<Unread>(),
  'PUT visitors/office/staff': takes(StaffDeskSettings).gives<Unread>(),
  'PUT visitors/office/ai': takes(AiDeskSettings).gives<Unread>(),
  /** A member's own, at the desk that visitors see. */
  'GET office/me': gives<z.output<typeof OwnAvailability>>(),
  'PUT office/me': takes(OwnAvailability).gives<Unread>(),
  'GET visitors/office/activity': gives<OfficeActivity>(),
  'POST visitors/office/voice-pause': takes(VoicePause).gives<Unread>(),
  'POST visitors/office/visits/:id/mute': takes(z.object({ muted: z.boolean() })).gives<Unread>(),
  'POST visitors/office/visits/:id/remove': takes(Removal).gives<Unread>(),
  'GET visitors/office/bans': gives<{ bans: OfficeBan[] }>(),
  'POST visitors/office/bans/:id/lift': gives<Unread>(),
};

export type OfficeAdminCalls = typeof OFFICE_ADMIN_CALLS;
