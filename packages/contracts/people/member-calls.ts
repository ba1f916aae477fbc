/*
 * Describes the calls that list members, change their role, remove them and handle their
 * invitations. Issuing and regenerating an invitation both answer with its id, link and delivery;
 * asking for the link answers with the link alone.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type { HeldThings, IssuedInvitation, MemberList } from './members.ts';

/**
 * The role is an open string, as a company can have roles of its own.
 */
const Invitee = z.object({ email: z.string(), name: z.string(), role: z.string() });

export const MEMBER_CALLS = {
  'GET members': gives<MemberList>(),
  /** @ours */
  'GET members/held': takes(z.object({ userId: z.string() })).gives<HeldThings>(),
  'PUT members/:id/role': takes(z.object({ role: z.string() })).gives<Unread>(),
  'POST members/:id/remove': gives<Unread>(),
  'POST members/invitations': takes(Invitee).gives<IssuedInvitation>(),
  'POST members/invitations/:id/regenerate': gives<IssuedInvitation>(),
  'POST members/invitations/:id/link': gives<{ link: string }>(),
  'POST members/invitations/:id/retry-email': gives<Unread>(),
  'POST members/invitations/:id/revoke': gives<Unread>(),
};

export type MemberCalls = typeof MEMBER_CALLS;
