/*
 * Serves the calls by which members connect a mailbox, disconnect it and change its settings. A
 * mailbox is connected either through a provider's consent page, where the flow is started,
 * answered in the browser and then completed by its id, or by an IMAP login. Both ways exist for a
 * new personal mailbox and for one that is already there and open to connect. Answers go through
 * mailboxFor, which shows the mailbox as the caller may see it.
 */
import { ACCOUNT_CALLS } from '#contracts/mailbox/account-calls.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { expiredPage } from '#service/areas/consent/consent-page.ts';
import {
  mailboxFor,
  openMailbox,
  settingsVersion,
  usesMail,
} from '#service/areas/mailbox/mailbox-access.ts';
import { mailboxesOf, type StoredMailbox } from '#service/areas/mailbox/mailboxes.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { demand } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';
import {
  connectByPassword,
  connectPersonal,
  cutOff,
  demandRoomForPersonal,
  openToConnect,
  tryImapLogin,
} from './connecting.ts';
import {
  completeFlow,
  FLOW_ANSWER_PATH,
  startFlow,
  takeProviderAnswer,
} from './provider-consent.ts';
import { discoverServers } from './server-discovery.ts';

export function serveAccounts({ company, local }: AreaHost): void {
  const serve = serving(company, ACCOUNT_CALLS);

  serve('POST mailboxes/personal/oauth/:provider/start', usesMail, (c, { provider }) => {
    demand(c.var, 'mailbox.create');
    // Asked before the flow starts, so nobody goes through the consent page for a mailbox there is
    // no room for.
    demandRoomForPersonal(c.var);
    return startFlow(c.var, { provider });
  });

  serve('POST mailboxes/:mailboxId/connect/oauth/start', usesMail, (c, { mailboxId }) =>
    startFlow(c.var, openToConnect(c.var, mailboxId)),
  );

  // The provider sends the browser here. Without a page to return to, the flow can't go on, and
  // the answer is 410.
  local.get(FLOW_ANSWER_PATH, (c) => {
    const returnPage = takeProviderAnswer(c.var, c.req.query());
    return returnPage ? c.redirect(returnPage) : c.html(expiredPage(), 410);
  });

  serve('POST mailboxes/oauth/complete', usesMail, (c, { input }) => {
    const { mailbox, returnTo } = completeFlow(c.var, input.flowId);
    return { mailbox: connectedFor(c.var, mailbox), returnTo };
  });

  serve('POST mailboxes/imap/discover', usesMail, (c, { input }) => {
    demand(c.var, 'mailbox.create');
    return { found: true, source: 'autoconfig', settings: discoverServers(input.address) };
  });

  serve('POST mailboxes/personal/imap', usesMail, (c, { input }) => {
    const { address, displayName, manual } = input;
    demand(c.var, 'mailbox.create');
    // The login is tried before the mailbox is made, and its result is not used, so only an error
    // thrown here stops the connecting. Servers given by hand win over those found from the
    // address.
    tryImapLogin({ ...input, manual: manual ?? discoverServers(address) });
    const mailbox = connectPersonal(c.var, { address, displayName, provider: 'imap' });
    return { mailbox: mailboxFor(c.var, mailbox) };
  });

  serve('POST mailboxes/:mailboxId/connect/imap', usesMail, (c, { mailboxId, input }) => ({
    mailbox: connectedFor(c.var, connectByPassword(c.var, mailboxId, input)),
  }));

  serve('POST mailboxes/:mailboxId/disconnect', usesMail, (c, { mailboxId }) => {
    const mailbox = openMailbox(c.var, mailboxId, 'manage');
    // A mailbox without an owner belongs to the company, and the right to manage it is not enough
    // here.
    if (!mailbox.ownerId) throw forbidden('An administrator disconnects a company mailbox.');
    return mailboxFor(c.var, cutOff(c.var, mailbox, 'disconnected'));
  });

  serve(
    'PATCH mailboxes/:mailboxId/settings',
    usesMail,
    (c, { mailboxId, input: { notify, ...identity }, seen }) => {
      // Anybody who can open the mailbox may change their own notify. Any other field needs the
      // right to manage, so sending only notify asks for no more than access.
      const mailbox = openMailbox(
        c.var,
        mailboxId,
        Object.keys(identity).length > 0 ? 'manage' : undefined,
      );
      // Compared before the update, so that a change made since the caller last looked is not
      // overwritten.
      refuseUnseen({ version: settingsVersion(mailbox) }, seen);
      // Only a missing notify means no change; false is a choice and is stored.
      const choice = notify === undefined ? {} : notifyChoice(c.var, mailbox, notify);
      return mailboxFor(c.var, mailboxesOf(c.var).update(mailboxId, { ...identity, ...choice }));
    },
  );
}

/** Who was only asked to connect a mailbox sees it this last time. */
function connectedFor(caller: MemberContext, mailbox: StoredMailbox): Mailbox {
  // The caller is put in as the one asked to connect on a copy only, so that mailboxFor still
  // shows the mailbox. The stored record stays as it is, and the next line takes the mark out of
  // the answer.
  const seen = mailboxFor(caller, { ...mailbox, connectUserId: caller.account.id });
  return { ...seen, connectUser: null, connectRequestedFromYou: false };
}

function notifyChoice(
  { account }: MemberContext,
  { ownerId, members }: StoredMailbox,
  notify: boolean,
) {
  // An owned mailbox has one setting, kept on the mailbox itself.
  if (ownerId) return { notify };
  // A shared one keeps it for each member: if the second of two turns it off, the first entry
  // stays as it was. For a caller who is not among the members nothing changes.
  return { members: members.map((one) => (one.userId === account.id ? { ...one, notify } : one)) };
}
