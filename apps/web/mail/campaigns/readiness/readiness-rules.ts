/*
 * Turns a campaign draft and the answer of the pre-send checks into eleven journey steps, and
 * these into the state of the wizard's five rows. `campaignJourney` builds the steps by position,
 * and `rowState` and `missingRows` read them back by number, so the order of that array and the
 * numbers in ROWS have to agree. What the draft itself lacks is reported before the result is
 * consulted in the sender, audience and design steps. As long as the result is null, steps that
 * depend on it are pending instead of missing. The functions keep no state and change nothing they
 * are given.
 */
import type {
  CampaignDraft,
  PreSendCheckKey,
  PreSendResult,
} from '#contracts/mail/campaigns/campaigns.ts';
import type { CAMPAIGN_JOURNEY_WORDS } from './readiness-words.ts';

type WordKey = keyof typeof CAMPAIGN_JOURNEY_WORDS;
/**
 * Narrowed to keys of the word list, so a reason without a text does not compile.
 */
type Reason = Extract<WordKey, `stepReason_${string}`>;

/**
 * A pending step already carries the reason it would give if its check failed.
 */
export interface JourneyStep {
  state: 'done' | 'missing' | 'pending' | 'optional';
  reason?: Reason;
}

/** The wizard's rows in their order, with their titles and the steps that they show. */
const ROWS = {
  recipients: { title: 'rowRecipients', steps: [3] },
  sender: { title: 'stepSender', steps: [2] },
  subject: { title: 'bSubject', steps: [5] },
  design: { title: 'stepDesign', steps: [4] },
  settings: { title: 'rowSendTime', steps: [1, 8, 9] },
} as const satisfies Record<string, { title: WordKey; steps: readonly number[] }>;

export type CampaignRow = keyof typeof ROWS;
/**
 * String keys keep their order of insertion, so the order in ROWS is also the order on the page
 * and in `missingRows`.
 */
export const CAMPAIGN_ROWS = Object.keys(ROWS) as CampaignRow[];

export function rowTitle(row: CampaignRow): WordKey {
  return ROWS[row].title;
}

/** By the number of the step that the row edits. */
const STEP_ROWS: readonly (CampaignRow | undefined)[] = [
  undefined,
  'settings',
  'sender',
  'recipients',
  'design',
  'subject',
  'subject',
];

/**
 * Steps 7 to 9 share the settings row, and 6 goes to the subject through the table. Any number
 * that is no index of the table, such as 0's neighbour -1, 10 or NaN, gives undefined.
 */
export function rowForStep(step: number): CampaignRow | undefined {
  return step >= 7 && step <= 9 ? 'settings' : STEP_ROWS[step];
}

/**
 * One object shared by many steps and rows, so it must not be changed in place.
 */
const DONE: JourneyStep = { state: 'done' };

interface JourneyFacts {
  draft: CampaignDraft;
  /** Null until the checks have answered. */
  result: PreSendResult | null;
  /**
   * Decides the last step alone. That step belongs to no row, so a lacking permission does not
   * make a row missing.
   */
  mayApprove: boolean;
  /** When it would be sent, once date and time are valid. */
  instant: string | null;
}

/** The eleven steps from a name to the approval, in their order. */
export function campaignJourney(facts: JourneyFacts): JourneyStep[] {
  const { draft, result, mayApprove, instant } = facts;
  return [
    doneIf(draft.name.trim(), 'stepReason_name'),
    senderStep(draft, result),
    audienceStep(draft, result),
    designStep(draft, result),
    subjectStep(draft, result),
    { state: 'optional', reason: 'stepReason_testSend' },
    DONE,
    doneIf(isVariantFilled(draft), 'stepReason_abVariant'),
    doneIf(draft.sendTiming !== 'scheduled' || instant, 'stepReason_timing'),
    checksStep(result),
    doneIf(mayApprove, 'stepReason_approve'),
  ];
}

/** Null without a result. A check that the result lacks counts as passed. */
function checkOutcome(result: PreSendResult | null, key: PreSendCheckKey): boolean | null {
  // If a key occurs twice, both entries have to pass. `??` replaces just the undefined of a null
  // result and leaves a false as it is.
  return result?.checks.every((check) => check.key !== key || check.ok) ?? null;
}

/** A row shows its first missing step, else its first one that is still being checked. */
export function rowState(row: CampaignRow, journey: readonly JourneyStep[]): JourneyStep {
  // A step that the journey lacks is dropped. If the settings row finds step 1 done, 8 missing and
  // 9 missing, it shows the reason of 8.
  const steps = ROWS[row].steps.flatMap((step) => journey[step - 1] ?? []);
  const inState = (state: JourneyStep['state']) => steps.find((step) => step.state === state);
  return inState('missing') ?? inState('pending') ?? DONE;
}

