/*
 * Stores the files shared in a meeting and decides who may read them. shareFile keeps the bytes in
 * the company's byte store and saves a record that ties them to the meeting. Reading goes through
 * readableSince, which refuses outsiders and yields the earliest sharing time open to the reader;
 * filesFor filters by it, and fileFor searches that filtered list.
 */
import { randomUUID } from 'node:crypto';
import { isGuestIdentity } from '#contracts/communications/media.ts';
import type { MeetingFile } from '#contracts/communications/meetings.ts';
import { MAX_MEETING_FILE_BYTES, mimeTypeOf, type UploadBody } from '#contracts/uploads.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import type { Download } from '#service/bytes/download.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound, Refusal } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { demandRunning } from './joining.ts';
import { saveAndTell } from './meeting-news.ts';
import { meetingPolicyOf } from './meeting-policy.ts';
import { mayFollow, type StoredMeeting, seatOf } from './meetings.ts';

const filesOf = companyCollection<{
  id: string;
  meetingId: string;
  file: MeetingFile;
  content: StoredBytes;
}>('meeting-files', { indexes: [['meetingId']] });

export function filesFor(company: CompanyContext, meeting: StoredMeeting, readerId: string) {
  const since = readableSince(company, meeting, readerId);
  // Times are compared as text, and the limit itself is included: with a limit of 10:05, a file
  // shared at 10:04 is left out and one shared at 10:05 is listed.
  return filesOf(company)
    .where({ meetingId: meeting.id })
    .map(({ file }) => file)
    .filter(({ sharedAt }) => sharedAt >= since);
}

export function fileFor(
  company: CompanyContext,
  meeting: StoredMeeting,
  readerId: string,
  fileId: string,
): Download {
  // Searching the filtered list applies the reader's time limit to downloads too. A file beyond it
  // looks the same as one that does not exist.
  const file = filesFor(company, meeting, readerId).find(({ id }) => id === fileId);
  if (!file) throw notFound();
  return { name: file.name, type: file.mimeType, content: filesOf(company).get(fileId).content };
}

export function shareFile(
  company: CompanyContext,
  meeting: StoredMeeting,
  senderId: string,
  { name, mimeType, base64 }: UploadBody,
): MeetingFile {
  demandRunning(meeting);
  const sender = seatOf(meeting, senderId);
  if (!sender?.present) throw notAdmitted();
  // Runs after the checks, so an upload refused by them stores no bytes. The recorded size comes
  // from the stored content, not from the sender.
  const content = company.bytes.keep(decodeBase64(base64, MAX_MEETING_FILE_BYTES));
  const file = {
    id: randomUUID(),
    name,
    mimeType: mimeTypeOf(mimeType),
    size: content.size,
    senderName: sender.name,
    sharedAt: timestamp(company.clock),
  };
  filesOf(company).save({ id: file.id, meetingId: meeting.id, file, content });
  // The meeting itself is unchanged; saving it makes pages load it again and so find the new file.
  saveAndTell(company, meeting);
  return file;
}

/** What colleagues shared before a guest came in was not meant for the guest. */
function readableSince(company: CompanyContext, meeting: StoredMeeting, readerId: string): string {
  if (!mayFollow(meeting, readerId)) throw notAdmitted();
  // Only guests go on from here: they must also pass demandRunning and have a time of admission.
  if (!isGuestIdentity(readerId)) return '';
  demandRunning(meeting);
  const admittedAt = seatOf(meeting, readerId)?.admittedAt;
  if (!admittedAt) throw notAdmitted();
  return meetingPolicyOf(company).guestRestrictedFiles ? '' : admittedAt;
}

function notAdmitted(): Refusal {
  return new Refusal(403, 'NOT_ADMITTED', 'The host has not let you in.');
}
