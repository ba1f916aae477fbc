import { randomUUID } from 'node:crypto';
import type { PendingInvitation } from '#contracts/accounts/account.ts';
import type { InvitationStatus } from '#contracts/people/members.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { formatDeadline } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { postToChannels } from '#service/areas/channels/posting.ts';
import { type Placement, placeNewcomer } from '#service/areas/hr/newcomers.ts';
import { keepingPastHours } from '#service/areas/hr/past-hours.ts';
import { tellNews } from '#service/areas/notifications/notifications.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { type Account, accountsIn, findAccountByEmail } from '#service/directory/accounts.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { endOfCompanyDay } from '#service/directory/company-day.ts';
import {
  activeMembers,
  addMember,
  findMember,
  type Member,
  membersOf,
  permissionsOf,
  replyAddressFor,
} from '#service/directory/members.ts';
import { demandAssignable, demandGrantable } from '#service/directory/role-changes.ts';
import { findRole } from '#service/directory/roles.ts';
import { hasPassed, timestamp } from '#service/frame/clock.ts';
import type {
  ActorContext,
  CompanyContext,
  MemberContext,
  ServiceContext,
} from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { logAudit } from '#service/records/audit.ts';
import { companyCollection } from '#service/store/collection.ts';

export const INVITATION_LASTS_DAYS = 7;

export interface Invitation {
  id: string;
  /** The id that the membership will have. */
  memberId: string;
  email: string;
  name: string;
  role: string;
  inviterName: string;
  outcome: 'accepted' | 'revoked' | null;
  expiresAt: string;
  mailedAt: string;
  /** One for each link given out: a link cannot be shown twice, so copying makes another. */
  tokenDigests: string[];
  /** Those whose link was mailed. The inviter never sees them, so they prove the invitee's address. */
  mailedDigests?: string[];
  /** Takes effect when they join. */
  placement?: Placement;
  /** The invitee was taken off the list of members. */
  isRemoved?: boolean;
}

export const invitationsOf = companyCollection<Invitation>('invitations');

const MAIL = defineTexts({
  subject: ['Join {company} on Velkari', 'دعوة للانضمام إلى {company} على فيلكاري'],
  text: [
    'Hello {name},\n{inviter} invites you to join {company} on Velkari. Open this link to accept by {day}.',
    'مرحبًا {name}،\nلديك دعوة من {inviter} للانضمام إلى {company} على فيلكاري. يمكن قبولها عبر هذا الرابط حتى {day}.',
  ],
});

/** Deleting a role withdraws the invitations to it: whoever came in by one would have no rights. */
export function statusOf(company: CompanyContext, invitation: Invitation): InvitationStatus {
  if (invitation.outcome) return invitation.outcome;
  if (!findRole(company, invitation.role)) return 'revoked';
  return hasPassed(company.clock, invitation.expiresAt) ? 'expired' : 'pending';
}

/** Refuses with INVITATION_ and the status, unless it is one of those allowed. */
export function demandStatus(
  company: CompanyContext,
  invitation: Invitation,
  ...allowed: InvitationStatus[]
): void {
  const status = statusOf(company, invitation);
  if (!allowed.includes(status)) {
    throw conflict(`INVITATION_${status.toUpperCase()}`, `This invitation is ${status}.`);
  }
}

/** Saves the invitation with one more link, and gives that link. */
export function issueLink(
  company: CompanyContext,
  invitation: Invitation,
  isMailed = false,
): string {
  const token = randomSecret();
  const { tokenDigests, mailedDigests = [] } = invitation;
  invitationsOf(company).save({
    ...invitation,
    tokenDigests: [...tokenDigests, digest(token)],
    mailedDigests: isMailed ? [...mailedDigests, digest(token)] : mailedDigests,
  });
  return `${company.origin}/join#organization=${company.organizationId}&invitation=${token}`;
}

/** `issueLink`, and the link goes to the invited address alone. */
export function mailLink(company: ActorContext, invitation: Omit<Invitation, 'mailedAt'>): void {
  const link = issueLink(company, { ...invitation, mailedAt: timestamp(company.clock) }, true);
  const { name, locale, timezone } = companiesIn(company).get(company.organizationId);
  const lastDay = dayInZone(invitation.expiresAt, timezone);
  const values = {
    company: name,
    name: invitation.name,
    inviter: invitation.inviterName,
    day: formatDeadline(lastDay, timezone, locale),
  };
  sendOut(company, {
    channel: 'mail',
    to: invitation.email,
    subject: mailText(MAIL, locale, 'subject', values),
    text: mailText(MAIL, locale, 'text', values),
    link,
    language: locale,
    replyTo: replyAddressFor(company, company.account?.id ?? null, 'people.admin'),
  });
}

