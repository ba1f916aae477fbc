/*
 * Builds the draft a new guest link starts from and the partial updates that belong to a choice of
 * preset or purpose. `firstDraft` combines the same helpers, so a fresh form and a later choice
 * follow the same rules. Company defaults are optional, with fixed fallbacks.
 */
import type { GuestPreset } from '#contracts/visitors/guest-policy.ts';
import type { VisitorSettings } from '#contracts/visitors/public-office.ts';
import { defaultVisitMinutes } from '#contracts/visitors/visit-times.ts';
import type { VisitPurpose } from '#contracts/visitors/vocabulary.ts';
import { guestPolicyPresets, policyPartsOf } from '#rules/visitors/guest-policy-rules.ts';
import type { LinkDraft } from './link-form-rules.ts';

/**
 * `as const` keeps the literal values, from which `LinkDraft` takes its type for `length`.
 */
export const VISIT_LENGTHS = [
  { length: 120, label: 'durationStandard' },
  { length: 240, label: 'durationEvent' },
  { length: 480, label: 'durationFullDay' },
  { length: 'custom', label: 'durationCustom' },
] as const;

/** Each link begins with these, whatever the last one was like. */
export const FOR_NOBODY_YET = { email: '', displayName: '', hours: 24 } as const;

/** What the company asks of visitors unless a link says otherwise. */
export type LinkDefaults = Pick<
  VisitorSettings,
  'defaultApproval' | 'defaultVisitMinutes' | 'profileFields'
>;

export function firstDraft(defaults?: LinkDefaults): LinkDraft {
  return {
    ...FOR_NOBODY_YET,
    ...presetChoice('workspace_visitor', defaults),
    isAdvanced: false,
    floorId: '',
    roomId: '',
    hostMembershipId: '',
    maxUses: '',
    purpose: 'general_visit',
    customHours: 2,
    ...lengthChoice(defaults?.defaultVisitMinutes ?? defaultVisitMinutes('general_visit')),
    zoneIds: [],
    fields: defaults?.profileFields ?? ['email', 'company'],
  };
}

export function presetChoice(preset: GuestPreset, defaults?: LinkDefaults) {
  const isUsual = guestPolicyPresets[preset].approvalRequired;
  // The company default can lift a preset's approval but not add it: 'automatic' turns true into
  // false, and a preset without approval stays without.
  const approvalRequired = isUsual && defaults?.defaultApproval !== 'automatic';
  return { preset, parts: policyPartsOf(preset), approvalRequired };
}

export function purposeChoice(purpose: VisitPurpose): Partial<LinkDraft> {
  return { purpose, ...lengthChoice(defaultVisitMinutes(purpose)) };
}

function lengthChoice(minutes: number): Pick<LinkDraft, 'length'> & Partial<LinkDraft> {
  const offered = VISIT_LENGTHS.find(({ length }) => length === minutes);
  if (offered) return { length: offered.length };
  // Lengths not on offer become whole hours: 180 minutes give custom with 3, and 90 round to 2. An
  // offered length leaves `customHours` untouched.
  return { length: 'custom', customHours: Math.round(minutes / 60) };
}
