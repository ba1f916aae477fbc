/*
 * Holds the shape of the guest link draft and the rules that turn it into a request. Fields edit a
 * `LinkDraft` through `DraftProps`, and `linkRequest` trims, converts and leaves out values when
 * the link is made. Visitor details go in when areas are given, and the policy, limit and place
 * when the advanced view is on. The helpers also word validity periods and tell which toggles a
 * member may grant.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { Language } from '#contracts/language.ts';
import type { GuestLinkRequest } from '#contracts/visitors/guest-calls.ts';
import {
  type GuestPreset,
  MOST_USES,
  type PolicyParts,
  type VisitRules,
} from '#contracts/visitors/guest-policy.ts';
import type { VisitorArea } from '#contracts/visitors/public-office.ts';
import type { VisitorProfileField, VisitPurpose } from '#contracts/visitors/vocabulary.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { typedNumber } from '#rules/reading/numbers.ts';
import type { GuestPermission } from '#rules/visitors/guest-permissions.ts';
import { canGrantCapability } from '#rules/visitors/guest-policy-rules.ts';
import type { VISIT_LENGTHS } from './new-link-defaults.ts';

export const GUEST_LINK_PRESETS = ['meeting_only', 'workspace_visitor', 'collaborator'] as const;

/**
 * Joins each policy part with its own keys, as in 'meetings.join', so a key paired with the wrong
 * part does not compile.
 */
export type Toggle = {
  [Part in keyof PolicyParts]: `${Part}.${keyof PolicyParts[Part] & string}`;
}[keyof PolicyParts];

/**
 * Toggles missing from this map need no particular permission, and `canGrantToggle` allows them to
 * anyone.
 */
const TOGGLE_CAPABILITIES: Partial<Record<Toggle, GuestPermission>> = {
  'meetings.join': 'communications.meeting.join',
  'meetings.screenShare': 'communications.screen.share',
  'meetings.temporaryFiles': 'guest.meeting.files',
  'chat.members': 'guest.chat.members',
  'world.interact': 'world.interact',
};

export interface SavedArea extends VisitorArea {
  id: string;
}

/** All that the form holds. */
export interface LinkDraft {
  email: string;
  displayName: string;
  hours: GuestLinkRequest['expiresInHours'];
  preset: GuestPreset;
  parts: PolicyParts;
  approvalRequired: boolean;
  isAdvanced: boolean;
  floorId: string;
  roomId: string;
  hostMembershipId: string;
  /** As typed. */
  maxUses: string;
  purpose: VisitPurpose;
  /**
   * One of the offered minute counts or 'custom'; `customHours` counts just for the latter.
   */
  length: (typeof VISIT_LENGTHS)[number]['length'];
  customHours: number;
  /**
   * The `id` of each ticked `SavedArea`, whatever its type, and not its `areaId`.
   */
  zoneIds: string[];
  fields: VisitorProfileField[];
}

export interface DraftProps {
  draft: LinkDraft;
  change(changes: Partial<LinkDraft>): void;
}

export function canGrantToggle(toggle: Toggle, permissions: readonly Permission[]): boolean {
  const capability = TOGGLE_CAPABILITIES[toggle];
  return !capability || canGrantCapability(capability, permissions);
}

/** Null is unlimited, so a typing slip must never read as null. */
export function readMaxUses(typed: string): number | null | 'invalid' {
  if (typed.trim() === '') return null;
  const uses = typedNumber(typed);
  // Zero is refused too, so it cannot pass for "no limit".
  return isWholeIn(uses, { min: 1, max: MOST_USES }) ? uses : 'invalid';
}

/** `areas` are those on offer, and null where the form shows no visitor details. */
export function linkRequest(
  draft: LinkDraft,
  areas: readonly SavedArea[] | null,
): GuestLinkRequest | 'invalid' {
  const email = draft.email.trim();
  const displayName = draft.displayName.trim();
  // Spreading null or an empty string adds no keys, so blank fields are absent from the request
  // instead of being sent empty.
  const simple = {
    ...(areas && visitorPart(draft, areas)),
    ...(email && { guestEmail: email, email }),
    ...(displayName && { displayName }),
    expiresInHours: draft.hours,
    preset: draft.preset,
    approvalRequired: draft.approvalRequired,
  };
  // Returning before the limit is read means that a bad value left in the hidden advanced view
  // cannot block a simple link.
  if (!draft.isAdvanced) return simple;

  const maxUses = readMaxUses(draft.maxUses);
  if (maxUses === 'invalid') return 'invalid';
  return {
    ...simple,
    policy: draft.parts,
    maxUses,
    ...(draft.hostMembershipId && { hostMembershipId: draft.hostMembershipId }),
    floorId: draft.floorId || null,
    roomId: draft.roomId || null,
  };
}

function visitorPart(draft: LinkDraft, areas: readonly SavedArea[]) {
  // Custom lengths are in hours and the others already in minutes: 3 custom hours give 180.
  const minutes = draft.length === 'custom' ? draft.customHours * 60 : draft.length;
  // Filtering the areas on offer drops ticked ids that are no longer among them.
  const chosen = areas.filter(({ id }) => draft.zoneIds.includes(id));
  return {
    visitor: visitorRulesOfAreas(draft.purpose, minutes, chosen),
    profileFields: draft.fields,
  };
}

function visitorRulesOfAreas(
  purpose: VisitPurpose,
  visitMinutes: number,
  areas: readonly VisitorArea[],
): VisitRules {
  const idsOf = (type: VisitorArea['areaType']) =>
    areas.filter(({ areaType }) => areaType === type).map(({ areaId }) => areaId);
  // Ticked areas are sorted into floors, rooms and zones by type; a seat shared by two of them is
  // listed once.
  return {
    purpose,
    visitMinutes,
    floorIds: idsOf('floor'),
    roomIds: idsOf('room'),
    zoneIds: idsOf('zone'),
    seatIds: [...new Set(areas.flatMap(({ seatIds }) => seatIds))],
  };
}

const ARABIC_COUNTS = {
  day: { one: 'يوم واحد', two: 'يومان', few: 'أيام', many: 'يوماً' },
  hour: { one: 'ساعة واحدة', two: 'ساعتان', few: 'ساعات', many: 'ساعة' },
};

export function validityLabel(hours: number, language: Language): string {
  // Must come before the day rule, which would read 168 hours as 7 days.
  if (hours === 7 * 24) return language === 'ar' ? 'أسبوع' : '1 week';
  // Whole days are worded as days: 48 hours become 2 days, while 36 stay hours.
  const unit = hours % 24 === 0 ? 'day' : 'hour';
  const count = unit === 'day' ? hours / 24 : hours;
  if (language !== 'ar') return `${count} ${unit}${count === 1 ? '' : 's'}`;
  const { one, two, few, many } = ARABIC_COUNTS[unit];
  // Arabic has the number within the words for one and two; from 3 to 10 the `few` form follows
  // the digit, and above that `many`.
  if (count <= 2) return count === 1 ? one : two;
  return `${count} ${count <= 10 ? few : many}`;
}
