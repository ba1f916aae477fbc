/*
 * Holds the English and Arabic texts of the audit page, in that order; satisfies checks their
 * shape while the exact keys stay known.
 */
import type { Words } from '#rules/texts/text-table.ts';

export const AUDIT_WORDS = {
  auditLead: ['Who changed what, and when.', 'من غيّر ماذا، ومتى.'],
  filterAction: ['Kind of event', 'نوع الحدث'],
  adAllEvents: ['All events', 'كل الأحداث'],
  noAudit: ['Nothing has been recorded here yet', 'لم يُسجَّل شيء هنا بعد'],
  adEvent: ['Event', 'الحدث'],
  actor: ['By', 'بواسطة'],
  adItem: ['Item', 'العنصر'],
} as const satisfies Words;
