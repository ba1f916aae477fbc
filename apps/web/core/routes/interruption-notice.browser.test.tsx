/*
 * Checks in a browser that an interruption is told once, by the notice, while the page and what
 * was typed in it stay. Two tests build on `interrupt`, which refuses the second load of a list
 * under an open form. The others mount the notice with less around it and set the store by hand,
 * refuse a first load or answer a request with a 401. Signing in is observed through the session
 * store, whose `me` ends the interruption.
 */
import { MemoryRouter } from 'react-router';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { useInterruption } from '#core/session/interruption.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { memberOf, personWith } from '#core/session/testing/people.ts';
import { InterruptionNotice } from './interruption-notice.tsx';

afterEach(() => {
  vi.restoreAllMocks();
  // The store outlives a render, so a member set by one test would still be signed in during the
  // next.
  useSessionStore.setState(useSessionStore.getInitialState());
});

/** A list whose second load is refused, with a half-written form over it. */
async function interrupt(failure: Error) {
  // The answers given once are used up in order, before the lasting one below: load one succeeds,
  // load two fails, and from the third on the title is a new one.
  const load = vi.fn().mockResolvedValueOnce('Leave').mockRejectedValueOnce(failure);
  load.mockResolvedValue('Leave, as it is now');
  function Part() {
    const resource = useResource<string>(load, []);
    return (
      <>
        <button type="button" onClick={resource.reload}>
          Refresh
        </button>
        <ResourceView resource={resource} keep>
          {(title) => (
            <ConfirmDialog title={title} onConfirm={() => {}} onClose={() => {}}>
              <input aria-label="Reason" data-autofocus />
            </ConfirmDialog>
          )}
        </ResourceView>
      </>
    );
  }
  // Set before the render, because the notice takes a later change of `me` for a new sign-in and
  // would end the interruption.
  useSessionStore.setState({ status: 'ready', me: personWith([memberOf()]) });
  await render(
    <MemoryRouter>
      <Part />
      <InterruptionNotice />
    </MemoryRouter>,
  );
  await page.getByLabelText('Reason').fill('A wedding');
  // Clicked through the DOM, since the dialog lies over the button and a pointer could not reach
  // it. This also leaves the focus in the field, as a real click would not.
  const refresh = page.getByRole('button', { name: 'Refresh' }).element();
  if (refresh instanceof HTMLElement) refresh.click();
}

test('after the end of a session one signs in over the half-written form, which stays', async () => {
  // Another object than the one `interrupt` puts into the store: the notice's effect compares `me`
  // by identity, so even an equal person counts as a change.
  const me = personWith([memberOf()]);
  vi.spyOn(productApi.auth, 'signIn').mockResolvedValue({ csrf: 'new' } as never);
  vi.spyOn(productApi.auth, 'session').mockResolvedValue({ csrf: 'new' } as never);
  vi.spyOn(productApi.me, 'get').mockResolvedValue(me);
  await interrupt(new ApiError('AUTHENTICATION_REQUIRED', '', 401));
  await expect.element(page.getByText('Your session has ended')).toBeVisible();
  // The notice has the role "status". An alert would mean that the refused part gives the reason a
  // second time.
  expect(page.getByRole('alert').query()).toBeNull();

  // By keyboard, though the form holds the focus.
  await userEvent.keyboard('{Tab}{Tab}{Tab}{Enter}');
  await page.getByLabelText('Password').fill('secret');
  await userEvent.keyboard('{Enter}');
  // This title comes from the third load, so the part has asked again by itself after the sign-in.
  await expect.element(page.getByText('Leave, as it is now')).toBeVisible();
  await expect.element(page.getByLabelText('Reason')).toHaveValue('A wedding');
  expect(page.getByText('Your session has ended').query()).toBeNull();
  // The focus has to come back into the form's dialog once the sign-in dialog and the notice are
  // gone, or keyboard users would lose their place.
  await expect.element(page.getByRole('button', { name: 'Confirm' })).toHaveFocus();
});

test('from a button the next Tab leads to the notice, and from its own back', async () => {
  await render(
    <MemoryRouter>
      <button type="button">Save</button>
      <input aria-label="Name" />
      <InterruptionNotice />
    </MemoryRouter>,
  );
  page.getByRole('button', { name: 'Save' }).element().focus();
  // Put into the store directly, so that no request has to fail, and only after the button has the
  // focus, from which the way to the notice starts.
  useInterruption.setState({ shown: 'withdrawn' });
  await expect.element(page.getByText('You no longer have access')).toBeVisible();
  await userEvent.tab();
  // The notice itself is the first stop, before its button. Its `tabIndex` of -1 takes it out of
  // the usual Tab order, so the focus is moved there by script.
  await expect.element(page.getByRole('status')).toHaveFocus();
  await userEvent.tab();
  await expect.element(page.getByRole('button', { name: 'OK' })).toHaveFocus();
  await userEvent.tab();
  // Past its last button the notice gives the focus back to where it came from, and the usual
  // order goes on from there to "Name".
  await expect.element(page.getByRole('button', { name: 'Save' })).toHaveFocus();
  await userEvent.tab();
  await expect.element(page.getByLabelText('Name')).toHaveFocus();
});

// The two failures differ in kind: a 403 is an answer from the server, while a `TypeError` is what
// `fetch` throws when no answer comes.
test.each([
  { failure: new ApiError('FORBIDDEN', '', 403), says: 'You no longer have access' },
  { failure: new TypeError('offline'), says: 'Velkari cannot be reached' },
])('a page that can no longer be refreshed stays, and "$says" is said once', async (given) => {
  await interrupt(given.failure);
  await expect.element(page.getByText(given.says)).toBeVisible();
  await expect.element(page.getByLabelText('Reason')).toHaveValue('A wedding');
  expect(page.getByRole('alert').query()).toBeNull();
});

test('a part that has not loaded yet leaves the reason to the frame, and loads after signing in', async () => {
  const ended = new ApiError('AUTHENTICATION_REQUIRED', '', 401);
  // The refusal comes first although it is set last, because answers given once go before the
  // lasting one.
  const load = vi.fn().mockResolvedValue('Leave').mockRejectedValueOnce(ended);
  function Part() {
    const resource = useResource<string>(load, []);
    return <ResourceView resource={resource}>{(title) => title}</ResourceView>;
  }
  await render(
    <MemoryRouter>
      <InterruptionNotice />
      <Part />
    </MemoryRouter>,
  );
  await expect.element(page.getByText('Your session has ended')).toBeVisible();
  // Without an earlier value there is nothing to keep, so the part offers a new try and leaves the
  // reason to the notice.
  await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
  expect(page.getByRole('alert').query()).toBeNull();
  // Stands for a sign-in made anywhere. "Try again" is not pressed: the change in the session
  // alone has to bring the part back.
  useSessionStore.setState({ status: 'ready', me: personWith([memberOf()]) });
  await expect.element(page.getByText('Leave')).toBeVisible();
});

test('whatever asks after the end of a session, the frame offers to sign in', async () => {
  const refusal = { error: { code: 'SESSION_EXPIRED' } };
  await render(
    <MemoryRouter>
      <InterruptionNotice />
    </MemoryRouter>,
  );
  // Only `fetch` is replaced, so the refusal passes through the real client and its `onFailure`
  // hook, with no resource involved.
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(Response.json(refusal, { status: 401 }));
  await productApi.request('product/me', {}).catch(() => {});
  await expect.element(page.getByRole('button', { name: 'Sign in' })).toBeVisible();
});
