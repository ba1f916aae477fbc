/*
 * Renders the whole page in a browser and checks what people read when the office cannot open, and
 * what a phone-sized window still does. Failures and answers are staged by spies on the canvas or
 * on `productApi.http`, set before the page renders. The phone tests differ in when they narrow
 * the window, which decides whether the office was ever entered.
 */
import '#core/kit/styles/base.css';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { voiceStore } from '#communications/media/spatial-voice.ts';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { aMemberSession } from './testing/hud-stage.tsx';
import { WorldPage } from './world-page.tsx';

// The spies sit on shared objects, so one left behind would also refuse the next test.
afterEach(() => vi.restoreAllMocks());

/**
 * Works in two steps, so that the table below can hold a failure as data: the spy is set only when
 * the returned function runs inside the test.
 */
const refuseWith = (failure: Error) => () =>
  vi.spyOn(productApi.http, 'response').mockRejectedValue(failure);

function showOffice(session?: WorldSession) {
  const office = {
    organizationId: 'acme',
    worldId: 'hq',
    appearance: { presetId: 'casual' },
  } as const;
  return render(
    <WorldPage
      entry={{ kind: 'live', ...office }}
      session={session}
      exit={{ label: 'Leave', onExit() {} }}
    />,
  );
}

test.each([
  {
    when: 'there is no WebGL',
    arrange: () => vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null),
    advice: 'hardware acceleration',
  },
  {
    when: 'the service is out of reach',
    arrange: refuseWith(new TypeError('Failed to fetch')),
    advice: 'Check your connection',
  },
  {
    when: 'the service is down',
    arrange: refuseWith(new ApiError('REQUEST_FAILED', 'Request failed.', 502)),
    advice: 'Wait a moment',
  },
  {
    when: 'the right to join is gone',
    arrange: refuseWith(new ApiError('FORBIDDEN', 'Not allowed.', 403)),
    advice: 'Ask an administrator',
  },
])('when $when, the page says what to do about that', async ({ arrange, advice }) => {
  arrange();
  await showOffice();
  await expect.element(page.getByRole('alert')).toHaveTextContent(advice);
});

test('no microphone stays open behind the notice for phones', async () => {
  const [width, height] = [innerWidth, innerHeight];
  // Registered before the resize, so the old size returns even when an expectation fails.
  onTestFinished(() => page.viewport(width, height));
  refuseWith(new TypeError('Failed to fetch'))();
  // Rendered wide first: only a page that was entered turns media off when it narrows. Rendered at
  // 390 from the start, the office would not mount and `muted` would stay false.
  await showOffice();
  voiceStore.setState({ enabled: true, context: 'spatial', muted: false });
  await page.viewport(390, height);
  await expect.element(page.getByText('Your office, on a bigger canvas.')).toBeVisible();
  await expect.poll(() => voiceStore.getState().muted).toBe(true);
});

test('on a phone, which shows no office, a host lets in who waits at its door', async () => {
  const [width, height] = [innerWidth, innerHeight];
  onTestFinished(() => page.viewport(width, height));
  // Narrowed before rendering, so the office never mounts and the button can only come from the
  // notice.
  await page.viewport(390, height);
  let waiting = [{ id: 'mara', displayName: 'Mara' }];
  // One fake answers every path with the list. The decision empties it, so any later request no
  // longer finds Mara.
  vi.spyOn(productApi.http, 'request').mockImplementation(async (path) => {
    if (path.endsWith('/mara/decide')) waiting = [];
    return waiting;
  });
  await showOffice(aMemberSession());
  await page.getByRole('button', { name: 'Approve' }).click();
  await expect.element(page.getByText('Mara')).not.toBeInTheDocument();
  expect(waiting).toEqual([]);
});
