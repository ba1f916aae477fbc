/*
 * Tests sign-up and addresses from outside, through requests to a fresh service for each case, so
 * no test sees another's companies. `signUp` creates a second company beside the sample one, which
 * lets the tests check that the two stay apart. Some cases also look into the service's own
 * records, for things that no answer should reveal or that a refusal must not leave behind.
 */
import { describe, expect, test } from 'vitest';
import type { JoinedCompany } from '#contracts/accounts/account.ts';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import type { WorldCalls } from '#contracts/office/world-calls.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { COMPANY, startTestService, type TestService } from '#service/testing/test-service.ts';
import { freeSlugFor } from './slugs.ts';

const ACME = {
  companyName: 'Acme',
  locale: 'ar',
  country: 'IQ',
  baseCurrency: 'IQD',
  timezone: 'Asia/Baghdad',
};
const FOUNDER = { name: 'Zaid', email: 'zaid@acme.example', password: 'long enough' };

/**
 * `changes` is spread last, so a case can replace any one field of a valid sign-up. The session is
 * loaded afterwards so that the founder can go on making requests.
 */
async function signUp(service: TestService, changes = {}) {
  const founder = service.visitor();
  const body = { ...ACME, ...FOUNDER, ...changes };
  const { organizationId } = await founder.post<JoinedCompany>('product/auth/signup', body);
  await founder.loadSession();
  return { founder, organizationId, path: `organizations/${organizationId}` };
}

describe('signing up', () => {
  test('makes the founder the signed-in owner of a company whose first office is theirs to choose', async () => {
    const { founder, organizationId, path } = await signUp(await startTestService());
    const { memberships } = await founder.get<SignedInUser>('product/me');
    expect(memberships).toMatchObject([
      {
        organizationId,
        slug: 'acme',
        roles: ['owner'],
        onboarded: false,
        timezone: 'Asia/Baghdad',
      },
    ]);
    const createWorld = founder.calls<WorldCalls>(`${path}/`)('POST worlds');
    // Sign-up itself makes no office, so the list starts empty.
    expect(await founder.get(`live/${path}/worlds`)).toEqual([]);
    const first = await createWorld({ templateId: 'empty', name: 'Tigris HQ' });
    await createWorld({ templateId: 'empty', name: 'Annex' });
    // The first office became the default by itself, and adding the second did not move it.
    expect(await founder.get('product/me')).toMatchObject({
      memberships: [{ defaultWorldId: first.id }],
    });
  });

  test('in Arabic, outsiders are first written to in Arabic', async () => {
    const { founder, path } = await signUp(await startTestService());
    expect(await founder.get(`${path}/mail/settings`)).toMatchObject({ defaultLanguage: 'ar' });
    expect(await founder.get(`${path}/sign/settings`)).toMatchObject({ defaultLocale: 'ar' });
  });

  test('opens nothing of another company, either way', async () => {
    const service = await startTestService();
    const { founder, path } = await signUp(service);
    const owner = await service.signIn('owner');
    await expect(founder.get(`${COMPANY}/members`)).rejects.toMatchObject({ code: 'FORBIDDEN' });
    await expect(owner.get(`${path}/address`)).rejects.toMatchObject({ code: 'FORBIDDEN' });
    // The founder asks in their own company for a record of the sample one. Membership is in order
    // here, so the refusal has to come from the record lookup, hence NOT_FOUND and not FORBIDDEN.
    const foreignRecord = `${path}/company/records/customers/${sampleId('customer marina')}`;
    await expect(founder.get(foreignRecord)).rejects.toMatchObject({ code: 'NOT_FOUND' });
  });

  // The capitals show that an email counts as taken whatever its case. ' x ' is three characters
  // long but has just one that is not a space.
  test.each([
    { changes: { email: 'OWNER@sample.example' }, code: 'EMAIL_TAKEN' },
    { changes: { password: 'short' }, code: 'VALIDATION_ERROR' },
    { changes: { companyName: ' x ' }, code: 'VALIDATION_ERROR' },
  ])('with $changes is refused as $code', async ({ changes, code }) => {
    const service = await startTestService();
    await expect(signUp(service, changes)).rejects.toMatchObject({ code });
    // The one company is the sample's, so the refused sign-up left none behind.
    expect(companiesIn(service).all()).toHaveLength(1);
  });

  test('notes the campaign that brought the founder, and tells nobody in the company', async () => {
    const service = await startTestService();
    // Three fields go in and just `utmSource` is kept: `utmTerm` holds an email address here, and
    // `other` is no known field.
    const attribution = { utmSource: 'spring-fair', utmTerm: 'me@home.example', other: 'x' };
    const { founder, organizationId } = await signUp(service, { attribution });
    expect(companiesIn(service).get(organizationId).attribution).toEqual({
      utmSource: 'spring-fair',
    });
    // The whole answer is searched as text, so the campaign would be found under any key.
    expect(JSON.stringify(await founder.get('product/me'))).not.toContain('spring-fair');
  });

  // The second request answers with the same company as the first, so a repeated click does no
  // harm.
  test('a company twice gives one company', async () => {
    const employee = await (await startTestService()).signIn('employee');
    const first = await employee.post('product/auth/signup/company', ACME);
    expect(await employee.post('product/auth/signup/company', ACME)).toEqual(first);
  });

  test('finds a free address for any name', async () => {
    const service = await startTestService();
    const names = [
      'Café  Zürich & Co.',
      'Sample',
      'Cedar Studio',
      'Admin',
      'شركة النخيل',
      "Rana's Work",
    ];
    // Accents go, and runs of spaces and signs become one hyphen. A word that cannot be had gets
    // '-2', and a name without Latin letters falls back to 'team'. Asking for a slug does not
    // claim it, so the names do not affect each other.
    expect(names.map((name) => freeSlugFor(service, name))).toEqual([
      'cafe-zurich-co',
      'sample-2',
      'cedar-studio-2',
      'admin-2',
      'team',
      'rana-work',
    ]);
  });
});

