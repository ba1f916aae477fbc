/*
 * Runs the attachment hook on a real reply draft, with fetch replaced by a stub whose answers the
 * test releases one by one. It checks the order of queued files, the limit per mode, and that a
 * refusal outlasts later choices while uploads are still running.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import { type WorkspaceContextValue, WorkspaceProvider } from '#core/session/workspace.tsx';
import type { ComposerMode } from './reply-drafts.ts';
import { useAttachments } from './use-attachments.ts';
import { useReplyDraft } from './use-reply-draft.ts';

const WORKSPACE = { organizationId: 'acme', me: { user: { id: 'me' } } } as WorkspaceContextValue;
const DETAIL = { conversation: { id: 'talk' }, abilities: {} } as ConversationDetail;

test('files chosen while others upload follow them, and fill only their own mode', async () => {
  const answers: (() => void)[] = [];
  // The file called 'bad' is refused at once. Any other waits until its entry in answers is
  // called, and then gets its own name as id.
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    const { name: id } = JSON.parse(String(body));
    if (id === 'bad') return new Response('', { status: 400 });
    await new Promise<void>((resolve) => answers.push(resolve));
    return Response.json({ id });
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  const { result, rerender, act } = await renderHook(
    (mode: ComposerMode = 'reply') => useAttachments(DETAIL, mode, useReplyDraft('talk')),
    { wrapper: (props) => <WorkspaceProvider value={WORKSPACE} {...props} /> },
  );
  const add = (names: string) =>
    act(() => result.current.add(names.split(' ').map((name) => new File(['.'], name))));
  const staged = () => result.current.staged.map(({ id }) => id).join(' ');

  await add('bad 1 2 3 4 5 6 7 8');
  await expect.poll(() => result.current.errors.length).toBe(1);
  // Eight files are still expected here, so 9 and 10 fill the reply and 11 is left out.
  await add('9 10 11');
  await rerender('note');
  await add('a b');
  // Uploads run one after another, so a single answer waits at a time and polling has to release
  // them in turn.
  await expect
    .poll(() => {
      answers.pop()?.();
      return result.current.isUploading;
    })
    .toBe(false);
  expect(staged()).toBe('a b');
  expect(result.current.errors).toHaveLength(1);
  await rerender('reply');
  expect(staged()).toBe('1 2 3 4 5 6 7 8 9 10');
});
