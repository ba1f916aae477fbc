/*
 * Joins the shared words with those for guests into one table, and maps guest presets, profile
 * fields and visit purposes to keys of that table. Components get the lookup function `g` from the
 * hook and pass it a key from one of the maps.
 */
import type { GuestPreset } from '#contracts/visitors/guest-policy.ts';
import type { VisitorProfileField, VisitPurpose } from '#contracts/visitors/vocabulary.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { GUEST_WORDS } from './guest-words.ts';

// Of a visit, `statusActive` and `statusRevoked` read otherwise than of a membership.
const GUEST_TEXTS = defineTexts({ ...SHARED_WORDS, ...GUEST_WORDS });

/**
 * Derived from the table, so a label below that names a key the table lacks does not compile.
 */
export type GuestTextKey = TextKey<typeof GUEST_TEXTS>;

export function useGuestText() {
  const language = useLanguage();
  return { g: useTexts(GUEST_TEXTS), language };
}

/**
 * A `Record` over the whole union: a new preset must get its texts here before the code compiles.
 * `custom` has no lead of its own and repeats its title.
 */
export const GUEST_PRESET_LABELS: Record<GuestPreset, Record<'title' | 'lead', GuestTextKey>> = {
  meeting_only: { title: 'presetMeetingOnly', lead: 'presetMeetingOnlyLead' },
  workspace_visitor: { title: 'presetWorkspaceVisitor', lead: 'presetWorkspaceVisitorLead' },
  collaborator: { title: 'presetCollaborator', lead: 'presetCollaboratorLead' },
  custom: { title: 'presetCustom', lead: 'presetCustom' },
};

export const VISITOR_FIELD_LABELS: Record<VisitorProfileField, GuestTextKey> = {
  email: 'fieldEmail',
  company: 'fieldCompany',
  phone: 'fieldPhone',
  job_title: 'fieldJobTitle',
  purpose: 'fieldPurpose',
};

const PURPOSE_TEXT_KEYS: Record<VisitPurpose, GuestTextKey> = {
  general_visit: 'purposeGeneral',
  office_tour: 'purposeOfficeTour',
  sales: 'purposeSales',
  customer: 'purposeCustomer',
  support: 'purposeSupport',
  event: 'purposeEvent',
  interview: 'purposeInterview',
  candidate: 'purposeCandidate',
  vendor: 'purposeVendor',
  partner: 'purposePartner',
  investor: 'purposeInvestor',
  onboarding: 'purposeOnboarding',
  training: 'purposeTraining',
  other: 'purposeOther',
};

/**
 * Takes `g` instead of calling the hook, so it can be used inside loops and callbacks. "sales"
 * gives the text of `purposeSales`; a purpose that is not in the table, say "audit", is shown as
 * it came.
 */
export function visitPurposeLabel(
  g: (key: GuestTextKey) => string,
  purpose: string | null | undefined,
): string {
  // `Object.hasOwn` looks at the table's own keys only, so a purpose such as "toString" is not
  // mistaken for an entry inherited from the prototype.
  if (!purpose) return '—';
  return Object.hasOwn(PURPOSE_TEXT_KEYS, purpose)
    ? g(PURPOSE_TEXT_KEYS[purpose as VisitPurpose])
    : purpose;
}
