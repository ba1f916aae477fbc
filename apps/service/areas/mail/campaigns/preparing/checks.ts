/*
 * Decides whether a campaign may leave, as a list of named checks with an overall answer.
 * `variantsOf` first splits the campaign into what each variant sends; senders and designs are
 * then looked up in that same order, and most checks ask for all of them. The audience is chosen
 * here unless the caller hands one over. Problems are returned as failed checks, so members see
 * all of them at once.
 */
import type {
  PreSendCheck,
  PreSendCheckKey,
  PreSendResult,
} from '#contracts/mail/campaigns/campaigns.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { canFill } from '#service/areas/mail/delivery/fillable-tags.ts';
import { allSenders, hasVerifiedDomain } from '#service/areas/mail/senders.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import { designFor } from '#service/areas/mail/templates/fixed-designs.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { chooseAudience } from './audience.ts';
import { checkDesign } from './design-checks.ts';
import { canExclude } from './exclusions.ts';

/**
 * Stands for a design that wasn't found and is recognised by identity below, so it must stay this
 * one shared object. It fails content and unsubscribe but passes images, having none.
 */
const NO_DESIGN = { html: '', content: false, unsubscribe: false, images: true };

/** Everything that has to be right before a campaign leaves, for both variants of a test. */
export function checkCampaign(
  company: CompanyContext,
  campaign: StoredCampaign,
  { counts } = chooseAudience(company, campaign.audience),
): PreSendResult {
  const { provider, suspension } = sendingStandingOf(company);
  const variants = variantsOf(campaign);
  const senders = variants.map(({ senderId }) =>
    allSenders(company).find(({ id }) => id === senderId),
  );
  const designs = variants.map(({ templateId }) => {
    const design = designFor(company, `campaign ${campaign.id}`, templateId);
    return design ? checkDesign(company, design) : NO_DESIGN;
  });
  // Gone means that a template was chosen but has no design any more. If none was chosen, the
  // content check fails as well, only without this detail.
  const isDesignGone = variants.some(({ templateId }, n) => templateId && designs[n] === NO_DESIGN);
  const canBeFilled = canFill(
    company,
    designs.map(({ html }) => html),
  );
  const unfillable = canBeFilled ? null : 'UNKNOWN_DESIGN_VARIABLE';
  // A missing design is named before unknown variables.
  const contentProblem = isDesignGone ? 'DESIGN_GONE' : unfillable;
  // A variant without a sender fails `sender_verified`; for its domain, any verified one of the
  // company will do. The subject is checked for variables together with the preheader, and only
  // then for being empty. With an exclusion that can't be applied, `recipients` fails however many
  // are eligible.
  const checks: PreSendCheck[] = [
    check(
      'sender_verified',
      senders.every((sender) => sender?.status === 'verified'),
    ),
    check(
      'domain_verified',
      senders.every((sender) =>
        sender ? sender.reason !== 'domain_pending' : hasVerifiedDomain(company),
      ),
    ),
    canFill(company, [campaign.preheader, ...variants.map(({ subject }) => subject)])
      ? check(
          'subject',
          variants.every(({ subject }) => subject.trim()),
        )
      : check('subject', false, 'UNKNOWN_VARIABLE'),
    check('content', !contentProblem && designs.every(({ content }) => content), contentProblem),
    check(
      'unsubscribe',
      designs.every(({ unsubscribe }) => unsubscribe),
    ),
    check('company_address', mailSettingsOf(company).companyAddress.trim()),
    check(
      'images',
      designs.every(({ images }) => images),
    ),
    canExclude(company, campaign.audience)
      ? check('recipients', counts.eligible > 0)
      : check('recipients', false, 'EXCLUSION_GONE'),
    // These two hold for every mail, and tell members so.
    check('suppression', true),
    check('pacing', true),
    check('provider', true, provider),
    check('sending_suspended', !suspension, suspension?.reason),
  ];
  // One failed check is enough to hold the campaign back. The counts go along, so that callers
  // needn't choose the audience again to show them.
  return { ok: checks.every(({ ok }) => ok), checks, audience: counts };
}

export interface CampaignVariant
  extends Pick<StoredCampaign, 'subject' | 'senderId' | 'templateId'> {
  key: 'a' | 'b';
}

/** A is the campaign's own. B differs in the one thing that a test compares. */
export function variantsOf(campaign: StoredCampaign): CampaignVariant[] {
  const { kind, abTest, subject, senderId, templateId } = campaign;
  const own = { key: 'a', subject, senderId, templateId } as const;
  // Both conditions are needed: test settings left on a campaign of another kind give no second
  // variant.
  if (kind !== 'ab_test' || !abTest) return [own];
  const other = abTest.variants.find(({ key }) => key === 'b');
  // Only the entry for the tested variable is used, the rest of B is A's. Testing the subject with
  // Hello for A and Hi for B gives B the subject Hi and A's sender and template. If B hasn't been
  // filled in, it gets an empty value instead of A's, and the checks above then fail for it.
  const difference = {
    subject: { subject: other?.subject ?? '' },
    sender: { senderId: other?.senderId ?? null },
    content: { templateId: other?.templateId ?? null },
  }[abTest.variable];
  return [own, { ...own, key: 'b', ...difference }];
}

/**
 * Takes any value and goes by whether it is truthy, so a trimmed text can be passed as it is: one
 * of blanks only becomes empty and fails. A detail may go with a passed check too, as for the
 * provider, and the key is left out when there is none.
 */
function check(key: PreSendCheckKey, passes: unknown, detail?: string | null): PreSendCheck {
  return { key, ok: !!passes, ...(detail && { detail }) };
}
