/*
 * Describes the calls around guest links and the visits made with them: the company's switch for
 * guests, issuing and revoking links, and deciding on or ending visits. A link is asked for with
 * loose parts and a preset, while changing its policy later takes a complete GuestPolicy. Issuing
 * answers with the link itself; the list answers with GuestLink, which has no field for it.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { emailAddress, id, key, whole } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { GuestPolicy, GuestPreset, MOST_USES, PolicyParts, VisitRules } from './guest-policy.ts';
import {
  GUEST_LINK_VALIDITY_HOURS,
  type GuestLink,
  type GuestPolicySetting,
  type GuestVisit,
  type IssuedGuestLink,
} from './guests.ts';
import { VISIT_STATUSES, VISITOR_PROFILE_FIELDS } from './vocabulary.ts';

/**
 * The order matters: partial() makes the fields before it optional, and extend() then adds two
 * that stay required, the validity and the preset. The validity must be one of the listed numbers,
 * so 24 passes while 12 and the text "24" are refused. partial() reaches the top level only: a
 * policy that is sent must still satisfy PolicyParts.
 */
const LinkRequest = z
  .object({
    visitor: VisitRules,
    profileFields: z.array(z.enum(VISITOR_PROFILE_FIELDS)).max(5),
    guestEmail: emailAddress,
    email: emailAddress,
    displayName: visibleName({ max: 80 }),
    policy: PolicyParts,
    maxUses: whole(1, MOST_USES).nullable(),
    approvalRequired: z.boolean(),
    hostMembershipId: id,
    floorId: key.nullable(),
    roomId: key.nullable(),
  })
  .partial()
  .extend({ expiresInHours: z.literal(GUEST_LINK_VALIDITY_HOURS), preset: GuestPreset });

/**
 * A missing maxUses and a null one both pass and stay distinct.
 */
export type GuestLinkRequest = z.output<typeof LinkRequest>;

/** Below the company's live path. */
export const GUEST_CALLS = {
  'GET guest-policy': gives<GuestPolicySetting>(),
  'PUT guest-policy': takes(z.object({ enabled: z.boolean() })).gives<Unread>(),
  'GET worlds/:worldId/guest-links': gives<GuestLink[]>(),
  'POST worlds/:worldId/guest-links': takes(LinkRequest).gives<IssuedGuestLink>(),
  'POST guest-links/:id/revoke': gives<Unread>(),
  'PUT guest-links/:id/policy': takes(GuestPolicy).gives<Unread>(),
  'GET guest-visits': takes(z.object({ status: z.enum(VISIT_STATUSES).optional() })).gives<
    GuestVisit[]
  >(),
  'GET guest-visits/summary': gives<{ requested: number; active: number }>(),
  'POST guest-visits/:id/decide': takes(z.object({ approve: z.boolean() })).gives<Unread>(),
  'POST guest-visits/:id/end': gives<Unread>(),
};

export type GuestCalls = typeof GUEST_CALLS;
