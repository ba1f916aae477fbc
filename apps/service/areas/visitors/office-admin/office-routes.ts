/*
 * Binds the calls of the public office's administration to the functions that carry them out. Each
 * route names who may call it: readers, managers, those who admit visitors, or every member for
 * the member's own availability. The handlers pass on the caller's context and shape the answer,
 * while most of the checks on the input lie in the functions they call.
 */
import { OFFICE_ADMIN_CALLS } from '#contracts/visitors/office-admin-calls.ts';
import { HOST_PERMISSIONS } from '#rules/visitors/who-admits-visitors.ts';
import { bansInForce, bansOf } from '#service/areas/visitors/bans.ts';
import { saveStaffDesk, staffDeskOf } from '#service/areas/visitors/desk-settings.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { forEveryMember, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit, logSettings } from '#service/records/audit.ts';
import { officeActivity } from './activity.ts';
import { muteVisit, pauseVisitorVoice, removeVisit } from './moderation.ts';
import {
  changeAiDesk,
  changeOffice,
  changeStaffDesk,
  officeAdminData,
  settingsRecord,
} from './set-up.ts';

export function serveOffice(company: AreaHost['company']): void {
  const serve = serving(company, OFFICE_ADMIN_CALLS);
  const reads = requires('visitors.read', 'visitors.manage');
  const manages = requires('visitors.manage');
  const hosts = requires(...HOST_PERMISSIONS);

  serve('GET visitors/office', reads, (c) => officeAdminData(c.var));

  serve('PUT visitors/office/settings', manages, (c, { input }) => {
    const page = `company:${c.var.organizationId}` as const;
    // Read before the change, because the log entry needs the old settings beside the new ones.
    const before: typeof input = settingsRecord(c.var);
    changeOffice(c.var, input);
    logSettings(c.var, 'public_office.updated', page, before, input);
    // Read again, so that the form gets the new version and can save a second time without a
    // conflict.
    return settingsRecord(c.var);
  });

  serve('PUT visitors/office/staff', manages, (c, { input }) => changeStaffDesk(c.var, input));

  serve('GET office/me', forEveryMember, (c) => {
    // The account is the caller's own and is not taken from the request, so members reach no desk
    // but theirs.
    const { availability } = staffDeskOf(c.var, c.var.account.id);
    return { availability };
  });
  serve('PUT office/me', forEveryMember, (c, { input: { availability } }) => {
    const desk = staffDeskOf(c.var, c.var.account.id);
    // The version just read is given as the expected one. A member's own switch carries no
    // version, so it is not refused for a change made earlier in a form.
    saveStaffDesk(c.var, revise(desk, desk.version, { availability }));
    return { availability };
  });

  serve('PUT visitors/office/ai', manages, (c, { input }) => changeAiDesk(c.var, input));

  serve('GET visitors/office/activity', reads, (c) => officeActivity(c.var));

  serve('POST visitors/office/voice-pause', manages, (c, { input: { paused, reason } }) => {
    pauseVisitorVoice(c.var, paused, reason);
    // The answer repeats the wish, which is also true when the voice was in that state already.
    return { paused };
  });

  serve('POST visitors/office/visits/:id/mute', hosts, (c, { id, input: { muted } }) => {
    muteVisit(c.var, id, muted);
    return { muted };
  });

  serve('POST visitors/office/visits/:id/remove', hosts, (c, { id, input }) => {
    removeVisit(c.var, id, input);
    return { banned: input.ban };
  });

  // The visitor's key is taken out of each ban before it leaves the service.
  serve('GET visitors/office/bans', manages, (c) => ({
    bans: bansInForce(c.var)
      .reverse()
      .map(({ visitorKey: _, ...shown }) => shown),
  }));

  serve('POST visitors/office/bans/:id/lift', manages, (c, { id }) => {
    // The name has to be read before the ban is removed, since the log entry needs it afterwards.
    const { displayName } = bansOf(c.var).get(id);
    bansOf(c.var).remove(id);
    // A ban carries the id of the visit it came from, so the same id names the visit in the log.
    logAudit(c.var, 'visitor.ban_lifted', `guest_visit:${id}`, displayName);
    return { lifted: true };
  });
}
