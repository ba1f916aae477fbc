import type { RouterRoute } from 'hono/types';
import { expect, test } from 'vitest';
import type { CallTable } from '#contracts/calls.ts';
import { startTestService } from '#service/testing/test-service.ts';

/** Where a table's paths begin: on a company's planes, below its records, or outside companies. */
const BEGINNINGS = [
  'organizations/:organizationId/',
  'live/organizations/:organizationId/',
  'organizations/:organizationId/company/',
  'product/',
  '',
].map((path) => `/api/v1/${path}`);

const contracts = import.meta.glob<Record<string, CallTable>>(
  '../../../packages/contracts/**/*-calls.ts',
  { eager: true },
);

test('every call of every table is served', async () => {
  const { routes } = await startTestService();
  const calls = Object.values(contracts)
    .flatMap((contract) => Object.entries(contract))
    .flatMap(([name, table]) => (name.endsWith('_CALLS') ? Object.keys(table) : []));
  const isServed = (call: string) =>
    BEGINNINGS.some((beginning) => routes.some((route) => serves(route, beginning, call)));
  expect(calls).toContain('POST company/files');
  expect(calls.filter((call) => !isServed(call))).toEqual([]);
});

/** Only the kinds of record share a route: elsewhere a word that meets an id is a missing route. */
function serves(route: RouterRoute, beginning: string, call: string): boolean {
  const [method, path] = call.split(' ');
  const [wanted, served] = [(beginning + path).split('/'), route.path.split('/')];
  const fits = (part: string, index: number) => part === wanted[index] || part === ':collection';
  return route.method === method && served.length === wanted.length && served.every(fits);
}
