/*
 * Checks where openWorldPath leads by reading the two stores it changes, the world UI store and
 * the communications panel store. Both outlive a single test, so each test starts from a state set
 * anew.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  communicationsPanelStore,
  openMeetingInPanel,
} from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { openWorldPath } from './open-world-path.ts';

const MEETING = 'ABCDEF12-1111-4111-8111-111111111111';

// Clearing the modals first drops any stack left by the test before. The open search dialog and
// the "earlier" meeting then show whether a path replaced them or left them alone.
beforeEach(() => {
  communicationsPanelStore.setState({ open: false, requestedMeetingId: 'earlier' });
  worldUiStore.getState().setModal(null);
  worldUiStore.getState().setModal('search');
});

// A leading /app and company segment is dropped, and a bare area carries no detail. Areas match by
// exact case, and an unknown one falls back to home while its path is kept as the detail.
test.each([
  ['', 'home', null],
  ['/app/acme', 'home', null],
  ['/app/other/work/tasks/42', 'work', 'work/tasks/42'],
  ['/work?new=task', 'work', 'work?new=task'],
  ['settings', 'settings', null],
  ['meetings/settings/rooms', 'meetings', 'meetings/settings/rooms'],
  ['Meetings', 'home', null],
  ['nosuch/page', 'home', 'nosuch/page'],
])('"%s" opens the sheet on %s', (path, area, detailId) => {
  // The panel is opened first, as the setup leaves it closed and the last check would otherwise
  // prove nothing.
  communicationsPanelStore.setState({ open: true });
  openWorldPath(path);
  expect(worldUiStore.getState()).toMatchObject({ modal: 'os', area, detailId });
  expect(communicationsPanelStore.getState().open).toBe(false);
});

// A meeting id is taken over only when it is well formed: one digit too many, or a "g" among the
// hex digits, leaves "earlier" standing. The panel opens all the same.
test.each([
  [`meetings?meeting=${MEETING}`, 'meetings', MEETING],
  [`meetings?meeting=${MEETING}1`, 'meetings', 'earlier'],
  [`meetings?meeting=${MEETING.replace('A', 'g')}`, 'meetings', 'earlier'],
  [`/app/acme/messages/123?meeting=${MEETING}`, 'chats', 'earlier'],
])('"%s" opens the panel on %s', (path, view, requestedMeetingId) => {
  openWorldPath(path);
  expect(communicationsPanelStore.getState()).toMatchObject({
    open: true,
    view,
    requestedMeetingId,
  });
  expect(worldUiStore.getState().modal).toBeNull();
});

test('the panel opens in the place of a dialog, and leaves the sheet beneath it as it is', () => {
  openWorldPath('work/tasks/42');
  // Each pass lays a dialog over the same sheet, so the second also shows that the first left the
  // sheet whole.
  for (const open of [() => openWorldPath('meetings'), () => openMeetingInPanel(MEETING)]) {
    worldUiStore.getState().setModal('project-room', 'lab');
    open();
    expect(worldUiStore.getState()).toMatchObject({ modal: 'os', detailId: 'work/tasks/42' });
  }
});

test('a link to the office shows who waits there', () => {
  openWorldPath('/app/acme/world/hq');
  expect(worldUiStore.getState().modal).toBe('notifications');
});