describe('addresses', () => {
  test('a former one names the present one, and only its company may take it again', async () => {
    const service = await startTestService();
    const owner = await service.signIn('owner');
    const resolve = (path: string) => service.visitor().get(`product/resolve?path=${path}`);
    const office = { organizationId: service.organizationId, worldId: SAMPLE_OFFICE_ID };

    await owner.put(`${COMPANY}/address/slug`, { slug: 'cedar' });
    // `toEqual` also proves that `canonicalSlug` is absent, as it should be when the present slug
    // was used.
    expect(await resolve('cedar')).toEqual(office);
    expect(await resolve('sample/hq')).toEqual({ ...office, canonicalSlug: 'cedar' });
    // In turn: no such company, no such office, one word too many, and no word at all.
    for (const unknown of ['nobody', 'cedar/annex', 'cedar/hq/more', '']) {
      await expect(resolve(unknown)).rejects.toMatchObject({ status: 404 });
    }

    const { founder, path } = await signUp(service);
    // 'sample' is now a former slug of the sample company, yet still closed to others. The owner
    // can take it back below, after which it resolves without a `canonicalSlug`.
    const taking = founder.put(`${path}/address/slug`, { slug: 'sample' });
    await expect(taking).rejects.toMatchObject({ code: 'SLUG_TAKEN' });
    await owner.put(`${COMPANY}/address/slug`, { slug: 'sample' });
    expect(await resolve('sample')).toEqual(office);
  });

  test('an office’s former one leads to it until another office takes it', async () => {
    const service = await startTestService();
    const owner = await service.signIn('owner');
    const rename = (id: string, slug: string) =>
      owner.put(`${COMPANY}/worlds/${id}/slug`, { slug });
    const resolve = () => owner.get('product/resolve?path=sample/hq');
    await rename(SAMPLE_OFFICE_ID, 'main');
    expect(await resolve()).toMatchObject({ worldId: SAMPLE_OFFICE_ID });
    // The studio now has 'hq' as its present slug while the office still has it as a former one,
    // and the present one wins.
    await rename(SAMPLE_STUDIO_ID, 'hq');
    expect(await resolve()).toMatchObject({ worldId: SAMPLE_STUDIO_ID });
  });

  // HR gets as far as the check on the word itself, so that role may change the address. The
  // manager asks for a word with nothing wrong in it, so FORBIDDEN can come only from the missing
  // permission.
  test.each([
    { who: 'owner', slug: 'settings', code: 'SLUG_RESERVED' },
    { who: 'owner', slug: 'reset-password', code: 'SLUG_RESERVED' },
    { who: 'owner', slug: 'ac--me', code: 'VALIDATION_ERROR' },
    { who: 'hr', slug: 'settings', code: 'SLUG_RESERVED' },
    { who: 'manager', slug: 'acme', code: 'FORBIDDEN' },
  ] as const)('$who asking for $slug gets $code', async ({ who, slug, code }) => {
    const member = await (await startTestService()).signIn(who);
    await expect(member.put(`${COMPANY}/address/slug`, { slug })).rejects.toMatchObject({ code });
  });
});
