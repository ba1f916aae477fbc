import type { VisitorAreaRecord } from '#contracts/visitors/visitor-records.ts';
import { companyCollection } from '#service/store/collection.ts';

export const visitorAreasOf = companyCollection<VisitorAreaRecord>('visitor-areas');
