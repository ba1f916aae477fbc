/*
 * Issues guest links: the preset and the request are merged into one policy, which is checked,
 * saved with the new link, logged and, if there is an address, mailed. `demandSoundPolicy` is
 * exported because a later change of a link's policy has to pass the same checks. Every refusal is
 * thrown before the link is saved.
 */
import type { GuestLinkRequest } from '#contracts/visitors/guest-calls.ts';
import type { GuestPolicy } from '#contracts/visitors/guest-policy.ts';
import type { IssuedGuestLink } from '#contracts/visitors/guests.ts';
import { mailText } from '#rules/texts/bidi.ts';
import { formatPeriod } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import {
  capabilitiesInviterCannotGrant,
  guestPolicyFromPreset,
  guestPolicyPresets,
} from '#rules/visitors/guest-policy-rules.ts';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { visitorSettingsOf } from '#service/areas/visitors/visitor-settings.ts';
import { publishedWorld } from '#service/areas/worlds/worlds.ts';
import { findMember, type Member, membersOf } from '#service/directory/members.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { logAudit } from '#service/records/audit.ts';
import { demandShortValidity, saveNewLink } from './guest-links.ts';

/**
 * Each pair holds the English and the Arabic text. The names in braces are filled in by key, so
 * both must use the same ones.
 */
const MAIL = defineTexts({
  subject: ['{host} invites you to visit {company}', 'دعوة من {host} لزيارة {company}'],
  text: [
    'Open this link to come in as a guest. You need no account.\nValid: {period}.',
    'يمكنك الدخول ضمن الضيوف عبر هذا الرابط، دون حساب.\nمدة صلاحيته: {period}.',
  ],
});

export function issueGuestLink(
  caller: MemberContext,
  worldId: string,
  request: GuestLinkRequest,
): IssuedGuestLink {
  const policy = requestedPolicy(caller, worldId, request);
  // Checks the merged policy and not the request, because the request may bring policy parts of
  // its own.
  demandSoundPolicy(caller, policy);
  // The address may come in either field; `email` counts only when `guestEmail` is undefined.
  const { displayName, profileFields, guestEmail = request.email } = request;
  const details = { worldId, displayName, guestEmail, policy, profileFields };
  // Links are stored with a digest of their token, so the readable link has to be handed on from
  // here to the mail and the caller.
  const { id, link } = saveNewLink(caller, details);
  logAudit(caller, 'guest_link.issued', `guest_link:${id}`, displayName);
  if (guestEmail) mailLink(caller, guestEmail, link, policy.validity.expiresAt);
  // 'manual' means that no mail was sent, and the caller has to pass the link on.
  return { id, link, delivery: { status: guestEmail ? 'queued' : 'manual' } };
}

/** It grants nothing that the caller lacks, and names only places and people of this company. */
export function demandSoundPolicy(caller: MemberContext, policy: GuestPolicy): void {
  const { worldId, floorId, roomId, hostUserId } = policy.scope;
  // Floors and rooms are looked up in the published world, so a place that is not in its snapshot
  // is refused.
  const { floors, rooms } = publishedWorld(caller, worldId).snapshot;
  if (capabilitiesInviterCannotGrant(policy, caller.permissions).length > 0) {
    throw forbidden('You cannot grant a guest what you do not hold yourself.');
  }
  if (floorId && !floors.some(({ id }) => id === floorId)) throw invalid('floorId: no such floor');
  const room = rooms.find(({ id }) => id === roomId);
  // A room may be named without a floor. If both are given they must match: a room on floor B
  // together with `floorId` A is refused, though the same room alone would pass.
  if (roomId && (!room || (floorId && room.floorId !== floorId)))
    throw invalid('roomId: no such room');
  if (hostUserId && !findMember(caller, hostUserId)) throw invalid('hostUserId: not a member');
  // Called for its refusal alone; the member it returns is not needed. These are member ids,
  // unlike `hostUserId`, which is an account id.
  for (const id of policy.chat.members) namedMember(caller, id);
  demandShortValidity(caller, policy);
}

function requestedPolicy(
  caller: MemberContext,
  worldId: string,
  request: GuestLinkRequest,
): GuestPolicy {
  const { floorId, roomId, maxUses, approvalRequired, hostMembershipId, visitor } = request;
  // Without a named host, the caller is the host. The request names a member, but the scope keeps
  // that member's account id.
  const host = hostMembershipId ? namedMember(caller, hostMembershipId) : caller.member;
  const expiresAt = timestamp(caller.clock, request.expiresInHours * HOUR_MS);
  const scope = { worldId, floorId, roomId, hostUserId: host.accountId };
  // An explicit `approvalRequired`, even false, goes before the usual one, since `??` replaces
  // only null and undefined.
  const preset = guestPolicyFromPreset(request.preset, scope, {
    expiresAt,
    maxUses,
    approvalRequired: approvalRequired ?? usualApproval(caller, request.preset),
  });
  // The order matters: parts from the request replace the preset's parts whole, without merging
  // their fields, and `visitor` is set last.
  return { ...preset, ...request.policy, visitor };
}

/** What the preset asks, unless the company lets its visitors in unasked. */
function usualApproval(caller: MemberContext, preset: GuestLinkRequest['preset']): boolean {
  // Automatic approval can only drop the question. A preset that asks gives false under it and
  // true otherwise; a preset that does not ask gives false in both cases.
  const isOpen = visitorSettingsOf(caller).defaultApproval === 'automatic';
  return guestPolicyPresets[preset].approvalRequired && !isOpen;
}

function namedMember(caller: MemberContext, id: string): Member {
  const member = membersOf(caller).find(id);
  // An unknown id and a member who is not active get the same answer.
  if (member?.status !== 'active') throw invalid('Somebody named here is not a member.');
  return member;
}

function mailLink(caller: MemberContext, to: string, link: string, endsAt: string): void {
  const { locale, timezone } = caller.company;
  // The period runs from now to the end of the link's validity, written in the company's language
  // and time zone.
  const period = formatPeriod({ startsAt: timestamp(caller.clock), endsAt }, locale, timezone);
  const values = { host: caller.account.name, company: publicNameOf(caller.company) };
  const subject = mailText(MAIL, locale, 'subject', values);
  sendOut(caller, {
    channel: 'mail',
    to,
    subject,
    text: MAIL.text(locale, 'text', { period }),
    link,
    language: locale,
    replyTo: caller.account.email,
  });
}
