import type { RoleKey } from '#rules/people/role-permissions.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { sampleId } from './ids.ts';

/** Each is named by their role; the newcomer is an employee who is not onboarded yet. */
export type SampleKey = RoleKey | 'newcomer';

export interface SamplePerson {
  key: SampleKey;
  email: string;
  name: string;
  role: RoleKey;
  accountId: string;
  memberId: string;
}

const NAMES: Record<SampleKey, string> = {
  owner: 'Layla Haddad',
  admin: 'Omar Farouk',
  manager: 'Sarah Mitchell',
  employee: 'Yusuf Karim',
  sales: 'نور الخطيب',
  finance: 'Daniel Okafor',
  hr: 'مريم السالم',
  support: 'Priya Nair',
  restricted: 'Tom Becker',
  newcomer: 'Hana Saleh',
};

export function samplePerson(key: SampleKey): SamplePerson {
  return {
    key,
    email: `${key}@sample.example`,
    name: NAMES[key],
    role: key === 'newcomer' ? 'employee' : key,
    accountId: sampleId(`account ${key}`),
    memberId: sampleId(`member ${key}`),
  };
}

export const SAMPLE_PEOPLE: readonly SamplePerson[] = (Object.keys(NAMES) as SampleKey[]).map(
  samplePerson,
);

/** A context in which this person acts some time ago, so that sample records get a past. */
export function sampleActor(
  company: CompanyContext,
  key: SampleKey,
  { daysAgo }: { daysAgo: number },
): ActorContext {
  const { accountId, name } = samplePerson(key);
  const then = company.clock.now() - daysAgo * DAY_MS;
  const clock = { now: () => then, after: company.clock.after.bind(company.clock) };
  return { ...company, clock, account: { id: accountId, name } };
}