type Links = Pick<Invitation, 'tokenDigests' | 'mailedDigests'>;

/** With a new term and a new link; of those given out before, only `links` go on working. */
export function issueAfresh(
  caller: MemberContext,
  invitee: Pick<Invitation, 'id' | 'memberId' | 'email' | 'name' | 'role' | 'placement'>,
  { tokenDigests, mailedDigests }: Links = { tokenDigests: [] },
) {
  mailLink(caller, {
    ...invitee,
    inviterName: caller.account.name,
    outcome: null,
    expiresAt: endOfCompanyDay(caller, INVITATION_LASTS_DAYS),
    tokenDigests,
    mailedDigests,
  });
  const link = issueLink(caller, invitationsOf(caller).get(invitee.id));
  logAudit(caller, 'invitation.sent', `invitation:${invitee.id}`, invitee.name || invitee.email);
  return { id: invitee.id, link, delivery: { status: 'queued' } };
}

/** The invitation behind a link, in whatever state. */
export function invitationFor(context: ServiceContext, link: PendingInvitation): Invitation {
  const sought = digest(link.token);
  const invitations = invitationsOf({ ...context, organizationId: link.organizationId }).all();
  const invitation = invitations.find(({ tokenDigests }) => tokenDigests.includes(sought));
  if (!invitation) throw new Refusal(404, 'INVITATION_INVALID', 'This link is no invitation.');
  return invitation;
}

/** The invitation behind a link, if the holder of this address can accept it now. */
export function acceptableInvitation(
  context: ServiceContext,
  link: PendingInvitation,
  email: string,
): Invitation {
  const invitation = invitationFor(context, link);
  demandStatus({ ...context, organizationId: link.organizationId }, invitation, 'pending');
  if (invitation.email !== email) {
    throw new Refusal(403, 'INVITATION_EMAIL_MISMATCH', 'The invitation is for another address.');
  }
  return invitation;
}

/** Whether the link reached its holder by mail, and so proves the invited address to be theirs. */
export function cameByMail({ mailedDigests = [] }: Invitation, token: string): boolean {
  return mailedDigests.includes(digest(token));
}

export function accept(company: CompanyContext, invitation: Invitation, accountId: string): void {
  const { organizationId } = company;
  invitationsOf(company).update(invitation.id, { outcome: 'accepted' });
  accountsIn(company).update(accountId, { lastOrganizationId: organizationId, lastWorldId: null });
  // An older invitation must not change the role of somebody who has joined since.
  if (findMember(company, accountId)) return;
  const account = accountsIn(company).get(accountId);
  const { memberId: id, role, placement } = invitation;
  takeOn({ ...company, account }, account, { id, role, placement });
}

/** Their membership begins, and whoever should know of it hears. */
export function takeOn(
  actor: ActorContext,
  { id: accountId, name }: Account,
  { placement, ...member }: { id?: string; role: string; placement: Placement | undefined },
): void {
  // Somebody who comes back in another role is judged by the former one for their former days.
  const { id } = keepingPastHours(actor, () => addMember(actor, { ...member, accountId }));
  logAudit(actor, 'member.joined', `member:${id}`, name);
  postToChannels(actor, 'member.joined', name);
  const inviters = activeMembers(actor)
    .filter((other) => permissionsOf(actor, other).includes('people.admin'))
    .map((other) => other.accountId);
  tellNews(actor, inviters);
  if (placement) placeNewcomer(actor, accountId, placement);
}

export function invite(
  caller: MemberContext,
  invitee: Pick<Invitation, 'email' | 'name' | 'role' | 'placement'>,
) {
  demandAssignable(caller, invitee.role);
  const member = findMemberByEmail(caller, invitee.email);
  if (member?.status === 'active') throw conflict('ALREADY_MEMBER', 'They are a member already.');
  const earlier = invitationsOf(caller).where({ email: invitee.email });
  // Inviting somebody again replaces their open invitation, so that one role is on offer.
  const open = earlier.find(({ outcome }) => !outcome);
  if (open) demandGrantable(caller, open.role);
  // Who joined by an earlier one may have another address by now, and keeps their membership.
  const unused = earlier.find(({ memberId }) => !membersOf(caller).find(memberId));
  const memberId = member?.id ?? unused?.memberId ?? randomUUID();
  // Two colleagues may invite somebody at once, who then opens either mail.
  const isSameOffer = open?.role === invitee.role && statusOf(caller, open) === 'pending';
  return issueAfresh(
    caller,
    { ...invitee, id: open?.id ?? randomUUID(), memberId },
    isSameOffer ? open : undefined,
  );
}

function findMemberByEmail(caller: MemberContext, email: string): Member | undefined {
  const account = findAccountByEmail(caller, email);
  return account && membersOf(caller).where({ accountId: account.id })[0];
}
