/*
 * Serves the reading side of mail: mailboxes, folders, threads, searches, bodies and attachments,
 * along with sync requests, actions and trusted senders. Each route passes `usesMail` first.
 * Routes for a single mailbox then enter through `openMailbox`, which names the right they need,
 * and look up threads and messages together with the mailbox id. That pairing keeps an id from
 * another mailbox from being served under a right that was checked for this one.
 */
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { READING_CALLS } from '#contracts/mailbox/reading-calls.ts';
import {
  accessTo,
  mailboxFor,
  openMailbox,
  ownMailboxes,
  PROVIDERS,
  usesMail,
} from '#service/areas/mailbox/mailbox-access.ts';
import { mailboxesOf, mailFoldersOf } from '#service/areas/mailbox/mailboxes.ts';
import { canSync, queueSync } from '#service/areas/mailbox/syncing-on-request.ts';
import { countUnread, placeThread } from '#service/areas/mailbox/thread-places.ts';
import { attachmentIn, messageIn, threadIn, threadsOf } from '#service/areas/mailbox/threads.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';
import { bodyFor } from './message-body.ts';
import { applyAction } from './thread-actions.ts';
import { hitsIn, listThreads, rowMaker } from './thread-lists.ts';

export function serveReading(host: AreaHost): void {
  serveMailboxes(host);
  serveThreads(host);
  serveMessages(host);
}

function serveMailboxes({ company }: AreaHost): void {
  const serve = serving(company, READING_CALLS);

  serve('GET mailboxes', usesMail, (c) => {
    const own = ownMailboxes(c.var);
    // Pending mailboxes count towards the limit, archived and disconnected ones do not: two
    // pending and one archived give 2. The limit is only reported here, not enforced.
    const used = own.filter(
      ({ ownerId, status }) => ownerId && status !== 'archived' && status !== 'disconnected',
    ).length;
    return {
      mailboxes: own.map((mailbox) => mailboxFor(c.var, mailbox)),
      providers: PROVIDERS,
      limits: { personal: { used, max: MAILBOX_LIMITS.defaultPersonalAccountsPerUser } },
    };
  });

  // Has to be registered before `mailboxes/:mailboxId`, which would take "search" for an id.
  serve('GET mailboxes/search', usesMail, (c, { input }) => {
    // `ownMailboxes` also holds those that merely wait for the caller to connect them; the `read`
    // flag sorts these out. Company mailboxes that the caller reaches only as administrator are
    // not in that list, so they are not searched.
    const readable = ownMailboxes(c.var).filter(
      (one) => one.status !== 'archived' && accessTo(c.var, one)?.read,
    );
    return { items: hitsIn(c.var, readable, input) };
  });

  // Names no right, so somebody who is only asked to connect the mailbox can see its description
  // too.
  serve('GET mailboxes/:mailboxId', usesMail, (c, { mailboxId }) =>
    mailboxFor(c.var, openMailbox(c.var, mailboxId)),
  );

  serve('POST mailboxes/:mailboxId/sync', usesMail, (c, { mailboxId }) => {
    const mailbox = openMailbox(c.var, mailboxId, 'read');
    // Comes first, so that the caller hears about reconnecting and not the general refusal below.
    if (mailbox.status === 'auth_required')
      throw conflict('AUTH_REQUIRED', 'Reconnect this mailbox.');
    if (!canSync(mailbox))
      throw conflict('MAILBOX_NOT_CONNECTED', 'This mailbox is not connected.');
    queueSync(c.var, mailboxId);
    // Says that the sync is queued, not that new mail has arrived.
    return { queued: true as const };
  });

  serve('GET mailboxes/:mailboxId/folders', usesMail, (c, { mailboxId }) =>
    foldersFor(c.var, openMailbox(c.var, mailboxId, 'read').id),
  );

  serve(
    'PUT mailboxes/:mailboxId/folders/:folderId/special-use',
    usesMail,
    (c, { mailboxId, folderId, input: { specialUse } }) => {
      openMailbox(c.var, mailboxId, 'manage');
      const folders = mailFoldersOf(c.var);
      // The right to manage was checked for the mailbox in the path, so a folder of another
      // mailbox has to be turned down here.
      if (folders.get(folderId).mailboxId !== mailboxId) throw notFound();
      // The use is taken from its present holder before it is given away, so that `findFolder` has
      // one answer. If A is the trash and B is chosen, A becomes `custom` and then B the trash.
      // The chosen folder may itself be among those cleared, which is why its update has to come
      // after the loop.
      for (const { id } of folders.where({ mailboxId, specialUse }))
        folders.update(id, { specialUse: 'custom' });
      folders.update(folderId, { specialUse });
      // Another trash or spam folder hides other mail.
      for (const thread of threadsOf(c.var).where({ mailboxId })) placeThread(c.var, thread);
      return foldersFor(c.var, mailboxId);
    },
  );
}

