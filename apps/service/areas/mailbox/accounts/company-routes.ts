/*
 * Serves the administration's calls for the company's mailboxes, from creating them and keeping
 * their members to connecting and archiving them. Each route stands behind the two guards in
 * administers. Routes that name a mailbox fetch it through open, which turns down personal and
 * archived ones, and then change the record here or hand it to the connecting and consent
 * functions. Apart from the list and the start of a provider flow, the answers are rows built by
 * rowFor from the record as it was just saved.
 */
import { ACCOUNT_CALLS } from '#contracts/mailbox/account-calls.ts';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import type { CompanyMailbox, MailboxMember } from '#contracts/mailbox/mailboxes.ts';
import { mailboxFor, PROVIDERS, settingsVersion } from '#service/areas/mailbox/mailbox-access.ts';
import {
  createMailbox,
  mailboxesOf,
  type StoredMailbox,
} from '#service/areas/mailbox/mailboxes.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { requireMember } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid, notFound } from '#service/frame/refusals.ts';
import { requires, requiresModule } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';
import { logAudit } from '#service/records/audit.ts';
import { connectByPassword, cutOff, demandUnarchived } from './connecting.ts';
import { startFlow } from './provider-consent.ts';

const MAX = MAILBOX_LIMITS.defaultCompanyAccounts;
const administers: [ReturnType<typeof requires>, ReturnType<typeof requires>] = [
  requires('mailbox.admin'),
  requiresModule('module.mailbox'),
];

export function serveCompanyMailboxes({ company }: AreaHost): void {
  const serve = serving(company, ACCOUNT_CALLS);

  serve('GET mailboxes/company', administers, (c) => {
    const items = companyMailboxes(c.var).map((mailbox) => rowFor(c.var, mailbox));
    // The count covers the listed rows, so disconnected mailboxes take a place while archived ones
    // do not: three active, one disconnected and two archived make 4 used.
    return { items, providers: PROVIDERS, limits: { company: { used: items.length, max: MAX } } };
  });

  // connectUserId is kept apart from the fields, because askToConnect sets it together with the
  // notification.
  serve('POST mailboxes/company', administers, (c, { input: { connectUserId, ...fields } }) => {
    // Both checks below use this list, so an archived mailbox blocks neither its address nor a
    // place.
    const others = companyMailboxes(c.var);
    if (others.some(({ address }) => address === fields.address))
      throw conflict('MAILBOX_EXISTS', 'The company has this mailbox already.');
    if (others.length >= MAX)
      throw conflict('MAILBOX_LIMIT_REACHED', 'No further mailbox can be added.');
    // With no earlier members to excuse, each person listed has to pass requireMember.
    demandColleagues(c.var, fields.members, []);
    const mailbox = createMailbox(c.var, { ...fields, ownerId: null });
    logAudit(c.var, 'mailbox.created', `mailbox:${mailbox.id}`, mailbox.address);
    return rowFor(c.var, connectUserId ? askToConnect(c.var, mailbox, connectUserId) : mailbox);
  });

  serve('PATCH mailboxes/company/:mailboxId', administers, (c, { mailboxId, input }) =>
    rowFor(c.var, mailboxesOf(c.var).update(open(c.var, mailboxId).id, input)),
  );

  serve(
    'PUT mailboxes/company/:mailboxId/members',
    administers,
    (c, { mailboxId, input, seen }) => {
      const mailbox = open(c.var, mailboxId);
      // The member list is replaced as a whole. Without comparing the version that the caller saw,
      // a list drawn up earlier could undo somebody else's change.
      refuseUnseen({ version: settingsVersion(mailbox) }, seen);
      const { members, address } = mailbox;
      demandColleagues(c.var, input.members, members);
      logAudit(c.var, 'mailbox.members_changed', `mailbox:${mailboxId}`, address);
      return rowFor(c.var, mailboxesOf(c.var).update(mailboxId, input));
    },
  );

  serve(
    'POST mailboxes/company/:mailboxId/request-connection',
    administers,
    (c, { mailboxId, input }) =>
      rowFor(c.var, askToConnect(c.var, open(c.var, mailboxId), input.userId)),
  );

  serve('POST mailboxes/company/:mailboxId/oauth/start', administers, (c, { mailboxId }) =>
    startFlow(c.var, open(c.var, mailboxId), 'admin'),
  );

  // connectByPassword takes only the id and loads the mailbox again through openToConnect, so the
  // administrator has to pass that access check too. Opening it here first keeps personal
  // mailboxes out.
  serve('POST mailboxes/company/:mailboxId/imap', administers, (c, { mailboxId, input }) =>
    rowFor(c.var, connectByPassword(c.var, open(c.var, mailboxId).id, input)),
  );

  serve('POST mailboxes/company/:mailboxId/disconnect', administers, (c, { mailboxId }) =>
    rowFor(c.var, cutOff(c.var, open(c.var, mailboxId), 'disconnected')),
  );

  // Archiving is final for these routes, as open refuses the mailbox from then on. A disconnected
  // one can still be opened and connected again.
  serve('POST mailboxes/company/:mailboxId/archive', administers, (c, { mailboxId }) =>
    rowFor(c.var, cutOff(c.var, open(c.var, mailboxId), 'archived')),
  );
}

function companyMailboxes(caller: MemberContext): StoredMailbox[] {
  return mailboxesOf(caller)
    .all()
    .filter(({ ownerId, status }) => !ownerId && status !== 'archived');
}

function open(caller: MemberContext, id: string): StoredMailbox {
  const mailbox = mailboxesOf(caller).get(id);
  // Ownership is checked before the status, so a personal mailbox is reported as not found even
  // when it is archived.
  if (mailbox.ownerId) throw notFound();
  demandUnarchived(mailbox);
  return mailbox;
}

function rowFor(caller: MemberContext, mailbox: StoredMailbox): CompanyMailbox {
  // Members may be absent from what mailboxFor gives, while a row always has a list. The error
  // code is the one from syncing, not the one kept under connection.
  const { members = [], ...seen } = mailboxFor(caller, mailbox);
  return { ...seen, members, lastErrorCode: mailbox.sync.lastErrorCode };
}

/** Who has left the company may stay on the list, but not join it. */
function demandColleagues(
  caller: MemberContext,
  members: MailboxMember[],
  earlier: MailboxMember[],
): void {
  // A set drops repeats, so two entries for one person make it smaller than the list. After that
  // only newcomers are looked up: going from A and B to A and C checks C alone, even if A has
  // left.
  const ids = new Set(members.map(({ userId }) => userId));
  if (ids.size < members.length) throw invalid('A member is listed twice.');
  for (const id of ids) if (!earlier.some(({ userId }) => userId === id)) requireMember(caller, id);
}

function askToConnect(
  caller: MemberContext,
  { id, address }: StoredMailbox,
  userId: string,
): StoredMailbox {
  // Checked before the notification, so that nobody outside the company is asked.
  requireMember(caller, userId);
  notify(caller, [userId], {
    kind: 'mailbox_connect_request',
    title: address,
    link: `email/connect/${id}`,
  });
  // There is room for one person only, so asking another takes the earlier one's place. The entry
  // is also what lets this person through openToConnect, until connect or cutOff clears it.
  return mailboxesOf(caller).update(id, { connectUserId: userId });
}
