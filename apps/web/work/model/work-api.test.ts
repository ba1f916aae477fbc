/*
 * Checks the address and body that operations send, by giving the client a fetch function that
 * records the request and answers with an empty object. No service is needed.
 */
import { expect, test } from 'vitest';
import { ProductApiClient } from '#core/service/product-api.ts';
import { type WorkApi, workApi } from './work-api.ts';

// The first case shows null, empty and false dropping out of the query while `offset=0` stays. The
// id `x/assign?a=b` must remain one escaped segment, or it would reach another route.
test.each<[string, (api: WorkApi) => Promise<unknown>]>([
  [
    'work/tasks?limit=100&offset=0',
    (api) => api.tasks({ q: '', overdue: false, projectId: null, limit: 100, offset: 0 }),
  ],
  [
    'work/tasks?status=open%2Cblocked&q=a+b&overdue=true',
    (api) => api.tasks({ status: ['open', 'blocked'], q: 'a b', overdue: true }),
  ],
  ['work/projects', (api) => api.projects()],
  ['work/tasks/x%2Fassign%3Fa%3Db', (api) => api.task('x/assign?a=b')],
  ['work/tasks/t1/labels/l9/remove {}', (api) => api.removeLabel('t1', 'l9')],
  ['work/key-results/k/archive {"version":2}', (api) => api.archiveGoal('key-results', 'k', 2)],
  ['work/projects/p/members {"memberId":"m","role":"member"}', (api) => api.addMember('p', 'm')],
  ['notifications/read {}', (api) => api.readNotification()],
])('sends %s', async (expected, operate) => {
  let sent = '';
  const client = new ProductApiClient('http://localhost/api/v1/', async (url, init) => {
    sent = `${url} ${init?.body ?? ''}`.trim();
    return Response.json({});
  });
  await operate(workApi('acme', client));
  expect(sent).toBe(`http://localhost/api/v1/organizations/acme/company/${expected}`);
});
