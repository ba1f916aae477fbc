/*
 * Renders the real modal switch in a browser and checks the dialogs about company life: notices,
 * visitors at the door, the list of people, a shared screen and objects that are gone. Each test
 * fills the stores and stubs requests or media, opens a modal through the shared helper, then acts
 * as a user would and checks the page, the stores or the calls made. One engine and one test
 * office serve all the tests, while the overlays are installed anew before each.
 */
import '#core/kit/styles/base.css';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';
import { ModalSwitch } from '#world/page/hud/modal-switch.tsx';
import { OVERLAYS } from '#world/page/overlays/overlay-table.ts';
import { installOverlays } from '#world/page/overlays/overlays.tsx';
import { aMemberSession, arriveIn, HudStage } from '#world/page/testing/hud-stage.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { type WorldModal, worldUiStore } from '#world/state/world-ui-store.ts';

const engine = new WorldEngine(document.createElement('canvas'));
const office = createTestOffice();
const ID = '0b0f6a52-1111-4111-8111-111111111111';
const GUEST = { mode: 'guest', displayName: 'Anna', organizationName: 'Acme' } as const;

const button = (name: string) => page.getByRole('button', { name });
/**
 * Retries until the text is visible, so it also serves to wait for a dialog to load.
 */
const sees = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();
const ui = () => worldUiStore.getState();

beforeEach(() => {
  arriveIn(office);
  installOverlays({
    ...OVERLAYS,
    workspaceSheet: () => null,
    workTask: () => `Task of ${useWorkspace().me.user.name}`,
    visitChatButton: ({ actorId }) => <button type="button">{`Write to ${actorId}`}</button>,
  });
});
afterEach(() => vi.restoreAllMocks());
// The engine is made once for the whole file, so it may not be disposed after a single test.
afterAll(() => engine.dispose());

function open(modal: WorldModal, session: WorldSession, detail?: string) {
  // The modal is set before rendering, so the switch finds it on its first render.
  ui().setModal(modal, detail);
  return render(
    <HudStage engine={engine} session={session}>
      <ModalSwitch />
    </HudStage>,
  );
}

// The five links cover the ways a notice can lead: a task has a modal of its own, other records
// open their area with the path as detail, a path with '..' opens the area without a detail, and a
// foreign address leaves the notices open.
test.each([
  [`work/tasks/${ID}`, { modal: 'work-task', detailId: ID }],
  [`work/projects/${ID}`, { modal: 'os', area: 'work', detailId: `work/projects/${ID}` }],
  [`support/inbox/${ID}`, { modal: 'os', area: 'support', detailId: `support/inbox/${ID}` }],
  ['support/../admin', { modal: 'os', area: 'support', detailId: null }],
  ['https://elsewhere.example', { modal: 'notifications' }],
])(
  'a notice that links to %s is followed, even if it cannot be marked as read',
  async (link, opened) => {
    const item = {
      id: '1',
      kind: 'support_reply',
      title: 'Late order',
      link,
      created_at: new Date().toISOString(),
    };
    const request = vi.spyOn(productApi.http, 'request').mockImplementation(async (path) => {
      // Marking as read fails while loading the list works, so a link that waited for success
      // would never be followed.
      if (path.endsWith('/read')) throw new TypeError('Failed to fetch');
      return { items: [item], unread: 1 };
    });
    await open('notifications', aMemberSession(['tasks.read', 'support.read']));
    await sees('Work and support · 1 unread');
    await button('Support · New customer reply').click();
    await expect.poll(ui).toMatchObject(opened);
    // One attempt and no more: the failure is not retried.
    expect(request.mock.calls.filter(([path]) => path.endsWith('/read'))).toHaveLength(1);
    // The name comes from the workspace, which proves that the task is shown inside the member's
    // scope.
    if (opened.modal === 'work-task') await sees('Task of Lena');
  },
);

test('a visitor whose decision is under way holds up no other, and stays when it fails', async () => {
  // Stays open until the test rejects it, which holds Anna's decision under way while Ben's is
  // made.
  const first = pendingAnswer();
  const request = vi
    .spyOn(productApi.http, 'request')
    .mockReturnValueOnce(first.promise)
    .mockResolvedValue({});
  useLiveStore.setState({
    guestRequests: ['Anna', 'Ben'].map((name) => ({ visitId: name, name })),
  });
  await open('notifications', aMemberSession());
  await button('Approve').first().click();
  // Anna's buttons are locked while her answer is awaited. Ben's, the last in the list, must still
  // react to the click below.
  await expect.element(button('Decline').first()).toBeDisabled();
  await button('Decline').last().click();
  first.reject(new TypeError('Failed to fetch'));
  // The locator has no first() here, so it needs a single match: Ben has gone from the list, and
  // Anna can be decided again.
  await expect.element(button('Approve')).toBeEnabled();
  await sees('Anna');
  // Without a right to work or support, no notices were asked for.
  expect(
    request.mock.calls.map(([path, init]) => [path.split('guest-visits/')[1], init?.body]),
  ).toEqual([
    ['Anna/decide', '{"approve":true}'],
    ['Ben/decide', '{"approve":false}'],
  ]);
});

