/*
 * Loads an organization's schedules and lays them out as the company week, the holidays, the other
 * schedules and who is assigned to them. One loaded view feeds all the cards, and they share one
 * reload, so a change made in one card reaches the rest through fresh data. The only local state
 * is what the editor is open for. The editor's schedule is looked up in the view at each render,
 * so it follows a reload while open.
 */
import { Pencil } from 'lucide-react';
import { useState } from 'react';
import type { SchedulesView, WorkSchedule } from '#contracts/people/work-schedules.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { DEFAULT_RULES } from '#rules/people/schedule-rules.ts';
import { HolidaysCard } from './holidays-card.tsx';
import { OtherSchedulesCard } from './other-schedules-card.tsx';
import { ScheduleAssignments } from './schedule-assignments.tsx';
import { ScheduleEditor } from './schedule-editor.tsx';
import { WeekView } from './week-view.tsx';
import '#people/hr/hr.css';
import './schedules.css';

export function SchedulesTab() {
  const { organizationId } = useWorkspace();
  // The organization id is the dependency, so switching to another organization loads its
  // schedules.
  const schedules = useResource(() => hrApi(organizationId).schedules(), [organizationId]);
  return (
    <ResourceView resource={schedules} keep>
      {(view) => <Schedules view={view} onChanged={schedules.reload} />}
    </ResourceView>
  );
}

function Schedules({ view, onChanged }: { view: SchedulesView; onChanged(): void }) {
  // Undefined keeps the editor closed. An object opens it: with companyDefault for the company
  // week, with a schedule for that one, and with neither for a new one.
  const [editing, setEditing] = useState<{ schedule?: WorkSchedule; companyDefault?: boolean }>();
  // Undefined until a default schedule exists. The card then shows the default rules, and the
  // editor starts without a record.
  const companyWeek = view.schedules.find(({ isDefault }) => isDefault);
  const others = view.schedules.filter(({ isDefault }) => !isDefault);
  const { canManage } = view;

  // The state holds the schedule as it was when clicked, so its current copy is looked up by id
  // after a reload. If it is gone from the list, the clicked copy stays in use. For a new schedule
  // there is nothing to find and the result is undefined.
  const newestOf = (one?: WorkSchedule) => others.find(({ id }) => id === one?.id) ?? one;

  // In the editor's props the explicit schedule must come after the spread of the editing state,
  // or the copy from the click would win over the newest one. The assignments appear only once
  // there is a schedule besides the company week.
  return (
    <div className="hr-stack hr-own-width">
      <div className="app-halves">
        <CompanyWeekCard
          view={view}
          week={companyWeek}
          onEdit={() => setEditing({ companyDefault: true })}
        />
        <HolidaysCard holidays={view.holidays} canManage={canManage} onChanged={onChanged} />
      </div>
      <OtherSchedulesCard
        schedules={others}
        people={view.people}
        canManage={canManage}
        onEdit={(schedule) => setEditing({ schedule })}
        onChanged={onChanged}
      />
      {others.length > 0 && (
        <ScheduleAssignments view={view} others={others} onChanged={onChanged} />
      )}
      {editing && (
        <ScheduleEditor
          {...editing}
          schedule={editing.companyDefault ? companyWeek : newestOf(editing.schedule)}
          view={view}
          reload={onChanged}
          onClose={() => setEditing(undefined)}
        />
      )}
    </div>
  );
}

interface CompanyWeekCardProps {
  view: SchedulesView;
  week: WorkSchedule | undefined;
  onEdit(): void;
}

/**
 * Without a saved week it shows the view's timezone, a remark that nothing is set, and the default
 * rules.
 */
function CompanyWeekCard({ view, week, onEdit }: CompanyWeekCardProps) {
  const { a } = useAttendanceText();
  const lead = (
    <>
      <bdi dir="ltr">{week?.timezone ?? view.timezone}</bdi>
      {!week && ` · ${a('companyNotSet')}`}
    </>
  );
  const editButton = (
    <SecondaryButton size="sm" className="hr-unbroken" icon={<Pencil />} onClick={onEdit}>
      {a('editSchedule')}
    </SecondaryButton>
  );
  // The edit button is handed to the card only if the view says that this user can manage
  // schedules.
  return (
    <Card title={a('companySchedule')} lead={lead} action={view.canManage && editButton}>
      <WeekView rules={week?.rules ?? DEFAULT_RULES} />
    </Card>
  );
}
