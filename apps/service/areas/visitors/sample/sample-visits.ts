/*
 * Writes a set of sample visits covering different guests, purposes and outcomes. Each is told as
 * a short story in minutes before now, from which the timestamps, the policy and the kind of visit
 * are derived. A visit's id comes from its place in the list, and other samples refer to visits by
 * that number.
 */
import type { GuestPreset } from '#contracts/visitors/guest-policy.ts';
import { guestPolicyFromPreset } from '#rules/visitors/guest-policy-rules.ts';
import { type StoredVisit, visitsOf } from '#service/areas/guests/visits.ts';
import { MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';

/**
 * In minutes, like the numbers in the stories.
 */
const DAY = 24 * 60;

const GUESTS = {
  khaled: {
    displayName: 'خالد المنصوري',
    company: 'مجموعة الواحة التجارية',
    email: 'khaled@oasis.example',
  },
  jonas: { displayName: 'Jonas Weber', company: 'Weber Lichtbau', email: 'jonas@weber.example' },
  elena: { displayName: 'Elena Rossi', email: 'elena@rossi.example' },
  amina: { displayName: 'Amina Diallo', email: 'amina.diallo@post.example' },
  tomas: { displayName: 'Tomás Ferreira', company: 'Porto Timber', email: 'tomas@timber.example' },
  reem: { displayName: 'ريم الحداد', company: 'مدارس الأفق الأهلية', email: 'reem@ufuq.example' },
  salma: { displayName: 'Salma Idris' },
  victor: { displayName: 'Victor Hale' },
};

/**
 * The age counts back from now to the request. The time inside runs from admission, one minute
 * after the request, and is left out for a visit that has not ended or was denied.
 */
type Story = [
  guest: keyof typeof GUESTS,
  purpose: StoredVisit['purpose'],
  host: Parameters<typeof samplePerson>[0],
  status: StoredVisit['status'],
  minutesAgo: number,
  minutesInside?: number,
];

/**
 * Add new stories at the end: the sample office picks visits 2, 3, 7 and 14 by position. The three
 * event visits start about six days ago to fall within the partner day, which begins on the full
 * hour. At 14:37 that event runs from 14:00 to 17:00, and Elena asks to come in at 14:37.
 */
const STORIES: Story[] = [
  ['amina', 'interview', 'hr', 'requested', 3],
  ['khaled', 'customer', 'manager', 'active', 25],
  ['jonas', 'vendor', 'owner', 'ended', 190, 48],
  ['reem', 'sales', 'sales', 'ended', DAY + 40, 35],
  ['victor', 'sales', 'manager', 'denied', DAY + 170],
  ['khaled', 'customer', 'manager', 'ended', 2 * DAY + 15, 72],
  ['elena', undefined, 'manager', 'ended', 3 * DAY, 30],
  ['victor', 'office_tour', 'sales', 'revoked', 4 * DAY + 95, 9],
  ['jonas', 'event', 'manager', 'ended', 6 * DAY - 6, 105],
  ['tomas', 'event', 'manager', 'ended', 6 * DAY - 2, 112],
  ['elena', 'event', 'manager', 'ended', 6 * DAY, 84],
  ['reem', 'customer', 'sales', 'ended', 9 * DAY + 130, 41],
  ['khaled', 'customer', 'owner', 'ended', 15 * DAY + 55, 58],
  ['tomas', 'vendor', 'finance', 'ended', 34 * DAY, 26],
  ['salma', 'general_visit', 'support', 'ended', 70, 18],
];

export function addSampleVisits(company: CompanyContext): void {
  for (const [index, story] of STORIES.entries()) {
    visitsOf(company).save({ id: sampleId(`visit ${index}`), ...visitOf(company, story) });
  }
}

function visitOf(company: CompanyContext, story: Story): Omit<StoredVisit, 'id'> {
  const [guest, purpose, host, status, minutesAgo, minutesInside] = story;
  // Counts from the request, so 0 is the request itself. For a request 190 minutes ago, 1 is 189
  // minutes ago.
  const after = (minutes: number) => timestamp(company.clock, (minutes - minutesAgo) * MINUTE_MS);
  // A story without a purpose becomes a meeting, with the narrower preset's name and the matching
  // kind below.
  const preset: GuestPreset = purpose ? 'workspace_visitor' : 'meeting_only';
  const scope = { worldId: SAMPLE_OFFICE_ID, hostUserId: samplePerson(host).accountId };
  // A revoked visit was let in first, so it has an admission time as well.
  const wasAdmitted = status !== 'requested' && status !== 'denied';
  // The extra minute is the wait for admission. With 190 and 48, admission is 189 minutes ago and
  // the end 141 minutes ago, which makes 48 inside.
  const endedAt = minutesInside === undefined ? undefined : after(1 + minutesInside);
  return {
    ...GUESTS[guest],
    ...(purpose === 'event'
      ? { kind: 'event', eventId: sampleId('office event partner day') }
      : { kind: purpose ? 'office' : 'meeting' }),
    status,
    purpose,
    policy: guestPolicyFromPreset(preset, scope, { expiresAt: after(DAY) }),
    createdAt: after(0),
    requestedAt: after(0),
    decidedAt: status === 'requested' ? undefined : after(1),
    admittedAt: wasAdmitted ? after(1) : undefined,
    // No page reports for who is inside or waits: they stay a day, so that the sample shows somebody.
    lastSeenAt: endedAt ?? after(status === 'active' || status === 'requested' ? DAY : 1),
    endedAt,
    meetingsJoined: status === 'ended' && purpose !== 'event' ? 1 : 0,
  };
}
