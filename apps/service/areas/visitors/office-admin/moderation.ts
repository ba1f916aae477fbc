/*
 * Lets staff act on visitors: mute them, show them out with or without a ban, and pause the voice
 * of visitors as a whole. Muting and removing both begin with visitInside, so they work on an
 * active visit and are refused for one that is over.
 */
import type { Removal } from '#contracts/visitors/office-admin-calls.ts';
import { endVisit, type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { ban } from '#service/areas/visitors/bans.ts';
import {
  announceOfficeChange,
  officeSettingsOf,
  saveOfficeSettings,
} from '#service/areas/visitors/office-settings.ts';
import { mutedVisitsOf } from '#service/areas/visitors/office-visitors.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { logAudit } from '#service/records/audit.ts';

export function muteVisit(caller: MemberContext, visitId: string, muted: boolean): void {
  const { id } = visitInside(caller, visitId);
  if (muted) mutedVisitsOf(caller).save({ id });
  else mutedVisitsOf(caller).remove(id);
  announceOfficeChange(caller);
}

export function removeVisit(caller: MemberContext, visitId: string, removal: Removal): void {
  const visit = visitInside(caller, visitId);
  // The ban comes first because it can refuse, as it does for somebody who is no walk-in. The
  // visit is then not ended and nothing is logged.
  if (removal.ban) ban(caller, visit, removal);
  endVisit(caller, visit, 'revoked');
  const action = removal.ban ? 'visitor.banned' : 'visitor.removed';
  logAudit(caller, action, `guest_visit:${visit.id}`, visit.displayName, removal.reason);
}

/** It leaves the settings' version alone: a form that is being filled meets no conflict. */
export function pauseVisitorVoice(caller: MemberContext, paused: boolean, reason: string): void {
  const settings = officeSettingsOf(caller);
  // Asking for the state that already holds does nothing, so a second pause keeps the time of the
  // first and adds no log entry.
  if (paused === (settings.visitorVoicePausedAt !== null)) return;
  const visitorVoicePausedAt = paused ? timestamp(caller.clock) : null;
  saveOfficeSettings(caller, { ...settings, visitorVoicePausedAt });
  const action = paused ? 'visitor_voice.paused' : 'visitor_voice.resumed';
  logAudit(caller, action, `company:${caller.organizationId}`, reason);
}

function visitInside(caller: MemberContext, id: string): StoredVisit {
  const visit = visitsOf(caller).get(id);
  if (visit.status !== 'active') throw conflict('INVALID_TRANSITION', 'This visitor has left.');
  return visit;
}
