import type { Open } from '#contracts/open-set.ts';
import type { CompanyRecord } from '#contracts/records/records.ts';

export const CLASSIFICATIONS = ['internal', 'confidential', 'restricted'] as const;

export type Classification = (typeof CLASSIFICATIONS)[number];

/** A record that a file is attached to; `type` is its collection. */
export interface FileLink {
  type: string;
  id: string;
}

export interface CompanyFile extends CompanyRecord {
  mime_type: string;
  size_bytes: number;
  folder_id: string | null;
  classification: Open<Classification>;
  /** @ours */
  uploader_name?: string | null;
  /** @ours */
  links?: FileLink[];
  /** @ours Where set, only these people see it, whatever rights others hold. */
  reader_ids?: string[];
  /** @ours Where set, only those see it who may follow this meeting. */
  meeting_id?: string;
}

export type Folder = CompanyRecord;
