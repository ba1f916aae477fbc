import { accountsIn, createAccount } from '#service/directory/accounts.ts';
import { ALL_MODULES, companiesIn } from '#service/directory/companies.ts';
import { addMember } from '#service/directory/members.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, ServiceContext } from '#service/frame/context.ts';
import { hashPassword, matchesPassword } from '#service/frame/secrets.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { SAMPLE_COMPANY_ID } from './ids.ts';
import { SAMPLE_PEOPLE } from './people.ts';
import { OutdatedData } from './provisions.ts';

const COMPANY_AGE_MS = 400 * DAY_MS;

interface SampleState {
  id: typeof SAMPLE_COMPANY_ID;
  passwordHash: string;
  /** Only in files from before it was kept what each company has got from each area. */
  areas?: string[];
}

const sampleStatesIn = sharedCollection<SampleState>('sample-state');

/** The company and its people; the areas add the rest. Leaves alone what people changed. */
export function provideSampleCompany(context: ServiceContext, password: string): void {
  const company = { ...context, organizationId: SAMPLE_COMPANY_ID };
  const saved = sampleStatesIn(context).find(SAMPLE_COMPANY_ID);
  if (saved?.areas) throw new OutdatedData('it was made before the business areas');
  const state = saved ? followPassword(context, saved, password) : found(company, password);
  sampleStatesIn(context).save(state);
}

function found(company: CompanyContext, password: string): SampleState {
  const createdAt = timestamp(company.clock, -COMPANY_AGE_MS);
  // One hash for all: they share the password anyway, and ten would slow the start.
  const passwordHash = hashPassword(password);
  companiesIn(company).save({
    id: SAMPLE_COMPANY_ID,
    name: 'Cedar & Palm',
    slug: 'sample',
    formerSlugs: ['cedar-studio'],
    locale: 'en',
    country: 'AE',
    baseCurrency: 'USD',
    timezone: 'Asia/Dubai',
    modules: [...ALL_MODULES],
    defaultWorldId: null,
    createdAt,
  });
  for (const { key, accountId, memberId, name, email, role } of SAMPLE_PEOPLE) {
    const onboarded = key !== 'newcomer';
    const joinedAt = onboarded ? createdAt : timestamp(company.clock);
    createAccount(company, {
      id: accountId,
      name,
      email,
      passwordHash,
      addressProven: true,
      createdAt: joinedAt,
    });
    addMember(company, { id: memberId, accountId, role, onboarded, joinedAt });
  }
  return { id: SAMPLE_COMPANY_ID, passwordHash };
}

/** A changed setting reaches every sample person who has not chosen a password of their own. */
function followPassword(
  context: ServiceContext,
  state: SampleState,
  password: string,
): SampleState {
  if (matchesPassword(password, state.passwordHash)) return state;
  const passwordHash = hashPassword(password);
  const accounts = accountsIn(context);
  for (const { id } of accounts.where({ passwordHash: state.passwordHash })) {
    accounts.update(id, { passwordHash });
  }
  return { ...state, passwordHash };
}
