/*
 * Describes the calls for signing in and out, signing up, joining by invitation and keeping a
 * signed-in person's own settings. Small schemas are combined instead of repeated: a sign-up is
 * NewCompany with the person's fields added, and accepting an invitation is the link with the
 * sign-in fields added. The bodies of `signup/company` and `accept-invitation-with-session` carry
 * no email or password.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { LANGUAGES } from '#contracts/language.ts';
import { visibleName } from '#contracts/names.ts';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import type { InvitationPreview, JoinedCompany, SignupAvailabilityAnswer } from './account.ts';
import { EmailAddress, PersonName } from './account-fields.ts';
import { NewPassword } from './new-password.ts';
import type { SessionAnswer, SignedInUser } from './session.ts';

/**
 * The bounds of NewPassword are left out on purpose of this check: raising the shortest length
 * must not stop somebody with a shorter password at the schema.
 */
const SignIn = z.object({ email: EmailAddress, password: z.string() });

/**
 * The patterns check the form and not the existence of a code: "SA" and "ZZ" both pass as a
 * country, "sa" fails. A time zone that is missing or not valid does not fail the body, because
 * `catch` puts "UTC" in its place.
 */
export const NewCompany = z.object({
  companyName: visibleName({ min: 2, max: 120 }),
  locale: z.enum(LANGUAGES),
  country: z.string().regex(/^[A-Z]{2}$/),
  baseCurrency: z.string().regex(/^[A-Z]{3}$/),
  // Some browsers cannot tell theirs, which is no reason to turn a company away.
  timezone: z.string().refine(isValidTimeZone).catch('UTC'),
  /** The campaign that brought the visitor, when one is known. */
  attribution: z.unknown().optional(),
});

const SignUp = NewCompany.extend({ name: PersonName, email: EmailAddress, password: NewPassword });

/**
 * The id is lowercased and the token is not, so a link whose id arrives in capitals still gives
 * the lowercase id, while the token keeps its case.
 */
const InvitationLink = z.object({ organizationId: z.string().toLowerCase(), token: z.string() });

const OfCompany = z.object({ organizationId: z.string() });
/**
 * After parsing, `worldId` is there in any case: a body with only an organizationId gets null for
 * it.
 */
const LastPlace = OfCompany.extend({ worldId: z.string().max(64).nullable().default(null) });

/** Signing in, out and up, and who is signed in. Their paths are whole. */
export const SESSION_CALLS = {
  'GET product/auth/session': gives<SessionAnswer>(),
  'POST product/auth/login': takes(SignIn).gives<Unread>(),
  'POST auth/company-login': takes(SignIn.extend(OfCompany.shape)).gives<Unread>(),
  'POST product/auth/logout': gives<Unread>(),
  'POST product/auth/password/forgot': takes(z.object({ email: EmailAddress })).gives<Unread>(),
  'POST product/auth/password/reset': takes(
    z.object({ token: z.string(), password: NewPassword }),
  ).gives<Unread>(),
  'GET product/auth/signup-availability': gives<SignupAvailabilityAnswer>(),
  'POST product/auth/signup': takes(SignUp).gives<JoinedCompany>(),
  'POST product/auth/signup/company': takes(NewCompany).gives<JoinedCompany>(),
  'POST product/auth/invitation-preview': takes(InvitationLink).gives<InvitationPreview>(),
  'POST product/auth/accept-invitation': takes(
    InvitationLink.extend(SignIn.shape),
  ).gives<JoinedCompany>(),
  'POST product/auth/accept-invitation-with-session': takes(InvitationLink).gives<JoinedCompany>(),
  'GET product/me': gives<SignedInUser>(),
  'PUT product/me/context': takes(LastPlace).gives<Unread>(),
  'PUT product/me/profile': takes(z.object({ name: PersonName })).gives<Unread>(),
  'PUT product/me/appearance': takes(z.custom<AvatarAppearance>()).gives<Unread>(),
  'PUT product/me/onboarding': takes(OfCompany).gives<Unread>(),
};

export type SessionCalls = typeof SESSION_CALLS;
