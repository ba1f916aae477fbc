/*
 * Serves a meeting to a guest who has no member account: looking at it, joining, leaving, and
 * exchanging files. No path carries a meeting id; `guestOf` gets company, meeting and seat from
 * the request, and what follows acts on that seat alone. Uploading has conditions of its own,
 * gathered in `mayUpload`, which both the meeting's detail and the upload guard ask. A file shared
 * from a visit's seat is also counted on the visit.
 */
import { createMiddleware } from 'hono/factory';
import { MEETING_GUEST_CALLS } from '#contracts/communications/meeting-calls.ts';
import { MAX_MEETING_FILE_BYTES } from '#contracts/uploads.ts';
import { visitInSeat, visitsOf } from '#service/areas/guests/visits.ts';
import { join } from '#service/areas/meetings/joining.ts';
import { leave } from '#service/areas/meetings/leaving.ts';
import { fileFor, filesFor, shareFile } from '#service/areas/meetings/meeting-files.ts';
import { guestOf } from '#service/areas/meetings/meeting-guest-links.ts';
import { meetingPolicyOf } from '#service/areas/meetings/meeting-policy.ts';
import { detailFor, meetingFor } from '#service/areas/meetings/meeting-views.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

const MEETING = 'communications/guest/meeting';

/**
 * The meeting policy must allow guest uploads, and the seat must not forbid them: only an explicit
 * `false` does, a missing setting does not. The visitor settings have a say only if the seat
 * belongs to a visit of a kind other than `meeting`; a guest without a visit is not held to them.
 */
function mayUpload({ company, seat }: ReturnType<typeof guestOf>): boolean {
  const visit = visitInSeat(company, seat);
  const isOfficeVisitor = visit !== undefined && visit.kind !== 'meeting';
  return (
    meetingPolicyOf(company).guestUpload &&
    seat.allowed?.temporaryFiles !== false &&
    (!isOfficeVisitor || visitorSettingsOf(company).allowFileUploads)
  );
}

/** Before a byte of the file is taken in. */
const guestMayUpload = createMiddleware<PublicEnv>(async (c, next) => {
  if (!mayUpload(guestOf(c))) throw forbidden();
  await next();
});

export function serveGuests({ api }: AreaHost): void {
  const serve = serving(api, MEETING_GUEST_CALLS);

  serve(`GET ${MEETING}`, forAnybody, (c) => {
    const { company, meeting, seat } = guestOf(c);
    // Tells the page whether to offer uploading, which takes presence as well as the right to
    // upload. The other three rights are refused to guests outright.
    const upload = seat.present && mayUpload({ company, meeting, seat });
    const allowed = { moderate: false, admit: false, inviteGuests: false, upload };
    return detailFor(company, meeting, seat.id, allowed);
  });

  serve(`POST ${MEETING}/join`, forAnybody, (c, { input }) => {
    const { company, meeting, seat } = guestOf(c);
    // The host admitted this name, not another.
    const name = seat.admission === 'admitted' ? seat.name : (input.name ?? seat.name);
    if (!name) throw invalid('Tell us your name.');
    // A guest has no session as members do, so the seat's id serves as the credential too.
    return join(company, meeting, { id: seat.id, name, credentialId: seat.id });
  });

  serve(`POST ${MEETING}/action`, forAnybody, (c) => {
    const { company, meeting, seat } = guestOf(c);
    return meetingFor(company, leave(company, meeting, seat.id), seat.id);
  });

  serve(`GET ${MEETING}/files`, forAnybody, (c) => {
    const { company, meeting, seat } = guestOf(c);
    return filesFor(company, meeting, seat.id);
  });

  serve(
    `POST ${MEETING}/files`,
    [forAnybody, guestMayUpload, takesBase64(MAX_MEETING_FILE_BYTES)],
    (c, { input }) => {
      const { company, meeting, seat } = guestOf(c);
      const file = shareFile(company, meeting, seat.id, input);
      const visit = visitInSeat(company, seat);
      if (visit) {
        // Counted after `shareFile`, so a file it refuses by throwing adds nothing. A visit
        // without a count starts from 0 and is saved with 1.
        const filesExchanged = (visit.filesExchanged ?? 0) + 1;
        visitsOf(company).save({ ...visit, filesExchanged });
      }
      return file;
    },
  );

  api.get('/communications/guest/files/:fileId/download', forAnybody, (c) => {
    const { company, meeting, seat } = guestOf(c);
    return download(c, fileFor(company, meeting, seat.id, c.req.param('fileId')));
  });
}
