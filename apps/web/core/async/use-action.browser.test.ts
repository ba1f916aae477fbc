/*
 * Drives `useAction` in a rendered hook and checks what a page sees of a run: busy key, notice,
 * error, reload and the returned outcome. `slowAction` leaves an action open so that a test can
 * settle it at a chosen moment, before or after another run, or once the hook is unmounted. Where
 * the hook's state is read afterwards, the settling happens inside `act`, so that the result is up
 * to date.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { ApiError } from '#core/service/api-error.ts';
import { ApiScope } from '#core/service/api-scope.ts';
import { ApiHttpClient } from '#core/service/http-client.ts';
import { endInterruption, useInterruption } from '#core/session/interruption.ts';
import { useAction } from './use-action.ts';

/**
 * The promise's executor runs at once and replaces both placeholders, so the spread below copies
 * the real functions. Calling `action` twice gives the same promise.
 */
function slowAction() {
  const ends = { succeed: (_result: string) => {}, fail: (_failure: Error) => {} };
  const answer = new Promise<string>((succeed, fail) => Object.assign(ends, { succeed, fail }));
  return { ...ends, action: () => answer };
}

test('an action is busy, then done, reloads, and its notice goes by itself', async () => {
  const afterSuccess = vi.fn();
  // 300 ms, so that the notice is gone before the final poll gives up.
  const { result, act } = await renderHook(() => useAction({ afterSuccess, noticeMs: 300 }));
  const save = slowAction();
  // `void` hides the promise from `act`, which would otherwise wait for an action that is still
  // open.
  await act(() => void result.current.run(save.action, { key: 'row-1', notice: 'Saved' }));
  expect(result.current.busyKey).toBe('row-1');
  await act(async () => save.succeed('ok'));
  expect(result.current).toMatchObject({ busy: false, notice: 'Saved' });
  expect(afterSuccess).toHaveBeenCalledOnce();
  await expect.poll(() => result.current.notice).toBeNull();
});

test('a run tells whether it worked, whatever was answered', async () => {
  const { result, act } = await renderHook(() => useAction());
  const outcomeOf = async (action: () => Promise<unknown>) => {
    let outcome: unknown;
    await act(async () => {
      outcome = await result.current.run(action);
    });
    return outcome;
  };
  // An action that answers nothing yields `true`, because `undefined` already stands for failure.
  expect(await outcomeOf(async () => {})).toBe(true);
  expect(await outcomeOf(async () => ({ id: 'new' }))).toEqual({ id: 'new' });
  expect(await outcomeOf(() => Promise.reject(new TypeError('offline')))).toBeUndefined();
});

test('a failure is not hidden by the success of a later action', async () => {
  const { result, act } = await renderHook(() => useAction());
  const [first, second] = [slowAction(), slowAction()];
  await act(() => void result.current.run(first.action));
  await act(() => void result.current.run(second.action));
  // The failure arrives while the second run is still open; the later success has to leave that
  // error standing.
  await act(async () => first.fail(new TypeError('offline')));
  await act(async () => second.succeed('ok'));
  expect(result.current.error?.message).toContain('could not be reached');
});

// A reload is wanted whenever the server may hold something other than what is shown. A
// `TypeError` while online leaves open whether the request arrived; the same error while offline
// counts as nothing sent.
test.each([
  { name: 'a refusal, since a colleague may have removed it', answer: 404, reloads: 1 },
  { name: 'a lost answer, since it may have been done', answer: 'none', reloads: 1 },
  { name: 'no sending at all', answer: 'offline', reloads: 0 },
])('after $name, what is shown loads again $reloads times', async ({ answer, reloads }) => {
  const reload = vi.fn();
  const { result, act } = await renderHook(() => useAction({ reload }));
  const failure =
    typeof answer === 'number' ? new ApiError('NOT_FOUND', 'It is gone.', answer) : new TypeError();
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(answer !== 'offline');
  onTestFinished(() => void vi.restoreAllMocks());
  // The last argument takes the place of the network call and rejects with the chosen failure.
  const api = new ApiScope(
    new ApiHttpClient(
      '/',
      () => true,
      () => Promise.reject(failure),
    ),
  );
  await act(() => result.current.run(() => api.send('PUT', 'role', {}, { key: 'mine' })));
  expect(result.current.error).not.toBeNull();
  expect(reload).toHaveBeenCalledTimes(reloads);
});

test('what an ended session refused is forgotten with the new session', async () => {
  // The refusal has to arrive while the ended session is showing; ending the interruption then
  // clears it.
  useInterruption.setState({ shown: 'sessionEnded' });
  onTestFinished(endInterruption);
  const { result, act } = await renderHook(() => useAction());
  const refusal = new ApiError('AUTHENTICATION_REQUIRED', 'Sign in.', 401);
  await act(() => result.current.run(() => Promise.reject(refusal)));
  expect(result.current.error).not.toBeNull();
  await act(() => endInterruption());
  expect(result.current.error).toBeNull();
});

test('a success that comes after the page has gone does nothing to it', async () => {
  const { result, act, unmount } = await renderHook(() => useAction());
  const [save, onDone] = [slowAction(), vi.fn()];
  let running: Promise<unknown> | undefined;
  // The braces keep the promise from `act`, while `running` holds it for the wait after
  // unmounting.
  await act(() => {
    running = result.current.run(save.action, { onDone });
  });
  await unmount();
  save.succeed('ok');
  await running;
  expect(onDone).not.toHaveBeenCalled();
});

test('only what fails after the page has gone is handed on, since nobody sees it there', async () => {
  const onLateFailure = vi.fn();
  const { result, act, unmount } = await renderHook(() => useAction({ onLateFailure }));
  const [seen, late] = [slowAction(), slowAction()];
  await act(() => void result.current.run(seen.action));
  // This one fails while the page is still there, so the callback stays silent.
  await act(async () => seen.fail(new TypeError('offline')));
  expect(onLateFailure).not.toHaveBeenCalled();
  // Not awaited yet: the run can end only after `late.fail`, which comes after unmounting.
  const running = act(() => result.current.run(late.action));
  await unmount();
  const failure = new TypeError('offline');
  late.fail(failure);
  await running;
  expect(onLateFailure).toHaveBeenCalledExactlyOnceWith(failure);
});
