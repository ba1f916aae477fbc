import { findEmployee } from '#service/areas/hr/staff.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { AttendanceBook } from './attendance-book.ts';
import { policyOf } from './attendance-policy.ts';
import { endWorkdays, findWorkday } from './clocked-days.ts';

/** Entering an office starts the workday, and leaving the last one ends it. */
export function followOffice(host: AreaHost): void {
  const channel = liveChannelOf(host);
  const entered = new WeakSet<LiveSession>();
  /** By company: calls off the next look at those who are waiting for their hours to begin. */
  const rounds = new Map<string, () => void>();

  const userIdsIn = ({ organizationId }: CompanyContext) =>
    channel.sessions(organizationId).map(({ participant }) => participant.actorId);

  function keepLooking(company: CompanyContext): void {
    if (rounds.has(company.organizationId)) return;
    const look = () => {
      rounds.delete(company.organizationId);
      const userIds = userIdsIn(company);
      if (userIds.length === 0) return;
      keepLooking(company);
      startDays(company, userIds, { firstOnly: true });
    };
    rounds.set(company.organizationId, host.clock.after(MINUTE_MS, look));
  }

  // A timer gives each write a transaction: these events come from sockets, which have none.
  const stopWatching = channel.watch(({ kind, session }) => {
    if (kind !== 'left' && (kind !== 'connected' || entered.has(session))) return;
    const company = { ...host, organizationId: session.room.organizationId };
    const userId = session.participant.actorId;
    if (kind === 'connected') {
      entered.add(session);
      host.clock.after(0, () => startDays(company, [userId], { firstOnly: false }));
      keepLooking(company);
    } else if (!userIdsIn(company).includes(userId)) {
      host.clock.after(0, () => followsOffice(company) && endWorkdays(company, userId));
    }
  });

  host.onDispose(() => {
    stopWatching();
    for (const callOff of rounds.values()) callOff();
  });
}

/** `firstOnly` leaves alone those who ended their day and stayed. Guests are no employees. */
function startDays(company: CompanyContext, userIds: string[], { firstOnly = false }): void {
  if (!followsOffice(company)) return;
  const book = new AttendanceBook(company);
  for (const userId of userIds) {
    const person = findEmployee(company, userId);
    if (!person) continue;
    if (!firstOnly || !findWorkday(company, userId, book.calendar.todayOf(person)))
      book.start(person);
  }
}

function followsOffice(company: CompanyContext): boolean {
  const { enabled, worldAuto } = policyOf(company);
  return enabled && worldAuto;
}
