/*
 * Describes how mailboxes are connected, set up, shared and disconnected, for personal and company
 * mailboxes alike. The bodies come from the shared request schemas, and the answers are types
 * only. An OAuth connection starts with a call that gives an authorizeUrl and ends with the
 * complete call, while an IMAP one takes the login directly.
 */
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { version } from '#contracts/fields.ts';
import type { ImapSettings } from './mailbox-fields.ts';
import type { CompanyMailbox, CompanyMailboxList, Mailbox } from './mailboxes.ts';
import {
  AddressBody,
  CompanyMailboxCreate,
  CompanyMailboxMembers,
  CompanyMailboxUpdate,
  ConnectionRequest,
  EmptyBody,
  MailboxSettings,
  OAuthCompletion,
  PersonalImapConnect,
} from './requests.ts';

export interface ImapDiscovery {
  found: boolean;
  source: string | null;
  settings: ImapSettings | null;
}

/**
 * The mailbox is already named by the path, so only the login is picked. The picked schema stays
 * strict and refuses an address sent along.
 */
const ImapLogin = PersonalImapConnect.pick({ password: true, manual: true });
const startsOAuth = takes(EmptyBody).gives<{ authorizeUrl: string }>();

/**
 * The version is handed to seeing, apart from the body, since MailboxSettings and
 * CompanyMailboxMembers are strict and have no such field.
 */
export const ACCOUNT_CALLS = {
  'POST mailboxes/personal/oauth/:provider/start': startsOAuth,
  'POST mailboxes/oauth/complete': takes(OAuthCompletion).gives<{
    mailbox: Mailbox;
    returnTo: 'admin' | 'mailbox';
  }>(),
  'POST mailboxes/imap/discover': takes(AddressBody).gives<ImapDiscovery>(),
  'POST mailboxes/personal/imap': takes(PersonalImapConnect).gives<{ mailbox: Mailbox }>(),
  'POST mailboxes/:mailboxId/connect/oauth/start': startsOAuth,
  'POST mailboxes/:mailboxId/connect/imap': takes(ImapLogin).gives<Unread>(),
  'POST mailboxes/:mailboxId/disconnect': takes(EmptyBody).gives<Unread>(),
  'PATCH mailboxes/:mailboxId/settings': seeing(
    { version },
    takes(MailboxSettings).gives<Unread>(),
  ),

  'GET mailboxes/company': gives<CompanyMailboxList>(),
  'POST mailboxes/company': takes(CompanyMailboxCreate).gives<Unread>(),
  'PATCH mailboxes/company/:mailboxId': takes(CompanyMailboxUpdate).gives<CompanyMailbox>(),
  'PUT mailboxes/company/:mailboxId/members': seeing(
    { version },
    takes(CompanyMailboxMembers).gives<Unread>(),
  ),
  'POST mailboxes/company/:mailboxId/request-connection': takes(ConnectionRequest).gives<Unread>(),
  'POST mailboxes/company/:mailboxId/oauth/start': startsOAuth,
  'POST mailboxes/company/:mailboxId/imap': takes(ImapLogin).gives<CompanyMailbox>(),
  'POST mailboxes/company/:mailboxId/disconnect': takes(EmptyBody).gives<Unread>(),
  'POST mailboxes/company/:mailboxId/archive': takes(EmptyBody).gives<Unread>(),
};
export type AccountCalls = typeof ACCOUNT_CALLS;
