import { todayIso } from '#contracts/calendar-days.ts';
import type { CustomerCalls } from '#contracts/customers/customer-calls.ts';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import { type CompanyMember, HELD_THINGS, type HeldThings } from '#contracts/people/members.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useHrText } from '#people/hr/hr-texts.ts';
import { formatCount, joinWords } from '#rules/texts/formats.ts';
import { workApi } from '#work/model/work-api.ts';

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
  const held = useHeld(userId).filter(({ count }) => count > 0);
  if (held.length === 0) return null;
  const things = held.map(({ noun, count }) => `${h(noun)}: ${formatCount(count, language)}`);
  return (
    <span className="app-note" role="status">
      {h('stillHolds', { things: joinWords(things, language) })}
    </span>
  );
}

function useHeld(userId: string) {
  const { organizationId } = useWorkspace();
  const may = useMay();
  const isAllowed = [may('tasks.read'), may('sales.read'), may('bookings.admin')] as const;
  const [seesTasks, seesDeals, seesBookings] = isAllowed;
  const load = async () => {
    const customers = productApi.calls<CustomerCalls>(organizationId);
    const countTasks = async () => {
      const { total } = await workApi(organizationId).tasks({
        scope: 'all',
        assigneeUserId: userId,
        status: ['open', 'in_progress', 'blocked'],
        limit: 1,
      });
      return total;
    };
    const countDeals = async () => {
      const { stages } = await customers('GET company/crm/deals/board')();
      return stages.flatMap(({ deals }) => deals).filter((deal) => deal.owner_user_id === userId)
        .length;
    };
    const countBookings = async () => {
      const ahead = { scope: 'all', hostUserId: userId, from: todayIso() } as const;
      const { items } = await productApi.bookings(organizationId).list(ahead);
      return items.filter(({ status }) => ['pending', 'confirmed'].includes(status)).length;
    };
    // The question stands without them.
    const counted = (isSeen: boolean, count: () => Promise<number>) =>
      isSeen ? count().catch(() => 0) : 0;
    const others = productApi.calls<MemberCalls>(organizationId)('GET members/held')({ userId });
    const [tasks, deals, bookings, held] = await Promise.all([
      counted(seesTasks, countTasks),
      counted(seesDeals, countDeals),
      counted(seesBookings, countBookings),
      others.catch((): HeldThings => ({})),
    ]);
    return [
      { noun: 'heldTasks', count: tasks },
      { noun: 'heldDeals', count: deals },
      { noun: 'heldBookings', count: bookings },
      ...HELD_THINGS.map((thing) => ({ noun: `held_${thing}` as const, count: held[thing] ?? 0 })),
    ] as const;
  };
  return useResource(load, [organizationId, userId, seesTasks, seesDeals, seesBookings]).data ?? [];
}
