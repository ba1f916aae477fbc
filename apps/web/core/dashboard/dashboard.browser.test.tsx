/*
 * Runs the dashboard's frame and its hooks in a real browser, with a service that answers only
 * when a test tells it to. Requests are caught and collected in `calls`, where tests settle them
 * by position, so the order in which the code asks is part of what is checked. That makes late,
 * failed and outdated answers easy to stage. Focusing the window stands for the next poll, which
 * spares the tests any waiting.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { MemoryRouter, Route, Routes } from 'react-router';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render, renderHook } from 'vitest-browser-react';
import type { NotificationRecord } from '#contracts/notifications/notifications.ts';
import { type PendingAnswer, pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { useIncomingCall } from '#core/calls/use-incoming-call.ts';
import { PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { ACME_ID, memberOf, personWith } from '#core/session/testing/people.ts';
import { DashboardLayout } from './dashboard-layout.tsx';
import { setNotificationSound, useNotificationChime } from './notifications/notification-chime.ts';
import { useNotifications } from './notifications/use-notifications.ts';

/** What the page has asked the service, each to be answered by hand. */
let calls: ({ path: string } & PendingAnswer<unknown>)[];

beforeEach(() => {
  calls = [];
  // Each request stays open until its test resolves or rejects it. A test that settles none thus
  // shows the frame as it is while loading.
  vi.spyOn(productApi.http, 'request').mockImplementation((path: string) => {
    const answer = pendingAnswer<unknown>();
    calls.push({ path, ...answer });
    return answer.promise as never;
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

/**
 * The polls listen for focus as well as the clock, so this makes them ask at once.
 */
const focusWindow = () => window.dispatchEvent(new Event('focus'));

/**
 * Keeps its choice in its own state, and renders the children only under the second name. Sections
 * nested there do not exist for the sidebar until that one is chosen.
 */
function Sections({ names, children }: { names: [string, string]; children?: ReactNode }) {
  const [value, setValue] = useState(names[0]);
  const items = names.map((name) => ({ value: name, label: name }));
  return (
    <PageSections label={names.join(' and ')} value={value} onChange={setValue} items={items}>
      {value === names[1] && children}
    </PageSections>
  );
}

/** A page whose second section has sections of its own, none of which changes the address. */
function renderPeople() {
  const membership = memberOf({ permissions: ['people.read'] });
  const frame = (
    <DashboardLayout
      me={personWith([membership])}
      membership={membership}
      organizationId={ACME_ID}
    />
  );
  const people = (
    <>
      <PageHeader title="People" service />
      <Sections names={['Members', 'Leave']}>
        <Sections names={['Requests', 'Balances']} />
      </Sections>
    </>
  );
  return render(
    <MemoryRouter initialEntries={['/app/acme/people']}>
      <Routes>
        <Route path="/app/:orgId" element={frame}>
          <Route path="people" element={people} />
          <Route index element={null} />
        </Route>
      </Routes>
    </MemoryRouter>,
  );
}

test("the sidebar shows a page's innermost sections, and the title follows the outermost", async () => {
  await renderPeople();
  const sidebar = page.getByRole('navigation');
  // Mounts the inner sections, which then take the outer ones' place in the sidebar.
  await sidebar.getByText('Leave').click();
  await sidebar.getByText('Balances').click();
  await expect
    .element(sidebar.getByRole('button', { name: 'Balances' }))
    .toHaveAttribute('aria-current');
  // "Balances" is the current section by now, yet the heading still names the outer one.
  await expect.element(page.getByRole('heading')).toHaveTextContent('Leave');
  // Leads from the page's sections back to the company's areas, without leaving the page.
  await sidebar.getByText('Back').click();
  await expect.element(sidebar.getByText('Company overview')).toBeVisible();
  // Without the rights for them, neither offices nor calls are asked for.
  expect(calls.filter(({ path }) => !path.includes('notifications'))).toEqual([]);
});

test('on a phone the menu closes once a section is chosen', async () => {
  await page.viewport(390, 800);
  // Registered before anything can fail, so the tests that follow get their wide window back in
  // any case.
  onTestFinished(() => page.viewport(1280, 800));
  await renderPeople();
  await page.getByRole('button', { name: 'Navigation' }).click();
  const leave = page.getByRole('navigation').getByText('Leave').element() as HTMLElement;
  // Looked up while the menu is open: after the click the selector would no longer match. The
  // element itself stays and merely loses its attribute. Were the menu not open here, this would
  // be null and the last assertion would fail.
  const openMenu = leave.closest('[data-nav="open"]');
  leave.click();
  await expect.element(page.getByRole('heading')).toHaveTextContent('Leave');
  expect(openMenu).not.toHaveAttribute('data-nav');
});

test('the heading of another area takes the focus, though its code comes late', async () => {
  const membership = memberOf({ permissions: ['people.read'] });
  const member = { me: personWith([membership]), membership, organizationId: ACME_ID };
  // Stands for the page's code: until it is resolved, `People` renders nothing, and so there is no
  // heading to focus when the area changes.
  const code = pendingAnswer<void>();
  function People() {
    const [isThere, setThere] = useState(false);
    useEffect(() => void code.promise.then(() => setThere(true)), []);
    return isThere && <PageHeader title="People" />;
  }
  await render(
    <MemoryRouter initialEntries={['/app/acme']}>
      <Routes>
        <Route path="/app/:orgId" element={<DashboardLayout {...member} />}>
          <Route path="people" element={<People />} />
          <Route index element={<PageHeader title="Home" />} />
        </Route>
      </Routes>
    </MemoryRouter>,
  );
  // The first page was opened by its address, so its heading must leave the focus alone.
  await expect.element(page.getByRole('heading', { name: 'Home' })).not.toHaveFocus();
  await page.getByRole('navigation').getByRole('link', { name: 'People' }).click();
  // Only after the click, so that the heading appears later than the navigation that asks for its
  // focus.
  code.resolve();
  await expect.element(page.getByRole('heading', { name: 'People' })).toHaveFocus();
});

test('"New" offers what the member may do', async () => {
  const membership = memberOf({ permissions: ['files.create', 'support.create'] });
  const member = { me: personWith([membership]), membership, organizationId: ACME_ID };
  await render(
    <MemoryRouter initialEntries={['/app/acme']}>
      <DashboardLayout {...member} />
    </MemoryRouter>,
  );
  await page.getByRole('button', { name: 'New' }).click();
  // The locator has to match a single item, though two permissions to create something were given.
  await expect.element(page.getByRole('menuitem')).toHaveTextContent(/file/);
});

test('a search over a form keeps what was typed there', async () => {
  const membership = memberOf({ permissions: ['tasks.create'] });
  const member = { me: personWith([membership]), membership, organizationId: ACME_ID };
  await render(
    <MemoryRouter initialEntries={['/app/acme']}>
      <DashboardLayout {...member} />
    </MemoryRouter>,
  );
  await page.getByRole('button', { name: 'New' }).click();
  // Chooses the menu's focused item by keyboard, which opens the dialog.
  await userEvent.keyboard('{Enter}');
  const name = page.getByRole('dialog').getByRole('textbox').first();
  await name.fill('Water the palms');
  // The search opens over the dialog. It is kept in a state of its own, which is why the form
  // below is not unmounted.
  await userEvent.keyboard('{Control>}k{/Control}');
  await expect.element(page.getByRole('combobox', { name: 'Search' })).toHaveFocus();
  // Must close the search alone. The focus then returns to the field where it was, with the text
  // still in it.
  await userEvent.keyboard('{Escape}');
  await expect.element(name).toHaveFocus();
  await expect.element(name).toHaveValue('Water the palms');
});

test("notifications outlast a failed poll, and never show the former company's", async () => {
  const { result, rerender, act } = await renderHook((company = 'first') =>
    useNotifications(String(company), true),
  );
  // The first answer, which the failed poll after it must not replace.
  await act(async () => calls[0]?.resolve({ items: [], unread: 1 }));
  focusWindow();
  await act(async () => calls[1]?.reject(new TypeError('offline')));
  expect(result.current.state).toEqual({ items: [], unread: 1 });

  // Leaves the first company's third request open while the company changes. Its answer of 7
  // arrives too late and has to be dropped, so the state stays null.
  focusWindow();
  await rerender('second');
  await act(async () => calls[2]?.resolve({ items: [], unread: 7 }));
  expect(result.current.state).toBeNull();
  // The second company's own first request. With nothing loaded before, its failure does show,
  // unlike the earlier one.
  await act(async () => calls[3]?.reject(new TypeError('offline')));
  expect(result.current.state?.failed).toBe(true);
});

test('a page is cleared once for each unread count, its badge before the answer', async () => {
  const { result, act } = await renderHook(() => useNotifications(ACME_ID, true));
  // Polls, answers with the given count, visits the page, and returns how many requests to mark
  // something as read there have been so far. The poll is the latest call at that point, because
  // the focus has just caused it.
  async function pollAndVisit(unread: number) {
    focusWindow();
    await act(async () =>
      calls.at(-1)?.resolve({ items: [], unread, sections: { files: unread } }),
    );
    await act(async () => void result.current.clearPage('files'));
    return calls.filter(({ path }) => path.endsWith('/read')).length;
  }
  const reads: number[] = [];
  // The last one is new, though the count is one that was read before.
  for (const unread of [1, 1, 2, 0, 2]) reads.push(await pollAndVisit(unread));
  // The first 1 is marked and the second is not, being the same count. The 2 is marked; 0 leaves
  // nothing to mark, but makes the following 2 count as new.
  expect(reads).toEqual([1, 1, 2, 2, 3]);
  // No request to mark as read has been answered, so the badge went without waiting.
  expect(result.current.state?.sections).toEqual({});
});

test('only news that arrives while the page is open chimes, and in one tab only', async () => {
  // Counts the tones without sounding them.
  const oscillators = vi.spyOn(OscillatorNode.prototype, 'start').mockImplementation(() => {});
  vi.spyOn(OscillatorNode.prototype, 'stop').mockImplementation(() => {});
  // The minute goes into both the id and the time, so a higher number is later news.
  const news = (minute: number, kind = 'task_assigned') =>
    ({ id: `n${minute}`, kind, created_at: `2026-01-01T10:0${minute}` }) as NotificationRecord;
  // Two hooks with the same item stand for two open tabs that hear the same news.
  function TwoTabs({ item, company = 'first' }: { item: NotificationRecord; company?: string }) {
    useNotificationChime([item], company);
    useNotificationChime([item], company);
    return null;
  }
  // What is already there when the page opens is not news, so this stays silent.
  const { rerender } = await render(<TwoTabs item={news(1)} />);
  // Chat messages make no chime here, though this one is newer.
  await rerender(<TwoTabs item={news(2, 'chat_message')} />);
  // Another company's first item is newer too, but it was there before the switch and counts as
  // old.
  await rerender(<TwoTabs item={news(3)} company="second" />);
  setNotificationSound(false);
  await rerender(<TwoTabs item={news(4)} company="second" />);
  expect(oscillators).not.toHaveBeenCalled();
  setNotificationSound(true);
  await rerender(<TwoTabs item={news(5)} company="second" />);
  // Both hooks had the chance to sound, and the count includes whatever either of them starts.
  expect(oscillators).toHaveBeenCalledTimes(4);
});

test('a call rings for its recipient only, and only a refusal ends the looking', async () => {
  const { result, act } = await renderHook(() => useIncomingCall(ACME_ID, 'me'));
  // The id repeats the recipient, so the result tells whose call was picked.
  const callTo = (recipientId: string) => ({
    id: recipientId,
    type: 'direct_call',
    callStatus: 'ringing',
    recipientId,
  });
  // The other person's call comes first, so taking the first of the list would fail.
  await act(async () => calls[0]?.resolve([callTo('other'), callTo('me')]));
  expect(result.current.incoming?.id).toBe('me');
  window.dispatchEvent(new CustomEvent('velkari:communications', { detail: {} }));
  // A failed connection clears the banner but is no lasting refusal, so the next focus asks again
  // and finds the call.
  await act(async () => calls[1]?.reject(new TypeError('offline')));
  focusWindow();
  await act(async () => calls[2]?.resolve([callTo('me')]));
  expect(result.current.incoming?.id).toBe('me');
  focusWindow();
  // 403 is among the lasting statuses: the hook stops its polling and its listening for news.
  await act(async () => calls[3]?.reject(new ApiError('MODULE_UNAVAILABLE', 'Refused.', 403)));
  focusWindow();
  // The focus before this brought no fifth request.
  expect([result.current.incoming, calls.length]).toEqual([null, 4]);
});