function foldersFor(company: CompanyContext, mailboxId: string) {
  // Counted on each call, so the answer after a change of special use already reflects the threads
  // that were placed anew.
  const folders = mailFoldersOf(company).where({ mailboxId });
  return {
    folders: folders.map((folder) => ({ ...folder, unreadCount: countUnread(company, folder) })),
  };
}

function serveThreads({ company }: AreaHost): void {
  const serve = serving(company, READING_CALLS);

  serve('GET mailboxes/:mailboxId/threads', usesMail, (c, { mailboxId, input }) =>
    listThreads(c.var, openMailbox(c.var, mailboxId, 'read').id, input),
  );

  serve('GET mailboxes/:mailboxId/search', usesMail, (c, { mailboxId, input: { q, limit } }) => {
    // Called for its refusal alone, as the lists below take the id as it is given.
    openMailbox(c.var, mailboxId, 'read');
    // What was thrown away takes no place from the rest.
    const items = (['all', 'spam', 'trash'] as const).flatMap(
      (view) => listThreads(c.var, mailboxId, { q, limit, view }).items,
    );
    // A thread found in several views is kept once, at its first place. With a limit of 3, a and b
    // from `all` and b, c and d from `spam` give a, b, c.
    return { items: [...new Map(items.map((one) => [one.id, one])).values()].slice(0, limit) };
  });

  serve('GET mailboxes/:mailboxId/threads/:threadId', usesMail, (c, { mailboxId, threadId }) => {
    const mailbox = mailboxFor(c.var, openMailbox(c.var, mailboxId, 'read'));
    const thread = threadIn(c.var, mailboxId, threadId);
    return { thread: rowMaker(c.var, mailboxId)(thread), messages: thread.messages, mailbox };
  });

  // `organize` needs a member or manager and a mailbox that is not archived, so a viewer cannot
  // act on threads.
  serve('POST mailboxes/:mailboxId/actions', usesMail, (c, { mailboxId, input, seen }) => ({
    updated: applyAction(c.var, openMailbox(c.var, mailboxId, 'organize').id, input, seen.newestAt),
  }));
}

function serveMessages({ company }: AreaHost): void {
  const serve = serving(company, READING_CALLS);

  serve(
    'GET mailboxes/:mailboxId/messages/:messageId/body',
    usesMail,
    (c, { mailboxId, messageId, input }) => {
      // Opened before the message is looked up, so a caller without `read` is refused before any
      // content is fetched.
      const { trustedSenders } = openMailbox(c.var, mailboxId, 'read');
      const { message, content } = messageIn(c.var, mailboxId, messageId);
      const trustedSender = trustedSenders.includes(message.from.address.toLowerCase());
      // A trusted sender's pictures show at once. For others, `images=1` shows them for this
      // request only, and nothing is stored.
      return bodyFor(c.var, content, {
        trustedSender,
        showsImages: trustedSender || input.images === '1',
      });
    },
  );

  // Answers with a download and does not go through `serve`, so the method, the path and the
  // guards are spelled out here.
  company.get(
    '/mailboxes/:mailboxId/messages/:messageId/attachments/:attachmentId',
    ...usesMail,
    (c) => {
      const { mailboxId, messageId, attachmentId } = c.req.param();
      openMailbox(c.var, mailboxId, 'read');
      const { filename, contentType, content } = attachmentIn(
        c.var,
        mailboxId,
        messageId,
        attachmentId,
      );
      return download(c, { name: filename, type: contentType, content });
    },
  );

  // Trust counts for all who read the mailbox, so a viewer does not give it.
  serve('POST mailboxes/:mailboxId/trusted-senders', usesMail, (c, { mailboxId, input }) => {
    const { trustedSenders } = openMailbox(c.var, mailboxId, 'organize');
    // The set keeps an address from being stored twice, so trusting the same sender again changes
    // nothing.
    mailboxesOf(c.var).update(mailboxId, {
      trustedSenders: [...new Set([...trustedSenders, input.address])],
    });
    return { trusted: true as const };
  });

  serve(
    'DELETE mailboxes/:mailboxId/trusted-senders/:address',
    usesMail,
    (c, { mailboxId, address }) => {
      const { trustedSenders } = openMailbox(c.var, mailboxId, 'organize');
      mailboxesOf(c.var).update(mailboxId, {
        trustedSenders: trustedSenders.filter((one) => one !== address.toLowerCase()),
      });
      return { trusted: false as const };
    },
  );
}
