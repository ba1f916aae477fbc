import type { Area } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { openBrowserSession, SESSION_COOKIE } from '#service/frame/credentials.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import type { Service } from '#service/service.ts';
import { startServiceIn, temporaryDirectory } from './data-directory.ts';
import { copySampleTo } from './finished-sample.ts';
import type { MovableClock } from './movable-clock.ts';
import { TestClient } from './test-client.ts';

/** The sample company's path: `owner.get(`${COMPANY}/notifications`)`. */
export const COMPANY = `organizations/${SAMPLE_COMPANY_ID}`;

/** It is also the sample company's context: `invoicesOf(service).all()`. */
export interface TestService extends Service, CompanyContext {
  clock: MovableClock;
  /** A browser in which nobody is signed in. */
  visitor(): TestClient;
  signIn(key: SampleKey): Promise<TestClient>;
}

/** A fresh service in this process, with the sample company. It ends with the running test. */
export async function startTestService(...moreAreas: Area[]): Promise<TestService> {
  const directory = temporaryDirectory();
  await copySampleTo(directory);
  const service = await startServiceIn(directory, ...moreAreas);
  return {
    ...service,
    visitor: () => new TestClient(service),
    signIn: (key) => signInTo(service, key),
  };
}

/** Passes the password by, since checking it is slow on purpose. */
export async function signInTo(service: Service, key: SampleKey): Promise<TestClient> {
  const { accountId } = samplePerson(key);
  const cookie = await service.store.transaction(() => openBrowserSession(service, accountId));
  const client = new TestClient(service);
  client.setCookie(SESSION_COOKIE, cookie);
  await client.loadSession();
  return client;
}
