/*
 * Gives the sample company two invitations from the past, dated back from the company's clock so
 * that their ages stay the same whenever the sample is made.
 */
import { endOfCompanyDay } from '#service/directory/company-day.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { INVITATION_LASTS_DAYS, invitationsOf } from './invitations.ts';

const { memberId, email, name, role } = samplePerson('newcomer');

/**
 * `daysAgo` moves both dates. With 12, the mail went out twelve days back and expiry falls
 * INVITATION_LASTS_DAYS minus 12 days from today, which is past only while invitations last less
 * than that.
 */
const PAST_INVITATIONS = [
  { memberId, email, name, role, outcome: 'accepted', daysAgo: 3 },
  {
    memberId: sampleId('member salma'),
    email: 'salma.nasser@sample.example',
    name: 'سلمى ناصر',
    role: 'sales',
    outcome: null,
    daysAgo: 12,
  },
] as const;

/** One that was accepted, and one that has run out. */
export function addPastInvitations(company: CompanyContext): void {
  for (const { daysAgo, ...invitee } of PAST_INVITATIONS) {
    invitationsOf(company).save({
      ...invitee,
      id: sampleId(`invitation ${invitee.email}`),
      inviterName: samplePerson('owner').name,
      mailedAt: timestamp(company.clock, -daysAgo * DAY_MS),
      expiresAt: endOfCompanyDay(company, INVITATION_LASTS_DAYS - daysAgo),
      tokenDigests: [],
    });
  }
}
