/*
 * Runs ProjectRoomBoard in a real browser with the HTTP client's request method stubbed. It checks
 * the lane limit, opening a task through the world's UI store, and the switch to another room.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { productApi } from '#core/service/product-api.ts';
import { InWorkspace } from '#work/testing/in-workspace.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { ProjectRoomBoard } from './project-room-board.tsx';
import '#core/kit/styles/base.css';

/**
 * The name doubles as the id, so the assertion on detailId can name the task.
 */
const task = (name: string, status: string, ...people: string[]) => ({
  id: name,
  name,
  status,
  assignees: people.map((person) => ({ name: person })),
});

/**
 * Nine open tasks exceed the lane limit of six by three, hence "+3". Two assignees share a given
 * name, so theirs must appear in full while the third is shortened.
 */
const ANNEX = {
  project: { id: 'p', name: 'Annex', progress: 0.25 },
  milestones: [],
  tasks: [
    ...Array.from({ length: 9 }, (_, room) => task(`Room ${room}`, 'open')),
    task('Paint', 'blocked', 'Sarah Mitchell', 'Yusuf Karim'),
    task('Wire', 'blocked', 'Yusuf Ali'),
    task('Dropped', 'cancelled'),
  ],
};

const board = (roomId: string) => (
  <InWorkspace>
    <ProjectRoomBoard worldId="hq" roomId={roomId} />
  </InWorkspace>
);

test('the board shows six tasks a lane, opens one, and never stands for another room', async () => {
  // Requests for any other room never settle, so the second board stays loading and a leftover
  // project would show.
  const request = vi
    .spyOn(productApi.http, 'request')
    .mockImplementation(async (path) => (path.includes('annex') ? ANNEX : new Promise(() => {})));
  // Registered before rendering, so the stub is removed even when an assertion fails.
  onTestFinished(() => request.mockRestore());
  const screen = await render(board('annex'));
  await expect.element(page.getByText('+3')).toBeVisible();
  expect(page.getByRole('button', { name: /^Room|^Dropped/ }).all()).toHaveLength(6);
  await page.getByRole('button', { name: /Paint .*Sarah\W+Yusuf Karim/ }).click();
  expect(worldUiStore.getState()).toMatchObject({ modal: 'work-task', detailId: 'Paint' });

  await screen.rerender(board('kitchen'));
  await expect.element(page.getByText('Annex')).not.toBeInTheDocument();
});
