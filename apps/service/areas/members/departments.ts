import { z } from 'zod';
import { type CompanyRecord, defineRecordKind } from '#service/records/record-kind.ts';

const NewDepartment = z.object({ name: z.string().trim().min(1).max(120) });

export const departments = defineRecordKind<CompanyRecord>({
  collection: 'departments',
  noun: 'department',
  toRead: 'people.read',
  toArchive: 'people.admin',
  creation: {
    permission: 'people.admin',
    fieldsFrom: (body) => ({ ...NewDepartment.parse(body), status: 'active' }),
  },
});
