import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';

/** A record that is about to be archived, deleted or cancelled, and that others may rely on. */
export interface RecordToGo {
  kind:
    | 'business-hours'
    | 'mail-attribute'
    | 'mail-form'
    | 'mail-list'
    | 'mail-segment'
    | 'mail-sender'
    | 'mail-template'
    | 'meeting';
  id: string;
}

export function relyingOn(company: CompanyContext, record: RecordToGo): RelyingRecord[] {
  return company.areas.flatMap((area) => area.reliesOn?.(company, record) ?? []);
}

/** Nothing goes while something relies on it. The refusal names all that does, of every area. */
export function demandUnused(
  company: CompanyContext,
  record: RecordToGo,
  code = 'RECORD_IN_USE',
): void {
  const reliedOnBy = relyingOn(company, record);
  if (reliedOnBy.length === 0) return;
  const names = reliedOnBy.map(({ name }) => name).join(' · ');
  throw new Refusal(409, code, names, { reliedOnBy });
}
