import { NewFolder } from '#contracts/files/file-calls.ts';
import type { Classification, CompanyFile, FileLink, Folder } from '#contracts/files/files.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { namedFor } from '#service/records/readable-records.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { companyCollection } from '#service/store/collection.ts';

interface StoredFile extends CompanyFile {
  classification: Classification;
  links: FileLink[];
}

export const files = defineRecordKind<StoredFile>({
  collection: 'files',
  noun: 'file',
  toRead: 'files.read',
  isVisibleTo: (caller, file) =>
    isClearedFor(caller, file.classification) &&
    (file.reader_ids?.includes(caller.account.id) ?? true) &&
    (!file.meeting_id || namedFor(caller, 'meeting', file.meeting_id) !== null),
  links: (file) => file.links.map(({ type, id }) => ({ collection: type, id })),
});

export const folders = defineRecordKind<Folder>({
  collection: 'folders',
  noun: 'folder',
  toRead: 'files.read',
  isSearched: false,
  creation: {
    permission: 'files.create',
    fieldsFrom: (body) => ({ ...NewFolder.parse(body), status: 'active' }),
  },
});

/** Apart from the file's record, which pages read whole. */
const contentsOf = companyCollection<{ id: string; content: StoredBytes }>('file-contents');

interface FileFields {
  id?: string;
  name: string;
  mimeType: string;
  /** Becomes the file's own: hand over a `bytes.copy` of what another record holds. */
  content: StoredBytes;
  folderId?: string;
  classification?: Classification;
  link?: FileLink;
  readerIds?: string[];
  /** A recording is as private as its meeting, also when somebody is taken out of that later. */
  meetingId?: string;
}

/** Also for other areas that put something among the company's files. Checks no rights. */
export function addFile(actor: ActorContext, fields: FileFields): CompanyFile {
  const { id, name, mimeType, content, folderId, classification = 'internal', link } = fields;
  const file = files.create(actor, {
    ...(id && { id }),
    name,
    status: 'active',
    mime_type: mimeType,
    size_bytes: content.size,
    folder_id: folderId ?? null,
    classification,
    uploader_name: actor.account?.name ?? null,
    links: link ? [link] : [],
    ...(fields.readerIds && { reader_ids: fields.readerIds }),
    ...(fields.meetingId && { meeting_id: fields.meetingId }),
  });
  contentsOf(actor).save({ id: file.id, content });
  return file;
}

export function contentOf(company: CompanyContext, file: CompanyFile): StoredBytes {
  return contentsOf(company).get(file.id).content;
}

export function isClearedFor(caller: MemberContext, classification: Classification): boolean {
  return classification === 'internal' || may(caller, `company.${classification}.read`);
}

/** For good, with its content: for what another area put here and may keep no longer. */
export function removeFile(company: CompanyContext, id: string): void {
  company.bytes.remove(contentsOf(company).get(id).content);
  contentsOf(company).remove(id);
  files.remove(company, id);
}
