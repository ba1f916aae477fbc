/*
 * Turns status and kind codes into text keys, and through `labelOf` into readable text. Callers
 * pass their own text function along with one of the maps, so the maps do not depend on the
 * language. They stay separate because one code can need different keys: `draft` gives
 * `mStatusDraft` for a meeting and `statusDraft` for something published.
 */
import { plainWords } from '#rules/texts/plain-words.ts';
import type { AdminTextKey } from './admin-texts.ts';

/** From a code of the service to its text. */
type LabelMap = Readonly<Record<string, AdminTextKey>>;

/** A code that the map does not know is shown in plain words. */
export function labelOf<Key extends string>(
  text: (key: Key) => string,
  labels: Readonly<Record<string, Key>>,
  code: string | null | undefined,
): string {
  // Null, undefined and the empty string all end here.
  if (!code) return '—';
  // Own keys only: a code such as `constructor` would otherwise find what the object inherits and
  // pass it to `text`.
  const key = Object.hasOwn(labels, code) ? labels[code] : undefined;
  return key ? text(key) : plainWords(code);
}

export const MEETING_STATUS_LABELS: LabelMap = {
  draft: 'mStatusDraft',
  scheduled: 'mStatusScheduled',
  waiting: 'mStatusWaiting',
  active: 'mStatusActive',
  ended: 'mStatusEnded',
  cancelled: 'mStatusCancelled',
  failed: 'mStatusFailed',
};

export const MEETING_TYPE_LABELS: LabelMap = {
  instant: 'mTypeInstant',
  scheduled: 'mTypeScheduled',
  huddle: 'mTypeHuddle',
  direct_call: 'mTypeDirectCall',
  team: 'mTypeTeam',
  customer: 'mTypeCustomer',
  support: 'mTypeSupport',
};

export const PUBLISH_STATUS_LABELS: LabelMap = {
  published: 'statusPublished',
  draft: 'statusDraft',
  archived: 'statusArchived',
};

export const ROOM_KIND_LABELS: LabelMap = {
  lobby: 'roomLobby',
  meeting: 'roomMeeting',
  focus: 'roomFocus',
  social: 'roomSocial',
  department: 'roomDepartment',
  workspace: 'roomWorkspace',
  executive: 'roomExecutive',
  showroom: 'roomShowroom',
  training: 'roomTraining',
};

export const ORGANIZATION_STATUS_LABELS: LabelMap = {
  active: 'orgActive',
  restricted: 'orgRestricted',
  suspended: 'orgSuspended',
};

export const REQUIREMENT_LABELS: LabelMap = {
  optional: 'optional',
  required: 'required',
  not_available: 'notAvailable',
};
