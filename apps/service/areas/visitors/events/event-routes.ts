/*
 * Serves the calls by which members list, plan, run and cancel events, manage their links and
 * fetch the attendees. Reading takes either of two permissions, changing takes visitors.manage.
 * The handlers check the event and its step, leave the work to the step and link functions, and
 * answer with a view that adds fresh statistics. Starting, ending, cancelling and renewing the
 * link are also written to the audit log.
 */
import { randomUUID } from 'node:crypto';
import { EVENT_CALLS } from '#contracts/visitors/event-calls.ts';
import type { OfficeEventRecord, OfficeEventView } from '#contracts/visitors/visitor-records.ts';
import { isEventClosed } from '#rules/visitors/event-door-rules.ts';
import { demandGuestsAllowed } from '#service/areas/guests/guest-links.ts';
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { attendeesCsv, attendeesOf, statsOf } from './attendees.ts';
import { inviteToEvent, issuePublicLink, publicLinksOf, tellAttendees } from './event-links.ts';
import { closeEvent, demandSoundEvent, openEvent, saveEvent, wrongStep } from './event-steps.ts';

export function serveEvents(company: AreaHost['company']): void {
  const serve = serving(company, EVENT_CALLS);
  const reads = requires('visitors.read', 'visitors.manage');
  const manages = requires('visitors.manage');

  serve('GET visitors/events', reads, (c) => {
    // Sorted once, the latest start first, then split. With Monday and Tuesday over and Wednesday
    // and Thursday to come, the answer runs Wednesday, Thursday, Tuesday, Monday.
    const newest = officeEventsOf(c.var).where({}, { orderBy: 'startsAt', descending: true });
    // What is on and what comes next stand first, then the past.
    const open = newest.filter((event) => !isEventClosed(event)).reverse();
    const events = [...open, ...newest.filter(isEventClosed)];
    return { events: events.map((event) => viewOf(c.var, event)) };
  });

  serve('GET visitors/events/:id', reads, (c, { id }) =>
    viewOf(c.var, officeEventsOf(c.var).get(id)),
  );

  serve('POST visitors/events', manages, (c, { input }) => {
    // The input is checked before the event is saved and before a link is made for it.
    demandSoundEvent(c.var, input);
    const event = saveEvent(c.var, { ...input, id: randomUUID(), status: 'scheduled', version: 1 });
    return withFirstLink(c.var, event);
  });

  serve('PUT visitors/events/:id', manages, (c, { id, input: { version, ...changes } }) => {
    const event = openEvent(c.var, id);
    // A caller who sends no version is taken to have seen the current one.
    const revised = revise(event, version ?? event.version, changes);
    demandSoundEvent(c.var, revised, event);
    const saved = saveEvent(c.var, revised);
    // The stored event from before the change is compared with the saved one, so both must be at
    // hand.
    const isNewStart = saved.startsAt !== event.startsAt;
    // That a running event goes on for longer is no new time.
    const isNewEnd =
      event.status === 'live' ? saved.endsAt < event.endsAt : saved.endsAt !== event.endsAt;
    // For a live event, moving the end from 17:00 to 18:00 sends nothing, while moving it to 16:00
    // does. For a scheduled one either change is told.
    if (isNewStart || isNewEnd) tellAttendees(c.var, saved, 'moved');
    // An event that has just been made public gets its first link here.
    return withFirstLink(c.var, saved);
  });

  // The steps leave the version alone: an open editor holds no status, and so overwrites none.
  // One that a colleague or the clock has taken meanwhile is no failure.
  serve('POST visitors/events/:id/start', manages, (c, { id }) => {
    const event = openEvent(c.var, id);
    // Answered without saving, so that a second click leaves no second audit entry.
    if (event.status === 'live') return viewOf(c.var, event);
    return logged(c.var, 'started', saveEvent(c.var, { ...event, status: 'live' }));
  });

  serve('POST visitors/events/:id/end', manages, (c, { id }) => {
    const event = officeEventsOf(c.var).get(id);
    if (event.status === 'ended') return viewOf(c.var, event);
    // An event that has not started is cancelled, not ended.
    if (event.status !== 'live') throw wrongStep(event);
    return logged(c.var, 'ended', closeEvent(c.var, event, 'ended'));
  });

  serve('POST visitors/events/:id/cancel', manages, (c, { id }) => {
    const event = officeEventsOf(c.var).get(id);
    // A repeated cancel is answered before openEvent is asked for an event that is still open.
    if (event.status === 'cancelled') return viewOf(c.var, event);
    return logged(c.var, 'cancelled', closeEvent(c.var, openEvent(c.var, id), 'cancelled'));
  });

  serve('POST visitors/events/:id/link', manages, (c, { id }) => {
    const event = openEvent(c.var, id);
    // The link is added to the view after the spread. issuePublicLink revokes the old one, so the
    // address handed out before stops being a working link.
    return { ...logged(c.var, 'link_rotated', event), link: issuePublicLink(c.var, event) };
  });

  serve('POST visitors/events/:id/invitations', manages, (c, { id, input }) => {
    // Asked before any link is made, so a refusal leaves the earlier invitations as they were.
    demandGuestsAllowed(c.var);
    return inviteToEvent(c.var, openEvent(c.var, id), input.invitees);
  });

  // Registered on the router itself rather than through serve, as the answer is either JSON or a
  // CSV file to download.
  company.get('/visitors/events/:id/attendees', reads, (c) => {
    const attendees = attendeesOf(c.var, officeEventsOf(c.var).get(c.req.param('id')));
    if (c.req.query('format') !== 'csv') return c.json({ attendees });
    // Headings, codes and times follow the company's language and time zone, not those of the
    // member who asks.
    const content = attendeesCsv(attendees, c.var.company);
    return download(c, { name: 'attendees.csv', type: 'text/csv', content });
  });
}

function viewOf(caller: MemberContext, event: OfficeEventRecord): OfficeEventView {
  return { ...event, stats: statsOf(caller, event) };
}

function withFirstLink(caller: MemberContext, event: OfficeEventRecord): OfficeEventView {
  // Invitation-only events get no public link, and a public one keeps the link it has. In both
  // cases the answer carries none.
  const needsLink = event.visibility === 'public' && publicLinksOf(caller, event.id).length === 0;
  return { ...viewOf(caller, event), link: needsLink ? issuePublicLink(caller, event) : undefined };
}

/**
 * The callers pass the result of the step, which has therefore been taken before the entry is
 * written; one that throws leaves no trace in the log. The step started is logged as
 * office_event.started.
 */
function logged(caller: MemberContext, step: string, event: OfficeEventRecord): OfficeEventView {
  logAudit(caller, `office_event.${step}`, `office_event:${event.id}`, event.name);
  return viewOf(caller, event);
}
