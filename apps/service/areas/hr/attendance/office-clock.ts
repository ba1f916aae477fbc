import { findEmployee } from '#service/areas/hr/staff.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { HOUR_MS, MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { AttendanceBook } from './attendance-book.ts';
import { attendanceSettings, policyOf } from './attendance-policy.ts';
import { endWorkdays, findWorkday, hasStarted, workdaysOf } from './clocked-days.ts';

/**
 * A page that was cut off comes back by itself, and says again each minute that it is in sight. After
 * longer, somebody has opened their computer, or come back to it.
 */
const RETURNS_WITHIN_MS = HOUR_MS;

/** Less than a break: only the network was away. */
const SHORT_CUT_MS = 10 * MINUTE_MS;

/** Entering an office starts the workday, and leaving the last one ends it. */
export function followOffice(host: AreaHost): void {
  const channel = liveChannelOf(host);
  const entered = new WeakSet<LiveSession>();
  /** By company: calls off the next look at those who are waiting for their hours to begin. */
  const rounds = new Map<string, () => void>();
  /** One account may work for two companies, and each has its own hours. */
  const employeeIn = (organizationId: string, userId: string) => `${organizationId} ${userId}`;
  /** Who has moved, or come back to their screen, since the last look. */
  const awake = new Set<string>();
  /** By office, since after a cut the page of each comes back. */
  const cutOffAt = new Map<string, number>();
  /** Whom leaving has clocked out. Who had done that themselves stays so after a short cut. */
  const clockedOut = new Set<string>();
  /** By sign-in, since a phone beside the bed shows nobody at work. */
  const seenAt = new Map<string, number>();

  const userIdsIn = ({ organizationId }: CompanyContext) =>
    channel.sessions(organizationId).map(({ participant }) => participant.actorId);

  function keepLooking(company: CompanyContext): void {
    if (rounds.has(company.organizationId)) return;
    const look = () => {
      rounds.delete(company.organizationId);
      const userIds = userIdsIn(company);
      if (userIds.length === 0) return;
      keepLooking(company);
      const active = userIds.filter((userId) =>
        awake.delete(employeeIn(company.organizationId, userId)),
      );
      startDays(company, userIds, { active, firstOnly: true });
    };
    rounds.set(company.organizationId, host.clock.after(MINUTE_MS, look));
  }

  // A timer gives each write a transaction: these events come from sockets, which have none.
  const stopWatching = channel.watch(({ kind, session, before }) => {
    const { organizationId } = session.room;
    const { actorId: userId, worldId } = session.state;
    const employee = employeeIn(organizationId, userId);
    const page = `${worldId} ${userId}`;
    const cutOff = cutOffAt.get(page) ?? 0;
    if (kind === 'changed' && session.state.animation !== before.animation) awake.add(employee);
    if (kind === 'dropped') cutOffAt.set(page, host.clock.now());
    if (kind === 'connected') cutOffAt.delete(page);
    if (kind !== 'left' && (kind !== 'connected' || entered.has(session))) return;
    const company = { ...host, organizationId };
    if (kind === 'connected') {
      entered.add(session);
      const awayMs = host.clock.now() - cutOff;
      const active = awayMs < RETURNS_WITHIN_MS ? [] : [userId];
      const firstOnly = !clockedOut.delete(employee) && awayMs < SHORT_CUT_MS;
      host.clock.after(0, () => startDays(company, [userId], { active, firstOnly }));
      keepLooking(company);
    } else if (!userIdsIn(company).includes(userId)) {
      awake.delete(employee);
      if (hasStarted(company, userId)) clockedOut.add(employee);
      host.clock.after(0, () => followsOffice(company) && endWorkdays(company, userId));
    }
  });

  const stopListening = host.events.on('pageSeen', ({ organizationId, accountId, sessionId }) => {
    const isInOffice = channel
      .sessions(organizationId)
      .some(({ participant }) => participant.credentialId === sessionId);
    const now = host.clock.now();
    const isBack = now - (seenAt.get(sessionId) ?? now) > RETURNS_WITHIN_MS;
    if (isInOffice && isBack) awake.add(employeeIn(organizationId, accountId));
    seenAt.set(sessionId, now);
  });

  host.onDispose(() => {
    stopWatching();
    stopListening();
    for (const callOff of rounds.values()) callOff();
  });
}

/** Recording was turned off and on again: whom that has stopped goes on, unless they may have left. */
export function resumeWorkdays(company: CompanyContext): void {
  const stoppedAt = attendanceSettings(company).switchedAt.at(-2);
  if (stoppedAt === undefined) return;
  const isSoon = company.clock.now() - stoppedAt < HOUR_MS;
  const sessions = liveChannelOf(company).sessions(company.organizationId);
  const isInOffice = (userId: string) =>
    sessions.some(({ participant }) => participant.actorId === userId);
  const book = new AttendanceBook(company);
  for (const { userId } of workdaysOf(company).where({ endsAt: { from: stoppedAt } })) {
    const person = findEmployee(company, userId);
    if (person && (isSoon || isInOffice(userId))) book.start(person);
  }
}

/** `firstOnly` leaves alone those who ended their day and stayed. Guests are no employees. */
function startDays(
  company: CompanyContext,
  userIds: readonly string[],
  { active, firstOnly = false }: { active: readonly string[]; firstOnly?: boolean },
): void {
  if (!followsOffice(company)) return;
  const book = new AttendanceBook(company);
  for (const userId of userIds) {
    const person = findEmployee(company, userId);
    if (!person) continue;
    const today = book.calendar.todayOf(person);
    const isFixed = book.calendar.hoursOn(person, today).rules.kind === 'fixed';
    // Free hours begin at midnight, when an office that was left open shows nobody at work.
    const mayBegin = isFixed || active.includes(userId);
    if (findWorkday(company, userId, today) ? !firstOnly : mayBegin) book.start(person);
  }
}

function followsOffice(company: CompanyContext): boolean {
  const { enabled, worldAuto } = policyOf(company);
  return enabled && worldAuto;
}
