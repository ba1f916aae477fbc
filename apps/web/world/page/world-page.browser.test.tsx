import '#core/kit/styles/base.css';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { WorldPage } from './world-page.tsx';

afterEach(() => vi.restoreAllMocks());

const refuseWith = (failure: Error) => () =>
  vi.spyOn(productApi.http, 'request').mockRejectedValue(failure);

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
  const office = {
    organizationId: 'acme',
    worldId: 'hq',
    appearance: { presetId: 'casual' },
  } as const;
  await render(
    <WorldPage entry={{ kind: 'live', ...office }} exit={{ label: 'Leave', onExit() {} }} />,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent(advice);
});
