/*
 * Gives members and guests one attendee interface over two kinds of request. meetingApi binds its
 * calls to an organization and adds listing, creating and inviting; guestMeetingApi uses fixed
 * paths that carry no meeting id. Meeting details and the member's list pass through
 * withReaderTitle before a caller sees them.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type {
  JoinAnswer,
  MeetingAction,
  MeetingCalls,
} from '#contracts/communications/meeting-calls.ts';
import type { MeetingDetail, MeetingFile } from '#contracts/communications/meetings.ts';
import type { UploadBody } from '#contracts/uploads.ts';
import { saveAnswer } from '#core/browser/files.ts';
import {
  communicationsRequest,
  downloadGuestFile,
  meetingGuestRequest,
} from '#core/service/communications-requests.ts';
import { productApi } from '#core/service/product-api.ts';
import { withReaderTitle } from './reader-title.ts';

const MEETING = 'communications/meetings/:id';

/** What members and guests alike do in one meeting. */
export interface AttendeeApi {
  detail(id: string): Promise<MeetingDetail>;
  /**
   * Only the guest's version sends guestName; the member's drops it.
   */
  join(id: string, guestName?: string): Promise<JoinAnswer>;
  act(id: string, action: MeetingAction): Promise<unknown>;
  files(id: string): Promise<MeetingFile[]>;
  upload(id: string, file: UploadBody): Promise<MeetingFile>;
  download(id: string, file: MeetingFile): Promise<void>;
}

export function meetingApi(org: string) {
  const call = productApi.calls<MeetingCalls>(org);
  const attendee: AttendeeApi = {
    detail: async (id) => withReaderTitle(await call(`GET ${MEETING}`)(id)),
    // Wrapped, unlike its neighbours, so that a guestName given as second argument does not slip
    // into the call as its body.
    join: (id) => call(`POST ${MEETING}/join`, { repeatable: true })(id),
    act: call(`POST ${MEETING}/action`, { repeatable: true }),
    files: call(`GET ${MEETING}/files`),
    upload: call(`POST ${MEETING}/files`),
    async download(id, file) {
      // The answer is a file to save, so the path is built here and fetched as a plain response
      // instead of through a typed call.
      const path = encoded`organizations/${org}/communications/meetings/${id}/files/${file.id}/download`;
      await saveAnswer(await productApi.http.response(path), file.name);
    },
  };
  return {
    ...attendee,
    // The outer pair of parentheses runs the call, which needs no id; each meeting in the answer
    // is then mapped.
    list: async () => (await call('GET communications/meetings')()).map(withReaderTitle),
    create: call('POST communications/meetings'),
    inviteGuest: call(`POST ${MEETING}/guests`),
  };
}

/** A guest's token names the meeting, so ids go unused. */
export const guestMeetingApi: AttendeeApi = {
  detail: async () => withReaderTitle(await communicationsRequest<MeetingDetail>(null, 'meeting')),
  join: (_id, name) => communicationsRequest(null, 'meeting/join', { name }),
  /** All that a guest does is leave, also by closing the page. */
  act: (_id, action) => meetingGuestRequest('meeting/action', action, { keepalive: true }),
  files: () => communicationsRequest(null, 'meeting/files'),
  upload: (_id, file) => communicationsRequest(null, 'meeting/files', file),
  download: (_id, file) => downloadGuestFile(file.id, file.name),
};
