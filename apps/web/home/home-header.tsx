/*
 * Builds the page header: a greeting by given name, a line with the day and a short summary, and
 * buttons for a new task and for entering an office. The summary uses the work counts once they
 * are there, and the membership's name and roles before that. Each button needs its own
 * permission, and the one for the office is also left out when the page is shown inside a world.
 */
import { DoorOpen } from 'lucide-react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { MyWork } from '#contracts/work/work.ts';
import { areaLabel } from '#core/dashboard/area-navigation.tsx';
import { worldToOffer } from '#core/dashboard/company-paths.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { useSurface } from '#core/kit/page/surface.ts';
import { isBuiltInRole, ROLE_LABELS } from '#core/session/role-labels.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { givenName } from '#rules/texts/given-name.ts';
import { NewTaskButton } from '#work/embedded-work.tsx';
import { isAwaited, type WorldsSource } from './home-sources.ts';
import { useHomeText } from './home-texts.ts';

const DAY_IN_FULL = { weekday: 'long', day: 'numeric', month: 'long' } as const;

export function HomeHeader({ work, worlds }: { work: MyWork | null; worlds: WorldsSource }) {
  const { h, language } = useHomeText();
  const may = useMay();
  const { surface } = useSurface();
  const name = givenName(useWorkspace().me.user.name);
  // Arabic has a comma of its own. The name is isolated, so that one written in the other script
  // does not reorder the greeting.
  const greeting = `${h('homeGreeting')}${language === 'ar' ? '، ' : ', '}${isolateText(name)}`;
  // The day that came with the work data is preferred, so that the date fits the counts beside it.
  const day = formatWorkDate(work?.day ?? todayIso(), language, DAY_IN_FULL);
  // The summary is a hook called within the markup, so it must stay outside any condition.
  return (
    <PageHeader
      title={<span data-page-title={areaLabel('home', language, '')}>{greeting}</span>}
      lead={[day, ...useSummary(work)].join(' · ')}
      actions={
        <>
          {may('tasks.create') && <NewTaskButton />}
          {surface !== 'world' && may('world.join') && <EnterButton worlds={worlds} />}
        </>
      }
    />
  );
}

function useSummary(work: MyWork | null): string[] {
  const { h, counted } = useHomeText();
  const { name, roles, roleName } = useWorkspace().membership;
  // Work is missing while it loads, after a failure, and for a member who may not read tasks. A
  // role that is not built in shows the membership's roleName, or the word for an employee if
  // there is none.
  if (!work)
    return [
      name,
      ...roles.map((role) =>
        isBuiltInRole(role) ? h(ROLE_LABELS[role]) : (roleName ?? h('roleEmployee')),
      ),
    ];
  const { open, today, overdue, upcoming } = work.counts;
  // Looks at all open tasks, not just today's, so a member whose tasks are all due later is not
  // told that nothing waits.
  if (open === 0) return [h('homeLeadClear')];
  return [
    counted(today, h('today')),
    counted(overdue, h('overdue')),
    counted(upcoming, h('upcoming')),
  ];
}

/** Holds its place while the offices load. */
function EnterButton({ worlds }: { worlds: WorldsSource }) {
  const { h } = useHomeText();
  const { me, openWorld, expectWorld } = useWorkspace();
  const world = worldToOffer(worlds.data, me);
  if (!world && !isAwaited(worlds)) return null;
  return (
    <SecondaryButton
      className="ws-enter"
      icon={<DoorOpen />}
      disabled={!world}
      // A pointer rests on the button for a moment before it presses.
      onPointerEnter={() => world && expectWorld?.(world.id)}
      onClick={() => world && openWorld(world.id)}
    >
      {h(me.lastWorldId ? 'returnToWorld' : 'enterWorld')}
    </SecondaryButton>
  );
}
