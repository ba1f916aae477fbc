/*
 * Runs the address hooks together in a browser, under a memory router, and checks both the address
 * shown and the history left behind. Every case opens task A, then task B, closes the panel and
 * takes one step back, which must land on the entry before the starting page. The last step
 * repeats the opening from outside Work, where it leads to the task's own path.
 */
import type { ReactNode } from 'react';
import { MemoryRouter, useLocation, useNavigate } from 'react-router';
import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { InWorkspace } from '#work/testing/in-workspace.tsx';
import { useCloseTask, useOpenTaskId, useWorkNavigate } from './task-address.ts';

const HOME = '/app/acme';

function useAddress() {
  const { pathname, search } = useLocation();
  const navigate = useNavigate();
  // Cuts off the company part: `/app/acme/work/tasks?task=B` is compared as `/work/tasks?task=B`.
  const shown = (pathname + search).replace(/^\/app\/[^/]+/, '');
  return {
    shown,
    id: useOpenTaskId(),
    go: useWorkNavigate(),
    close: useCloseTask(),
    back: () => navigate(-1),
  };
}

test.each([
  {
    from: '/work/tasks?status=blocked',
    opened: '/work/tasks?status=blocked&task=B',
    closed: '/work/tasks?status=blocked',
  },
  { from: '/work/tasks/X/', opened: '/work/tasks?task=B', closed: '/work/tasks' },
  { from: '/work/projects/7', opened: '/work/projects/7?task=B', closed: '/work/projects/7' },
])('tasks opened from $from leave no history behind', async ({ from, opened, closed }) => {
  // The router starts on the last entry, so `/before` lies exactly one step behind the page under
  // test.
  const wrapper = ({ children }: { children: ReactNode }) => (
    <MemoryRouter initialEntries={[`${HOME}/before`, HOME + from]}>
      <InWorkspace>{children}</InWorkspace>
    </MemoryRouter>
  );
  const { result, act } = await renderHook(useAddress, { wrapper });
  await act(() => result.current.go('tasks/A'));
  await act(() => result.current.go('tasks/B'));
  expect(result.current).toMatchObject({ shown: opened, id: 'B' });
  await act(() => result.current.close());
  expect(result.current).toMatchObject({ shown: closed, id: null });
  await act(() => result.current.back());
  await act(() => {
    expect(result.current.shown).toBe('/before');
    result.current.go('tasks/A');
  });
  expect(result.current).toMatchObject({ shown: '/work/tasks/A', id: 'A' });
});
