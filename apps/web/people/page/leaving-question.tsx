/*
 * Asks whether a member should really be removed and shows what that person still has in hand.
 * StillHeld turns the counts loaded by useHeld into one sentence, and polls again only after a
 * failed load. Counts come from several services at once; a refusal counts as nothing held, while
 * another failure fails the whole load, so partial figures are not shown.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import { type CompanyMember, HELD_THINGS, type HeldThings } from '#contracts/people/members.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { isRefusal } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import { hasStarted, isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { formatCount, joinWords } from '#rules/texts/formats.ts';
import { isToDo } from '#rules/work/due-rules.ts';
import { workApi } from '#work/model/work-api.ts';

const ASK_AGAIN_MS = 5000;
/**
 * Caps the tasks fetched for checking, not the count, which starts from the reported total.
 */
const MOST_TASKS = 500;

export function LeavingQuestion({ member }: { member: CompanyMember }) {
  const { h } = useHrText();
  return (
    <>
      {h('confirmRemove', { name: member.name })} <StillHeld userId={member.userId} />
    </>
  );
}

/** What somebody who is to leave has in hand, as far as the asker sees it. */
export function StillHeld({ userId }: { userId: string }) {
  const { h, language } = useHrText();
  const { data, state, reload } = useHeld(userId);
  // Not every failure is one that the frame notices, and nobody looks for a line that is missing.
  usePolling({ state, reload }, state === 'error' ? ASK_AGAIN_MS : null);
  // Without data this stays undefined, which leads to the "not known" text; an empty list means
  // nothing is held, and the note disappears.
  const held = data?.filter(({ count }) => count > 0);
  if (held?.length === 0) return null;
  const things = held?.map(({ noun, count }) => `${h(noun)}: ${formatCount(count, language)}`);
  return (
    <span className="app-note" role="status">
      {things ? h('stillHolds', { things: joinWords(things, language) }) : h('heldNotKnown')}
    </span>
  );
}

function useHeld(userId: string) {
  const { organizationId } = useWorkspace();
  const may = useMay();
  const isAllowed = [may('tasks.read'), may('sales.read'), may('bookings.admin')] as const;
  // Separate booleans serve as dependencies below, because the array itself is new on every
  // render.
  const [seesTasks, seesDeals, seesBookings] = isAllowed;
  const load = async () => {
    const customers = productApi.calls<CustomerCalls>(organizationId);
    const countTasks = async () => {
      const { items, total } = await workApi(organizationId).tasks({
        scope: 'all',
        assigneeUserId: userId,
        status: ['open', 'in_progress', 'blocked'],
        limit: MOST_TASKS,
      });
      // Subtracts the returned tasks that are no longer to do, so whatever total counts beyond
      // them stays in. With total 2 and one of two items called off, the result is 1.
      return total - items.filter((task) => !isToDo(task)).length;
    };
    const countDeals = async () => {
      const { stages } = await customers('GET company/crm/deals/board')();
      return stages.flatMap(({ deals }) => deals).filter((deal) => deal.owner_user_id === userId)
        .length;
    };
    const countBookings = async () => {
      const ahead = { scope: 'all', hostUserId: userId, from: todayIso() } as const;
      const { items } = await productApi.bookings(organizationId).list(ahead);
      // The query starts from today's date, so bookings that began earlier today still have to be
      // dropped here.
      return items.filter((booking) => isOpenBooking(booking) && !hasStarted(booking)).length;
    };
    // Takes a function rather than a promise, so that without the right no request is sent.
    const counted = (isSeen: boolean, count: () => Promise<number>) =>
      isSeen ? unlessRefused(count(), 0) : 0;
    const others = productApi.calls<MemberCalls>(organizationId)('GET members/held')({ userId });
    const [tasks, deals, bookings, held] = await Promise.all([
      counted(seesTasks, countTasks),
      counted(seesDeals, countDeals),
      counted(seesBookings, countBookings),
      unlessRefused<HeldThings>(others, {}),
    ]);
    // The nouns double as text keys. After a refusal held is empty, and its things all count 0.
    return [
      { noun: 'heldTasks', count: tasks },
      { noun: 'heldDeals', count: deals },
      { noun: 'heldBookings', count: bookings },
      ...HELD_THINGS.map((thing) => ({ noun: `held_${thing}` as const, count: held[thing] ?? 0 })),
    ] as const;
  };
  return useResource(load, [organizationId, userId, seesTasks, seesDeals, seesBookings]);
}

/** What the service does not tell this person leaves the rest standing; a lost connection does not. */
function unlessRefused<Value>(asked: Promise<Value>, otherwise: Value): Promise<Value> {
  // Only a refusal is replaced; rethrowing the rest is what puts the resource into its error state
  // and starts the polling.
  return asked.catch((failure) => {
    if (isRefusal(failure)) return otherwise;
    throw failure;
  });
}
