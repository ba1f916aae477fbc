import type { CompanyContext } from '#service/frame/context.ts';
import { profilesOf } from './staff.ts';

export function nextEmployeeNumber(company: CompanyContext): string {
  // Not their count: somebody who came with a placement has a profile, but no number yet.
  const taken = profilesOf(company)
    .all()
    .map(({ employeeNumber }) => Number(employeeNumber?.slice(2) ?? 0));
  return `E-${String(Math.max(0, ...taken) + 1).padStart(4, '0')}`;
}
