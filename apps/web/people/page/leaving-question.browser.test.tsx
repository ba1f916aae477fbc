/*
 * Checks that the note about what a person holds recovers by itself: the first load fails and says
 * so, then a later poll succeeds and shows the count.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { productApi } from '#core/service/product-api.ts';
import { InWorkspace } from '#work/testing/in-workspace.tsx';
import { StillHeld } from './leaving-question.tsx';

/**
 * Both tasks are open but one is called off, so a total of 2 becomes 1.
 */
const TASKS = [{ status: 'open' }, { status: 'open', calledOff: 'project' }];

test('what is in somebody’s hands is told once the service can be reached again', async () => {
  // Only setInterval is faked, so the timeouts behind the awaited expectations keep running.
  vi.useFakeTimers({ toFake: ['setInterval'] });
  const request = vi.spyOn(productApi.http, 'request').mockRejectedValue(new TypeError('Offline'));
  await render(<InWorkspace children={<StillHeld userId="omar" />} />);
  await expect.element(page.getByText('not known yet')).toBeVisible();
  request.mockImplementation(async (path) =>
    path.includes('tasks') ? { items: TASKS, total: 2 } : { stages: [], items: [] },
  );
  vi.advanceTimersByTime(5000);
  await expect.element(page.getByText('open tasks: 1.')).toBeVisible();
});
