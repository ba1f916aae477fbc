import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { visibleName } from '#contracts/names.ts';
import { EmailSection } from './email-document.ts';

/** A section that a member put aside under a name. Designs hold copies of it. */
export interface SavedSection {
  id: string;
  name: string;
  blockCount: number;
  /** The beginning of its text. */
  excerpt: string;
  section: EmailSection;
  version: number;
}

const Named = z.object({ name: visibleName({ max: 120 }) });

export const SAVED_SECTION_CALLS = {
  'GET mail/sections': takes(z.object({ q: z.string().trim().max(120).default('') })).gives<
    MailList<SavedSection>
  >(),
  'POST mail/sections': takes(Named.extend({ section: EmailSection })).gives<SavedSection>(),
  'PUT mail/sections/:id': takes(Named.extend({ version: z.int() })).gives<SavedSection>(),
  'DELETE mail/sections/:id': gives<Unread>(),
};
export type SavedSectionCalls = typeof SAVED_SECTION_CALLS;
