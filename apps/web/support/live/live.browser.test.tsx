/*
 * Mounts the support hooks in a real React root and checks what they report as loads fail,
 * overtake one another or are refused. `mountHook` returns a getter for the value of the latest
 * render, so an assertion must call it afresh after each step. State changes reach that getter
 * only with a later render, which is why the tests poll.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { type WorkspaceContextValue, WorkspaceProvider } from '#core/session/workspace.tsx';
import { useSupportAction } from './support-actions.ts';
import { useSupportResource } from './use-support-resource.ts';

async function mountHook<Value>(useHook: () => Value): Promise<() => Value> {
  const drawn = vi.fn();
  let value: Value;
  function Probe() {
    value = useHook();
    drawn();
    return null;
  }
  const root = createRoot(document.createElement('div'));
  const workspace = { organizationId: 'acme' } as WorkspaceContextValue;
  root.render(
    <WorkspaceProvider value={workspace}>
      <Probe />
    </WorkspaceProvider>,
  );
  onTestFinished(() => root.unmount());
  // `render` returns before the component has run, so without this wait the getter could be called
  // while `value` is still unassigned.
  await expect.poll(() => drawn).toHaveBeenCalled();
  return () => value;
}

test('a failed reload keeps the data that is there, also when it is refused', async () => {
  const loads: { resolve(rows: string): void; reject(failure: Error): void }[] = [];
  const load = () => new Promise<string>((resolve, reject) => loads.push({ resolve, reject }));
  const resource = await mountHook(() => useSupportResource(load, []));
  async function reloadWith(answer: string | Error) {
    // The count taken before the reload is also the index of the load it starts: with one load
    // made, the reload answers through `loads[1]`.
    const count = loads.length;
    resource().reload();
    await expect.poll(() => loads.length).toBe(count + 1);
    if (typeof answer === 'string') loads[count]?.resolve(answer);
    else loads[count]?.reject(answer);
    await expect.poll(() => resource().isRefreshing || resource().state === 'loading').toBe(false);
    return [resource().state, resource().data];
  }
  await expect.poll(() => loads.length).toBe(1);

  expect(await reloadWith(new TypeError('offline'))).toEqual(['error', null]);
  expect(await reloadWith('rows')).toEqual(['ready', 'rows']);
  // The very first load is answered only now, after a newer one: its rows must not replace 'rows',
  // as the next line shows.
  loads[0]?.resolve('overtaken');
  expect(await reloadWith(new TypeError('offline'))).toEqual(['ready', 'rows']);
  expect(await reloadWith(new ApiError('FORBIDDEN', '', 403))).toEqual(['ready', 'rows']);
  expect(await reloadWith(new ApiError('NOT_FOUND', '', 404))).toEqual(['error', null]);
});

test('a change that could not be loaded is shown once the service answers again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const load = vi
    .fn<() => Promise<string>>()
    .mockResolvedValueOnce('before')
    .mockRejectedValueOnce(new TypeError('offline'))
    .mockResolvedValue('after');
  const resource = await mountHook(() => useSupportResource(load, []));
  await expect.poll(() => resource().data).toBe('before');
  resource().reload();
  await expect.poll(() => load.mock.calls.length).toBe(2);
  await expect
    .poll(() => {
      // The retry timer starts only once a render has seen the failure, so time moves on within
      // each poll, by the 5000 ms of one retry delay.
      vi.advanceTimersByTime(5000);
      return resource().data;
    })
    .toBe('after');
});

test('who comes second to a conversation is told so, beside fresh data', async () => {
  const onStale = vi.fn();
  const action = await mountHook(() => useSupportAction({ onStale }));
  // Both refusals carry status 409, but only the second has a code that calls `onStale`; hence the
  // single call expected below.
  await action().run(() => Promise.reject(new ApiError('WINDOW_CLOSED', '', 409)));
  await action().run(() => Promise.reject(new ApiError('ALREADY_ASSIGNED', '', 409)));
  await expect
    .poll(() => action().error?.message)
    .toBe('Another agent already took this conversation.');
  expect(onStale).toHaveBeenCalledOnce();
});
