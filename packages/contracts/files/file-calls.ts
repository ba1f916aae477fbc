/*
 * Ties the calls that create files and folders to the schema of their body and the type of their
 * answer. The schemas exist at run time, while the answers are named only as type arguments, which
 * are gone once the code runs.
 */
import { z } from 'zod';
import { takes } from '#contracts/calls.ts';
import { visibleName } from '#contracts/names.ts';
import { MAX_FILE_NAME_LENGTH, mimeTypeOf } from '#contracts/uploads.ts';
import { CLASSIFICATIONS, type CompanyFile, type Folder } from './files.ts';

const Name = visibleName({ max: MAX_FILE_NAME_LENGTH });

const NewFile = z.object({
  name: Name,
  mimeType: z.string().max(200).transform(mimeTypeOf),
  base64: z.string(),
  folderId: z.string().optional(),
  classification: z.enum(CLASSIFICATIONS).optional(),
  link: z.object({ type: z.string(), id: z.string() }).optional(),
});
/**
 * Callers get only this type, since the schema of the same name is not exported.
 */
export type NewFile = z.input<typeof NewFile>;

export const NewFolder = z.object({ name: Name });
export type NewFolder = z.input<typeof NewFolder>;

export const FILE_CALLS = {
  'POST company/files': takes(NewFile).gives<CompanyFile>(),
  // Served with every kind of record that can be created.
  'POST company/resources/folders': takes(NewFolder).gives<Folder>(),
};

export type FileCalls = typeof FILE_CALLS;
