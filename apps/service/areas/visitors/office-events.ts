/*
 * Defines the per-company collection in which the area's office events are stored.
 */
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import { companyCollection } from '#service/store/collection.ts';

export const officeEventsOf = companyCollection<OfficeEventRecord>('office-events');
