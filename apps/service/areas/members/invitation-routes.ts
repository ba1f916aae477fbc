/*
 * Serves what people managers do with invitations: sending, renewing, copying the link, mailing it
 * again and revoking. Each route for an existing invitation goes through `managed`, which names
 * the statuses the action accepts, so those lists are the rules for what can follow what.
 */
import { z } from 'zod';
import { EmailAddress, PersonName } from '#contracts/accounts/account-fields.ts';
import { MEMBER_CALLS } from '#contracts/people/member-calls.ts';
import type { InvitationStatus } from '#contracts/people/members.ts';
import { demandGrantable } from '#service/directory/role-changes.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import {
  demandStatus,
  type Invitation,
  invitationsOf,
  invite,
  issueAfresh,
  issueLink,
  mailLink,
} from './invitations.ts';

const InviteBody = z.object({
  email: EmailAddress,
  name: PersonName,
  role: z.string(),
});

export function serveInvitations(company: AreaHost['company']): void {
  const serve = serving(company, MEMBER_CALLS);
  const guard = requires('people.admin');

  serve('POST members/invitations', guard, (c, { input }) =>
    invite(c.var, InviteBody.parse(input)),
  );

  // An expired invitation can be renewed, but not copied or mailed: those two routes below take a
  // pending one only.
  serve('POST members/invitations/:id/regenerate', guard, (c, { id }) =>
    issueAfresh(c.var, managed(c.var, id, 'pending', 'expired')),
  );

  serve('POST members/invitations/:id/link', guard, (c, { id }) => ({
    link: issueLink(c.var, managed(c.var, id, 'pending')),
  }));

  serve('POST members/invitations/:id/retry-email', guard, (c, { id }) => {
    mailLink(c.var, managed(c.var, id, 'pending'));
    return { delivery: { status: 'queued' } };
  });

  serve('POST members/invitations/:id/revoke', guard, (c, { id }) => {
    // Revoked already by a first try whose answer was lost, or by a colleague: that is no failure.
    const invitation = managed(c.var, id, 'pending', 'expired', 'revoked');
    // An outcome already set means revoked here, as the other accepted statuses are pending and
    // expired. The second try gets the same answer, without another save or audit entry.
    if (!invitation.outcome) {
      invitationsOf(c.var).save({ ...invitation, outcome: 'revoked' });
      logAudit(
        c.var,
        'invitation.revoked',
        `invitation:${id}`,
        invitation.name || invitation.email,
      );
    }
    return { id, status: 'revoked' as const };
  });
}

/** A link is as good as the role it offers, so it takes the right to grant that role. */
function managed(caller: MemberContext, id: string, ...allowed: InvitationStatus[]): Invitation {
  // The role is checked before the status, so somebody who may not grant it does not learn how the
  // invitation stands.
  const invitation = invitationsOf(caller).get(id);
  demandGrantable(caller, invitation.role);
  demandStatus(caller, invitation, ...allowed);
  return invitation;
}
