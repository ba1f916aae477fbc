/*
 * Maps steps, questions, answers and template categories to the keys of their texts. How strictly
 * the compiler checks a table differs: the steps must be complete, while the answers and
 * categories may have gaps that the components fill when they look up a key.
 */
import type { InstantOption, InstantQuestion } from '#contracts/accounts/instant.ts';
import type { FirstStepsKey } from '#entry/first-steps-texts.ts';
import type { InstantStep } from '#entry/instant/sandbox-store.ts';

export const INSTANT_STEP_LABELS: Record<InstantStep, FirstStepsKey> = {
  name: 'stepName',
  devices: 'stepDevices',
  questions: 'questionsTitle',
  template: 'stepOffice',
};

/**
 * The order here is the order of the fields in the form. A question missing from this list is not
 * asked, and the type does not point that out.
 */
export const QUESTION_LABELS: readonly [InstantQuestion, FirstStepsKey][] = [
  ['source', 'qSource'],
  ['usage', 'qUsage'],
  ['teamSize', 'qTeamSize'],
  ['role', 'qRole'],
];

/** Team sizes have none: they show their own value. */
export const INSTANT_OPTION_LABELS: Partial<Record<InstantOption<InstantQuestion>, FirstStepsKey>> =
  {
    referral: 'srcReferral',
    search: 'srcSearch',
    ai_search: 'srcAiSearch',
    social: 'srcSocial',
    ads: 'srcAds',
    other: 'srcOther',
    daily: 'useDaily',
    hybrid: 'useHybrid',
    weekly: 'useWeekly',
    one_time_event: 'useOneTime',
    recurring_event: 'useRecurring',
    training: 'useTraining',
    community: 'useCommunity',
    founder: 'roleFounder',
    executive: 'roleExecutive',
    director: 'roleDirector',
    manager: 'roleManagerQ',
    team_member: 'roleMember',
  };

/**
 * Keyed by plain strings, so a category may be unknown here; the template card then falls back to
 * "catModern".
 */
export const TEMPLATE_CATEGORY_LABELS: Record<string, FirstStepsKey> = {
  modern: 'catModern',
  executive: 'catExecutive',
  startup: 'catStartup',
  creative: 'catCreative',
  minimal: 'catMinimal',
  social: 'catSocial',
  training: 'catTraining',
  events: 'catEvents',
  campus: 'catCampus',
  garden: 'catGarden',
  gulf: 'catGulf',
  cafe: 'catCafe',
};