/**
 * Steps 6, 7, 10 and 11 stand in no row, so an empty list does not mean that the checks passed or
 * that approval is granted.
 */
export function missingRows(journey: readonly JourneyStep[]): CampaignRow[] {
  return CAMPAIGN_ROWS.filter((row) => rowState(row, journey).state === 'missing');
}

function senderStep({ senderId }: CampaignDraft, result: PreSendResult | null): JourneyStep {
  if (!senderId) return missing('stepReason_sender');
  const keys = ['sender_verified', 'domain_verified'] as const;
  return following(allPass(result, keys), 'stepReason_senderUnverified');
}

function audienceStep({ audience }: CampaignDraft, result: PreSendResult | null): JourneyStep {
  // Exclusions do not count: with no included list or segment and one excluded list, the sum is 0
  // and the audience is missing.
  const included = audience.includeLists.length + audience.includeSegments.length;
  if (included === 0) return missing('stepReason_audience');
  // There are recipients then, too many of them.
  if (hasDetail(result, 'EXCLUSION_GONE')) return missing('stepReason_exclusionGone');
  // Has to come before the recipients check, which can fail for the same empty choice and would
  // blame unsubscribed people. A result without an audience goes on to that check.
  if (result?.audience?.selected === 0) return missing('stepReason_nobodyYet');
  return following(checkOutcome(result, 'recipients'), 'stepReason_noRecipients');
}

function designStep({ templateId }: CampaignDraft, result: PreSendResult | null): JourneyStep {
  if (!templateId) return missing('stepReason_design');
  if (hasDetail(result, 'DESIGN_GONE')) return missing('stepReason_designGone');
  if (hasDetail(result, 'UNKNOWN_DESIGN_VARIABLE'))
    return missing('stepReason_unknownDesignVariable');
  // The order of the keys is the order of precedence: if content and unsubscribe both fail,
  // content is named. Each key is also the end of a `stepReason_` word, so a new one needs its
  // text. A null outcome is not false and passes on to the pending case below.
  const failing = (['content', 'unsubscribe', 'images'] as const).find(
    (key) => checkOutcome(result, key) === false,
  );
  if (failing) return missing(`stepReason_${failing}`);
  const keys = ['unsubscribe', 'company_address'] as const;
  return following(allPass(result, keys), 'stepReason_compliance');
}

function subjectStep({ subject }: CampaignDraft, result: PreSendResult | null): JourneyStep {
  // Looked at before the subject's own text, because the variable may stand in the preheader.
  if (hasDetail(result, 'UNKNOWN_VARIABLE')) return missing('stepReason_unknownVariable');
  return doneIf(subject.trim(), 'stepReason_subject');
}

function hasDetail(result: PreSendResult | null, code: string): boolean {
  return !!result?.checks.some(({ detail }) => detail === code);
}

/** What the test compares has to be there for B; blanks count, as they do for the service. */
function isVariantFilled({ kind, abTest }: CampaignDraft): boolean {
  // A regular campaign has no variant to fill, so its step is done.
  if (kind !== 'ab_test' || !abTest) return true;
  const field = { subject: 'subject', sender: 'senderId', content: 'templateId' } as const;
  // Only the compared field matters: for a sender test it is B's `senderId`, whatever its subject.
  // Without a variant B the lookup gives undefined, which counts as not filled.
  return !!abTest.variants.find(({ key }) => key === 'b')?.[field[abTest.variable]];
}

function checksStep(result: PreSendResult | null): JourneyStep {
  if (!result) return { state: 'pending', reason: 'stepReason_checks' };
  if (result.ok) return DONE;
  // Stricter than `checkOutcome` alone, which passes an absent key: here the check must be in the
  // result as well. A failed result with no checks at all therefore names the provider.
  const passes = (key: PreSendCheckKey) =>
    result.checks.some((check) => check.key === key) && checkOutcome(result, key);
  if (!passes('provider')) return missing('stepReason_provider');
  return missing(passes('sending_suspended') ? 'stepReason_checks' : 'stepReason_suspended');
}

function allPass(result: PreSendResult | null, keys: readonly PreSendCheckKey[]): boolean | null {
  // A null result stays null, which `following` turns into pending.
  return result && keys.every((key) => checkOutcome(result, key));
}

function following(outcome: boolean | null, reason: Reason): JourneyStep {
  return outcome === null ? { state: 'pending', reason } : doneIf(outcome, reason);
}

function doneIf(condition: unknown, reason: Reason): JourneyStep {
  return condition ? DONE : missing(reason);
}

function missing(reason: Reason): JourneyStep {
  return { state: 'missing', reason };
}
