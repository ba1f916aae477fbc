/*
 * Signs in an administrator and tries routes that reach a message, using the ids of somebody's
 * personal mail. The same ids go through three mailboxes: the personal one, one that the
 * administrator has just added, and a shared one. Each call has to end in NOT_FOUND, and a last
 * search has to come back empty.
 */
import { expect, test } from 'vitest';
import { sampleId } from '#service/sample/ids.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { contentsOf } from './threads.ts';

const [PERSONAL, SHARED] = [sampleId('mailbox owner'), sampleId('mailbox hello')];

test('no route leads an administrator to personal mail, not even through a mailbox of theirs', async () => {
  const service = await startTestService();
  const admin = await service.signIn('admin');
  // The mail needs an attachment that is not inline, as the file, save and draft calls below use
  // its id.
  const mail = contentsOf(service)
    .where({ mailboxId: PERSONAL })
    .find(({ attachments }) => attachments.some(({ inline }) => !inline));
  if (!mail) throw new Error('The sample has no personal mail with a file.');
  const { id: messageId, threadId } = mail;
  const message = `messages/${messageId}`;
  const attachmentId = mail.attachments.find(({ inline }) => !inline)?.id;
  const file = `${message}/attachments/${attachmentId}`;
  const own = await admin.post<{ mailbox: { id: string } }>(`${COMPANY}/mailboxes/personal/imap`, {
    address: 'admin@sample.example',
    password: 'secret',
  });

  const missing = { code: 'NOT_FOUND' };
  // The administrator can open the mailbox just added, so there the refusal has to come from the
  // message not belonging to it.
  for (const id of [PERSONAL, own.mailbox.id, SHARED]) {
    const root = `${COMPANY}/mailboxes/${id}`;
    // The second argument of `expect` names the path when one of the many calls fails.
    for (const path of [`threads/${threadId}`, `${message}/body`, `${message}/crm`, file])
      await expect(admin.get(`${root}/${path}`), path).rejects.toMatchObject(missing);
    const posts: [string, object][] = [
      [`${file}/save`, {}],
      [`${message}/task`, { name: 'Copy', includeExcerpt: true }],
      [`${message}/ticket`, { subject: 'Copy', includeExcerpt: true }],
      ['ai', { action: 'summarize', messageId }],
      ['ai', { action: 'summarize', threadId }],
    ];
    if (id !== SHARED)
      posts.push(
        ['drafts', { kind: 'forward', sourceMessageId: messageId }],
        ['drafts', { attachments: [{ messageId, attachmentId }] }],
      );
    for (const [path, body] of posts)
      await expect(admin.post(`${root}/${path}`, body), path).rejects.toMatchObject(missing);
  }
  expect(await admin.get(`${COMPANY}/mailboxes/search?q=lobby`)).toEqual({ items: [] });
});
