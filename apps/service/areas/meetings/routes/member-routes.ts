/*
 * Serves meetings to the company's members: listing, creating, reading, joining, acting on them,
 * inviting guests and exchanging files. Routes for one meeting fetch it through `open`, which
 * keeps outsiders away from direct calls; the finer rules are left to the functions the meeting is
 * handed to. Changes are answered with the meeting as the caller sees it, which is why the account
 * id travels along to the view functions.
 */
import { MEETING_CALLS } from '#contracts/communications/meeting-calls.ts';
import { MAX_MEETING_FILE_BYTES } from '#contracts/uploads.ts';
import { isStillPlanned } from '#service/areas/meetings/ending-meetings.ts';
import { act } from '#service/areas/meetings/host-actions.ts';
import { accessDenied, join } from '#service/areas/meetings/joining.ts';
import { fileFor, filesFor, shareFile } from '#service/areas/meetings/meeting-files.ts';
import { issueGuestToken } from '#service/areas/meetings/meeting-guest-links.ts';
import {
  allowedTo,
  detailFor,
  meetingFor,
  meetingsFor,
} from '#service/areas/meetings/meeting-views.ts';
import {
  isWelcome,
  JOIN_PERMISSION,
  meetingsOf,
  seatOf,
} from '#service/areas/meetings/meetings.ts';
import { createMeeting } from '#service/areas/meetings/new-meetings.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { demand, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { relyingOn } from '#service/records/relying-records.ts';

const MEETING = 'communications/meetings/:id';

export function serveMembers({ company }: AreaHost): void {
  const serve = serving(company, MEETING_CALLS);
  const toRead = requires('communications.read', JOIN_PERMISSION);
  const toJoin = requires(JOIN_PERMISSION);

  serve('GET communications/meetings', toRead, (c, { input }) => meetingsFor(c.var, input));

  serve('POST communications/meetings', requires('communications.create'), (c, { input }) => {
    // The right to create is only the first step. A direct call also takes the right to call, and
    // another kind of meeting the right to invite, but only when somebody is invited: with an
    // empty list of invitees, `communications.create` is enough.
    if (input.type === 'direct_call') demand(c.var, 'communications.call.create');
    else if (input.invitees.length > 0) demand(c.var, 'communications.meeting.invite');
    return meetingFor(c.var, createMeeting(c.var, input), c.var.account.id);
  });

  serve(`GET ${MEETING}`, toRead, (c, { id }) => {
    const meeting = open(c.var, id);
    const allowed = allowedTo(c.var, meeting);
    const detail = detailFor(c.var, meeting, c.var.account.id, allowed);
    // What relies on the meeting is looked up only for somebody who may moderate it, and only
    // while it is still planned. Otherwise the answer has no `reliedOnBy` at all, which is not the
    // same as an empty one.
    return allowed.moderate && isStillPlanned(c.var, meeting)
      ? { ...detail, reliedOnBy: relyingOn(c.var, { kind: 'meeting', id }) }
      : detail;
  });

  serve(`POST ${MEETING}/join`, toJoin, (c, { id }) => {
    const { account, session } = c.var;
    // The seat is tied to the member's account, while the credential is the session, so the same
    // person in two sessions comes with one id and two credentials.
    const who = { id: account.id, name: account.name, credentialId: session.id };
    return join(c.var, open(c.var, id), who);
  });

  serve(`POST ${MEETING}/action`, toJoin, (c, { id, input }) =>
    meetingFor(c.var, act(c.var, open(c.var, id), input), c.var.account.id),
  );

  serve(`POST ${MEETING}/guests`, requires('communications.guest.invite'), (c, { id }) => {
    const meeting = open(c.var, id);
    // `open` lets a member without a seat through to an ordinary meeting, so this route asks for
    // more: only somebody with a welcome seat gets a token for guests. A direct call gets none,
    // even for its own two people.
    const isInside = isWelcome(seatOf(meeting, c.var.account.id));
    if (!isInside || meeting.type === 'direct_call') throw accessDenied();
    return { token: issueGuestToken(c.var, meeting) };
  });

  serve(`GET ${MEETING}/files`, toRead, (c, { id }) =>
    filesFor(c.var, open(c.var, id), c.var.account.id),
  );

  serve(`POST ${MEETING}/files`, [toJoin, takesBase64(MAX_MEETING_FILE_BYTES)], (c, given) =>
    shareFile(c.var, open(c.var, given.id), c.var.account.id, given.input),
  );

  // Registered on the router itself and not through `serve`, because the answer is a download. The
  // path therefore needs its leading slash, and the parameters are read from the request by hand.
  company.get(`/${MEETING}/files/:fileId/download`, toRead, (c) => {
    const { id, fileId } = c.req.param();
    return download(c, fileFor(c.var, open(c.var, id), c.var.account.id, fileId));
  });
}

/** Any member may come to a meeting's door; a call is for its two people alone. */
function open(caller: MemberContext, id: string) {
  const meeting = meetingsOf(caller).get(id);
  // A seat is enough here, whatever its admission; whether its holder is welcome is not asked at
  // this point.
  if (meeting.type === 'direct_call' && !seatOf(meeting, caller.account.id)) throw accessDenied();
  return meeting;
}
