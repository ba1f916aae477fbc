/*
 * Hands out tickets for joining a live world, and checks the sessions already inside again when a
 * member or an account changes. Both paths build the participant with findParticipant, so the door
 * and the inside follow one rule. A change first withdraws the tickets of that account, then each
 * of its sessions is refreshed, renamed or removed.
 */
import { WORLD_PERMISSIONS } from '#contracts/office/live.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { issueTicket, type Participant, tickets } from './connection-tickets.ts';
import { liveChannelOf } from './live-channel.ts';
import { LiveRefusal } from './live-refusal.ts';
import type { LiveSession } from './live-session.ts';

/** Lets members in, and keeps those inside in step with their account and their rights. */
export function admitMembers(host: AreaHost): void {
  const channel = liveChannelOf(host);

  host.liveCompany.post('/worlds/:id/ticket', (c) => {
    const participant = findParticipant(c.var, c.var.account.id, c.var.session.id);
    if (!participant) throw forbidden();
    return c.json(issueTicket(c.var, c.req.param('id'), participant));
  });

  function review({ accountId }: { accountId: string }): void {
    // A page whose ticket is withdrawn asks for another, and gets what holds now.
    tickets.revokeWhere(host, ({ participant }) => participant.actorId === accountId);
    for (const session of channel.sessions()) {
      if (session.participant.actorId === accountId) reviewSession(host, session);
    }
  }

  host.events.on('memberChanged', review);
  host.events.on('accountChanged', review);
  // This id is that of the sign-in, which the ticket route stores as credentialId, not the id of a
  // live session.
  host.events.on('sessionEnded', ({ sessionId }) => channel.revoke(sessionId));
}

function reviewSession(host: AreaHost, session: LiveSession): void {
  const { room, participant: former } = session;
  // The lookup needs a company, and the room of the session says which one.
  const company = { ...host, organizationId: room.organizationId };
  const participant = findParticipant(company, former.actorId, former.credentialId);
  if (!participant) {
    room.remove(session, new LiveRefusal('ACCESS_REVOKED'));
    return;
  }
  // Stored before the name is compared, because roles and permissions can change while the name
  // stays the same.
  session.participant = participant;
  if (participant.name === former.name) return;
  room.update(session, { name: participant.name });
  session.send('presence.updated', session.state);
}

/** Nothing for somebody who may not be in this company's offices. */
function findParticipant(
  company: CompanyContext,
  accountId: string,
  credentialId: string,
): Participant | undefined {
  const member = findMember(company, accountId);
  const held = member ? permissionsOf(company, member) : [];
  if (!member || !held.includes('world.join')) return undefined;
  // Permissions are cut down to those in WORLD_PERMISSIONS, so other rights of the member do not
  // travel with the session.
  return {
    actorId: accountId,
    actorType: 'human',
    name: accountsIn(company).get(accountId).name,
    credentialId,
    roles: [member.role],
    permissions: WORLD_PERMISSIONS.filter((permission) => held.includes(permission)),
  };
}
