import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { z } from 'zod';
import { EmailAddress, findAccountByEmail, PersonName } from '#service/directory/accounts.ts';
import { type Member, membersOf } from '#service/directory/members.ts';
import { demandGrantable } from '#service/directory/role-changes.ts';
import { findRole } from '#service/directory/roles.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { logAudit } from '#service/records/audit.ts';
import {
  demandStatus,
  INVITATION_LIFETIME_MS,
  type Invitation,
  type InvitationStatus,
  invitationsOf,
  issueLink,
  mailLink,
} from './invitations.ts';

const InviteBody = z.object({
  email: EmailAddress,
  name: PersonName,
  role: z.string(),
});

export function invitationRoutes() {
  const routes = new Hono<ServiceEnv>().use(requires('people.admin'));

  routes.post('/', async (c) => {
    const invitee = InviteBody.parse(await c.req.json());
    if (!findRole(c.var, invitee.role)) throw invalid('role: this company has no such role');
    demandGrantable(c.var, invitee.role);
    const member = findMemberByEmail(c.var, invitee.email);
    if (member?.status === 'active') throw conflict('ALREADY_MEMBER', 'They are a member already.');
    // Inviting somebody again replaces their open invitation, so that one role is on offer.
    const open = invitationsOf(c.var)
      .where({ email: invitee.email })
      .find(({ outcome }) => !outcome);
    if (open) demandGrantable(c.var, open.role);
    const id = open?.id ?? randomUUID();
    const memberId = open?.memberId ?? member?.id ?? randomUUID();
    return c.json(issueAfresh(c.var, { ...invitee, id, memberId }));
  });

  routes.post('/:id/regenerate', (c) =>
    c.json(issueAfresh(c.var, managed(c.var, c.req.param('id'), 'pending', 'expired'))),
  );

  routes.post('/:id/link', (c) =>
    c.json({ link: issueLink(c.var, managed(c.var, c.req.param('id'), 'pending')) }),
  );

  routes.post('/:id/retry-email', (c) => {
    mailLink(c.var, managed(c.var, c.req.param('id'), 'pending'));
    return c.json({ delivery: { status: 'queued' } });
  });

  routes.post('/:id/revoke', (c) => {
    const { id } = managed(c.var, c.req.param('id'), 'pending', 'expired');
    invitationsOf(c.var).update(id, { outcome: 'revoked' });
    logAudit(c.var, 'invitation.revoked', `invitation:${id}`);
    return c.json({ id, status: 'revoked' });
  });

  return routes;
}

/** A link is as good as the role it offers, so it takes the right to grant that role. */
function managed(caller: MemberContext, id: string, ...allowed: InvitationStatus[]): Invitation {
  const invitation = invitationsOf(caller).get(id);
  demandGrantable(caller, invitation.role);
  demandStatus(invitation, caller.clock, ...allowed);
  return invitation;
}

/** With a new term and a new link; the links given out before stop working. */
function issueAfresh(
  caller: MemberContext,
  invitee: Pick<Invitation, 'id' | 'memberId' | 'email' | 'name' | 'role'>,
) {
  const link = mailLink(caller, {
    ...invitee,
    inviterName: caller.account.name,
    outcome: null,
    expiresAt: timestamp(caller.clock, INVITATION_LIFETIME_MS),
    tokenDigests: [],
  });
  logAudit(caller, 'invitation.sent', `invitation:${invitee.id}`);
  return { id: invitee.id, link, delivery: { status: 'queued' } };
}

/** Removed ones too. */
function findMemberByEmail(caller: MemberContext, email: string): Member | undefined {
  const account = findAccountByEmail(caller, email);
  return account && membersOf(caller).where({ accountId: account.id })[0];
}
