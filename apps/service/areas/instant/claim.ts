/*
 * Turns a sandbox into an account with a company and an office. claimSandbox exchanges the claim
 * token for the stored sandbox, then either repeats the recorded claim or has found create
 * everything. The claim saved on the sandbox is what tells a first request from a repeated one, so
 * it is written only after the founding has succeeded.
 */
import { z } from 'zod';
import { EmailAddress } from '#contracts/accounts/account-fields.ts';
import { EMPTY_TEMPLATE_KEY, suggestedCompanyName } from '#contracts/accounts/instant.ts';
import { NewPassword } from '#contracts/accounts/new-password.ts';
import { NewCompany } from '#contracts/accounts/session-calls.ts';
import type { Language } from '#contracts/language.ts';
import { checkPassword } from '#service/areas/accounts/password-tries.ts';
import { foundCompany, signUpTries } from '#service/areas/companies/new-companies.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { accountsIn, createAccount } from '#service/directory/accounts.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { regionOfZone } from './region-of-zone.ts';
import { alreadyClaimed, requireSandbox, type StoredSandbox, sandboxesIn } from './sandboxes.ts';

type Claim = NonNullable<StoredSandbox['claim']>;

/** Each stands for the id of a sandbox. */
export const claimTokens = defineTokens<string>('sandbox-claim', { lifetimeMs: 10 * MINUTE_MS });

/**
 * Company fields borrow their rules from NewCompany, so both ways of founding accept the same
 * values.
 */
export const ClaimBody = z.object({
  claimToken: z.string(),
  email: EmailAddress,
  password: NewPassword,
  companyName: NewCompany.shape.companyName.optional(),
  timezone: NewCompany.shape.timezone,
  attribution: NewCompany.shape.attribution,
});
type ClaimBody = z.infer<typeof ClaimBody>;

/**
 * Makes one company of a sandbox. Its owner, whose answer was lost, may ask again and gets the same.
 * `language` is what they read by now, which may have changed since they began.
 */
export function claimSandbox(context: ServiceContext, body: ClaimBody, language?: Language): Claim {
  const stored = requireSandbox(context, claimTokens.take(context, body.claimToken));
  if (stored.claim) {
    // A different email is told that the trial is gone before any password is looked at.
    if (accountsIn(context).get(stored.claim.accountId).email !== body.email)
      throw alreadyClaimed();
    // A repeated claim must prove the password again, since its answer leads to a sign-in.
    checkPassword(context, body.email, body.password);
    return stored.claim;
  }
  // Without a language the spread adds nothing and the one chosen at the start stays.
  const choices = { ...stored.choices, ...(language && { language }) };
  const claim = found(context, choices, body);
  // If found throws, for instance because the email is taken, this is not reached and the sandbox
  // can still be claimed.
  sandboxesIn(context).save({ ...stored, claim });
  return claim;
}

function found(context: ServiceContext, choices: StoredSandbox['choices'], body: ClaimBody): Claim {
  const { name, language, avatar, templateKey = EMPTY_TEMPLATE_KEY } = choices;
  const { email, password, timezone, attribution } = body;
  const { companyName = suggestedCompanyName(choices) } = body;
  // Counted before the account is created, so attempts that fail further down count as well.
  signUpTries.count(context, email);
  const owner = createAccount(context, {
    name,
    email,
    passwordHash: hashPassword(password),
    appearance: avatar,
    avatarPreset: avatar?.presetId,
  });
  // Nobody is asked here, as the sign-up form does.
  const region = { locale: language, timezone, ...regionOfZone(timezone) };
  const organizationId = foundCompany(
    context,
    owner.id,
    { companyName, attribution, ...region },
    { templateKey },
  );
  // The new id turns the service context into that of the company, whose first office becomes the
  // one the owner lands in.
  const [office] = worldsOf({ ...context, organizationId }).all();
  if (!office) throw new Error('The new company has no office.');
  return { accountId: owner.id, company: { organizationId, worldId: office.id } };
}
