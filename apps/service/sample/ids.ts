import { createHash } from 'node:crypto';

/** The same UUID for the same name, so that sample records can name each other across areas. */
export function sampleId(name: string): string {
  const hex = createHash('sha256').update(`sample ${name}`).digest('hex');
  return hex.replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12}).*$/, '$1-$2-4$3-8$4-$5');
}

export const SAMPLE_COMPANY_ID = sampleId('company');
export const SAMPLE_OFFICE_ID = sampleId('world hq');