test('a visitor who was let in is no unread news any more', async () => {
  const created_at = new Date().toISOString();
  const item = { id: '1', kind: 'visit_requested', title: 'At the door: Anna', created_at };
  // Drops to 0 once the decision has reached the mocked service, as a real count would. The old
  // count disappears from the page only if the dialog asks again or corrects it.
  let unread = 1;
  vi.spyOn(productApi.http, 'request').mockImplementation(async (path) => {
    if (path.endsWith('/decide')) unread = 0;
    return { items: [item], unread };
  });
  useLiveStore.setState({ guestRequests: [{ visitId: 'Anna', name: 'Anna' }] });
  await open('notifications', aMemberSession(['tasks.read']));
  await sees('Work · 1 unread');
  await button('Approve').click();
  await expect.element(page.getByText('Work · 1 unread')).not.toBeInTheDocument();
});

// Writing needs a visit token, going to somebody needs a live session. With a token, the member
// can be written to but the other guest cannot, hence three buttons and not four.
test.each([
  {
    who: 'a guest with a visit',
    session: { ...GUEST, visitToken: 'token' },
    isLive: true,
    buttons: ['Write to member', 'Go to', 'Go to'],
  },
  { who: 'a guest without a visit', session: GUEST, isLive: true, buttons: ['Go to', 'Go to'] },
  { who: 'somebody who is not live', session: GUEST, isLive: false, buttons: [] },
])('the list of people offers $who $buttons', async ({ session, isLive, buttons }) => {
  const players = {
    member: aPlayer({ sessionId: 'member', actorId: 'member' }),
    guest: aPlayer({ sessionId: 'guest', actorId: 'guest', actorType: 'guest' }),
  };
  // The same two players are there in each case; only the person's own session is missing in the
  // last.
  useLiveStore.setState({ players, session: isLive ? aPlayer() : null });
  await open('people', session);
  await sees('Anna');
  const offered = page.getByRole('list').getByRole('button').elements();
  // Compares the whole list in order, so a surplus button fails the test as well.
  expect(offered.map(({ textContent }) => textContent)).toEqual(buttons);
});

// A guest session has no list of colleagues to draw on, and both players are called Ben Abel, so
// the names of their rooms must be visible.
test('whoever may read no list of colleagues tells namesakes by the room where they are', async () => {
  const [room, other] = office.rooms;
  const players = {
    one: aPlayer({ sessionId: 'one', actorId: 'one', name: 'Ben Abel', roomId: room?.id ?? null }),
    two: aPlayer({ sessionId: 'two', actorId: 'two', name: 'Ben Abel', roomId: other?.id ?? null }),
  };
  useLiveStore.setState({ players, session: aPlayer() });
  await open('people', GUEST);
  await sees(room?.name ?? '');
  await sees(other?.name ?? '');
});

test('a screen presents only to somebody admitted in its room, and one Escape leaves only the full view', async () => {
  const detach = vi.fn();
  const attach = vi.spyOn(meetingMedia, 'attach').mockReturnValue(detach);
  // With the browser's own full screen refused, the view has to fill the page by other means.
  vi.spyOn(Element.prototype, 'requestFullscreen').mockRejectedValue(new TypeError());
  const place = { worldId: office.worldId, roomId: TEST_OFFICE.meetingRoomId };
  const peer = {
    identity: 'omar',
    name: 'Omar',
    screen: true,
    local: false,
    microphone: false,
    camera: false,
    speaking: false,
    quality: 'good',
  };
  // Only the admission differs between calls; the connection and the peer who shares a screen stay
  // the same. So what changes on the page is due to the admission.
  const admit = (admission: string) =>
    communicationsPanelStore.setState({
      connection: 'connected',
      peers: [peer],
      meeting: { id: '1', title: 'Review', ...place, self: { admission } },
    });
  useLiveStore.setState({ session: aPlayer(place) });
  // The person is in the right room and the peer is presenting, yet somebody who still waits sees
  // nothing of it.
  admit('waiting');
  await open('screen', aMemberSession(), TEST_OFFICE.screenId);
  await sees(/^Nothing is being presented/);

  admit('admitted');
  await button('Full screen').click();
  await expect.element(button('Back')).toBeVisible();
  // Within the dialog until that has slid in.
  const view = () => document.querySelector('[data-full-view]');
  // Polled, because the width is right only after the dialog has finished moving.
  await expect.poll(() => view()?.clientWidth).toBe(innerWidth);
  // The first Escape ends the full view; the screen's dialog has to remain for the steps that
  // follow.
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Back')).not.toBeInTheDocument();

  // Still admitted, but no longer in the room: the picture has to go.
  useLiveStore.setState({ session: aPlayer({ ...place, roomId: null }) });
  await sees(/^Nothing is being presented/);
  expect(attach).toHaveBeenCalled();
  // As many detach calls as attach calls, whatever their number: no video element stays bound once
  // the screen is gone.
  expect(detach).toHaveBeenCalledTimes(attach.mock.calls.length);
});

test('the dialog of an object that is gone does not hold its visitor in place', async () => {
  // An id that no object has. The search is opened after it, and Escape must then end with no
  // modal at all instead of returning to the profile.
  ui().setModal('profile', 'removed');
  await open('search', GUEST);
  await expect.element(page.getByRole('dialog', { name: 'Search' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => ui().modal).toBeNull();
});
