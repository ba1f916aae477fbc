/*
 * Describes the files and folders of a company as they are read, and checks what is sent to create
 * them. Each schema shares its name with a type, so one import serves both for parsing and for
 * typing.
 */
import { z } from 'zod';
import { visibleName } from './names.ts';
import type { CompanyRecord } from './records.ts';
import { MAX_FILE_NAME_LENGTH, mimeTypeOf } from './uploads.ts';

/**
 * This comes to 10,485,760 bytes, which take 13,981,016 characters when written as base64.
 */
export const MAX_FILE_BYTES = 10 * 1024 * 1024;

const Name = visibleName({ max: MAX_FILE_NAME_LENGTH });

export const Classification = z.enum(['internal', 'confidential', 'restricted']);
export type Classification = z.infer<typeof Classification>;

/** A record that a file is attached to; `type` is its collection. */
export const FileLink = z.object({ type: z.string(), id: z.string() });
export type FileLink = z.infer<typeof FileLink>;

export interface CompanyFile extends CompanyRecord {
  mime_type: string;
  size_bytes: number;
  folder_id: string | null;
  classification: Classification;
  uploader_name: string | null;
  links: FileLink[];
}

export type Folder = CompanyRecord;

export const NewFile = z.object({
  name: Name,
  mimeType: z.string().max(200).transform(mimeTypeOf),
  base64: z.string(),
  folderId: z.string().optional(),
  classification: Classification.optional(),
  link: FileLink.optional(),
});
/**
 * The input side of the schema: what a caller writes before the name and MIME type have been
 * through their checks and transforms.
 */
export type NewFile = z.input<typeof NewFile>;

export const NewFolder = z.object({ name: Name });
export type NewFolder = z.input<typeof NewFolder>;
