/*
 * Declares departments as a kind of company record: reading takes one permission, creating and
 * archiving another.
 */
import { z } from 'zod';
import { visibleName } from '#contracts/names.ts';
import type { CompanyRecord } from '#contracts/records.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';

const NewDepartment = z.object({ name: visibleName({ max: 120 }) });

export const departments = defineRecordKind<CompanyRecord>({
  collection: 'departments',
  noun: 'department',
  toRead: 'people.read',
  toArchive: 'people.admin',
  creation: {
    permission: 'people.admin',
    // `status` follows the parsed fields, so a new department starts out active whatever the
    // request says.
    fieldsFrom: (body) => ({ ...NewDepartment.parse(body), status: 'active' }),
  },
});
