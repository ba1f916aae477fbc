/*
 * Defines how a company's mailboxes and folders are stored, and creates and finds them. Folders
 * are records of their own that point to their mailbox by id, so a new mailbox is complete only
 * once its folders have been added after it. Lookups go by a folder's special use and not by its
 * name.
 */
import { randomUUID } from 'node:crypto';
import type { FolderSpecialUse, MailFolder } from '#contracts/mailbox/mail.ts';
import type { Mailbox, MailboxMember } from '#contracts/mailbox/mailboxes.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredMailbox
  extends Pick<
    Mailbox,
    | 'id'
    | 'address'
    | 'displayName'
    | 'provider'
    | 'status'
    | 'connection'
    | 'sync'
    | 'signatureHtml'
    | 'signatureEnabled'
  > {
  /** The account whose personal mailbox it is; null for the company's. */
  ownerId: string | null;
  /** The owner's choice; members have their own. */
  notify: boolean;
  members: MailboxMember[];
  /**
   * The account that is asked to connect the mailbox, or null when nobody is.
   */
  connectUserId: string | null;
  /**
   * Compared with the sender's address in lower case, so an entry has to be in lower case to
   * match.
   */
  trustedSenders: string[];
}

/**
 * The unread count is left out because it is counted anew whenever folders are listed.
 */
export interface StoredFolder extends Omit<MailFolder, 'unreadCount'> {
  mailboxId: string;
}

export const mailboxesOf = companyCollection<StoredMailbox>('mailboxes');
export const mailFoldersOf = companyCollection<StoredFolder>('mail-folders', {
  indexes: [['mailboxId']],
});

const FIRST_FOLDERS = ['inbox', 'starred', 'sent', 'drafts', 'archive', 'spam', 'trash'] as const;

/** With the usual folders, and waiting to be connected unless the fields say otherwise. */
export function createMailbox(
  company: CompanyContext,
  fields: Pick<StoredMailbox, 'address' | 'provider' | 'ownerId'> & Partial<StoredMailbox>,
): StoredMailbox {
  // `fields` comes last and wins over each default, even the `id`. A key given as undefined would
  // replace its default too.
  const mailbox = mailboxesOf(company).save({
    id: randomUUID(),
    displayName: '',
    status: 'pending',
    connection: { state: 'none', lastErrorCode: null },
    sync: { phase: 'idle', lastSuccessAt: null, lastErrorCode: null },
    signatureHtml: '',
    signatureEnabled: false,
    notify: true,
    members: [],
    connectUserId: null,
    trustedSenders: [],
    ...fields,
  });
  for (const use of FIRST_FOLDERS) {
    const kind = use === 'starred' ? 'label' : 'folder';
    addFolder(company, mailbox.id, { name: use.toUpperCase(), kind, specialUse: use });
  }
  return mailbox;
}

/**
 * A name alone gives a selectable folder at the top level with the special use `custom`.
 */
export function addFolder(
  company: CompanyContext,
  mailboxId: string,
  fields: Pick<StoredFolder, 'name'> & Partial<StoredFolder>,
): StoredFolder {
  return mailFoldersOf(company).save({
    id: randomUUID(),
    mailboxId,
    kind: 'folder',
    specialUse: 'custom',
    selectable: true,
    parentId: null,
    ...fields,
  });
}

export function findFolder(
  company: CompanyContext,
  mailboxId: string,
  specialUse: FolderSpecialUse,
): StoredFolder | undefined {
  // Several folders can be `custom`; for that use this is merely the first of them.
  return mailFoldersOf(company).where({ mailboxId, specialUse })[0];
}

/**
 * For callers that cannot go on without the folder: they get a refusal instead of undefined.
 */
export function folderFor(
  company: CompanyContext,
  mailboxId: string,
  specialUse: FolderSpecialUse,
): StoredFolder {
  const folder = findFolder(company, mailboxId, specialUse);
  if (!folder) throw conflict('FOLDER_MISSING', `This mailbox has no ${specialUse} folder.`);
  return folder;
}
