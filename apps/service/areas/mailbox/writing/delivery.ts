/*
 * Takes a draft to everyone it is addressed to. The draft becomes a letter, which is filed in the
 * sender's sent folder, then in the company's own mailboxes at each address; an address without
 * such a mailbox goes to the outbox. Each filing takes its own copy of the attachments, because
 * the draft's uploads are removed after delivery. The sent copy comes first, since the outbox
 * mails link to its files.
 */
import { randomUUID } from 'node:crypto';
import { findFolder, mailboxesOf, type StoredMailbox } from '#service/areas/mailbox/mailboxes.ts';
import { canSync } from '#service/areas/mailbox/syncing-on-request.ts';
import { contentsOf, fileMessage, newestThreads } from '#service/areas/mailbox/threads.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { letterOf, type StoredDraft } from './drafts.ts';

type Letter = ReturnType<typeof letterOf>;

/**
 * The groups yield the content type, the file ending and the data: `image/png`, `png` and the
 * base64 text.
 */
const PASTED_PICTURE = /\bsrc="data:(image\/(\w+));base64,([^"]*)"/g;

/** Into the sent folder, into the company's own mailboxes, and for all others into the outbox. */
export function deliver(company: CompanyContext, draft: StoredDraft): void {
  const letter = letterOf(company, draft);
  const { mailboxId, kind, sourceMessageId } = draft;
  const isReply = kind === 'reply' || kind === 'reply_all';
  // The links point into the sent copy, so the list stays empty for a mailbox without a sent
  // folder.
  let attachments: { name: string; url: string }[] = [];
  if (findFolder(company, mailboxId, 'sent')) {
    // Only a reply joins the thread of its source. A forward, or a reply whose source is gone, has
    // no thread id here, and `fileMessage` begins a new thread.
    const source =
      isReply && sourceMessageId ? contentsOf(company).find(sourceMessageId) : undefined;
    const { message } = fileMessage(company, mailboxId, {
      ...copyOf(company, letter),
      folder: 'sent',
      threadId: source?.threadId,
    });
    attachments = filesOf(company, mailboxId, message.id);
  }
  const addresses = [...letter.to, ...letter.cc, ...letter.bcc].map(({ address }) => address);
  // An address that stands in both `to` and `cc` is served once.
  for (const address of new Set(addresses)) {
    const mailboxes = mailboxesOf(company)
      .where({ address })
      // What comes while one waits for its consent is there once that is given.
      .filter((one) => canSync(one) || one.status === 'auth_required')
      .filter(({ id }) => findFolder(company, id, 'inbox'));
    for (const mailbox of mailboxes) receive(company, mailbox, letter, isReply);
    // One mailbox that took the letter is enough to keep this address out of the outbox.
    if (mailboxes.length > 0) continue;
    const { from, subject, text, html } = letter;
    const sender = from.name ? `${from.name} <${from.address}>` : from.address;
    const mail = { to: address, from: sender, subject, text, html, attachments };
    sendOut(company, { channel: 'mail', ...mail });
  }
}

/** Where whoever sent the mail finds its files. */
function filesOf(company: CompanyContext, mailboxId: string, messageId: string) {
  const { origin, organizationId } = company;
  const mailbox = `${origin}${API_ROOT}/organizations/${organizationId}/mailboxes/${mailboxId}`;
  return contentsOf(company)
    .get(messageId)
    .attachments.filter(({ inline }) => !inline)
    .map(({ id, filename: name }) => ({
      name,
      url: `${mailbox}/messages/${messageId}/attachments/${id}`,
    }));
}

function receive(
  company: CompanyContext,
  mailbox: StoredMailbox,
  letter: Letter,
  isReply: boolean,
): void {
  // The blind copies are emptied, so that no recipient learns of the others. The sender's thread
  // id means nothing in this mailbox, so a reply looks for its thread by subject and people.
  const { threadId } = fileMessage(company, mailbox.id, {
    ...copyOf(company, letter),
    bcc: [],
    folder: 'inbox',
    threadId: isReply ? findAnsweredThread(company, mailbox.id, letter) : undefined,
  });
  // A mailbox that waits for consent gets the mail, but nobody is notified of it.
  if (!canSync(mailbox)) return;
  // An owned mailbox has one reader and its own notify setting; in a shared one each member has a
  // setting.
  const readers = mailbox.ownerId
    ? [{ userId: mailbox.ownerId, notify: mailbox.notify }]
    : mailbox.members;
  notify(
    company,
    readers.filter((one) => one.notify).map(({ userId }) => userId),
    {
      kind: 'mailbox_new_mail',
      title: letter.subject || letter.from.address,
      link: `email/m/${mailbox.id}/t/${threadId}`,
    },
  );
}

/** The newest thread of that subject in which the sender was addressed. */
function findAnsweredThread(company: CompanyContext, mailboxId: string, { from, subject }: Letter) {
  // Strips repeated reply marks in any case: `Re: RE: Offer` becomes `Offer`.
  const topicOf = (line: string) => line.replace(/^(re:\s*)+/i, '');
  for (const { id, messages } of newestThreads(company, mailboxId)) {
    // A message with the same id as its thread is a filed draft. It was not sent, so it cannot
    // have been answered.
    const isAnswered = messages.some(
      (one) =>
        one.id !== id &&
        topicOf(one.subject) === topicOf(subject) &&
        [...one.to, ...one.cc].some(({ address }) => address === from.address),
    );
    if (isAnswered) return id;
  }
  return undefined;
}

/** Pasted pictures leave as parts of the mail, so that its readers can save and forward them. */
function copyOf({ bytes }: CompanyContext, letter: Letter): Letter {
  const attachments = letter.attachments.map((one) => ({
    ...one,
    content: bytes.copy(one.content),
  }));
  // The number goes on from the files already there: after two attachments the first picture is
  // `picture-3`. `fileMessage` gives every attachment a new id, so the body finds its picture by
  // `source`, not by `id`.
  const html = letter.html.replace(PASTED_PICTURE, (_, contentType, ending, base64) => {
    const id = randomUUID();
    const [filename, source] = [`picture-${attachments.length + 1}.${ending}`, `cid:${id}`];
    const content = bytes.keep(Buffer.from(base64, 'base64'));
    attachments.push({ id, filename, contentType, inline: true, source, content });
    return `src="${source}"`;
  });
  return { ...letter, html, attachments };
}
