/*
 * Puts together what is shown of a project: its page, its graph of tasks, its activity, its files,
 * and its summary for a room. Each of the first, second and last builds one WorkReading and hands
 * it to the helpers below, so their parts rest on the same reading. Tasks are reached through
 * readableTasks, which gives none to a caller without the right to them, so the project still
 * opens with those parts empty.
 */
import type { CompanyFile } from '#contracts/files/files.ts';
import type { ActivityEvent } from '#contracts/records/records.ts';
import type {
  ProjectFile,
  ProjectGraph,
  ProjectRoom,
  RoomProject,
  WorkProjectDetail,
} from '#contracts/work/work.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { files } from '#service/areas/files/files.ts';
import { meetingsBehind } from '#service/areas/work/tasks/task-detail.ts';
import { TASK_ORDERS } from '#service/areas/work/tasks/task-order.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { milestonesOf, type Project, type Task } from '#service/areas/work/work-records.ts';
import { publishedWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { timelineOf } from '#service/records/activity.ts';
import { newestFirst } from '#service/records/listing.ts';
import { findKind, findReadable, mayRead, namedFor } from '#service/records/readable-records.ts';
import { milestoneRows, projectRow } from './project-lists.ts';

const UPCOMING_TASKS = 6;
const RECENT_EVENTS = 8;
const TASKS_IN_A_ROOM = 200;

export function projectDetail(caller: MemberContext, project: Project): WorkProjectDetail {
  const work = new WorkReading(caller);
  const { id, version, starts_on, customer_id, deal_id, world_id, room_id } = project;
  const members = project.members.map((member) => ({ ...member, person: work.person(member.id) }));
  // A deal that cannot be found for this caller leaves the field null and does not refuse the
  // page.
  const deal = findReadable(caller, findKind(caller, 'deals'), deal_id);
  return {
    ...projectRow(work, project),
    version,
    starts_on,
    customer_id,
    deal_id,
    world_id,
    room_id,
    meetings: meetingsBehind(caller, readableTasks(caller, work, id)),
    members,
    owner: members.find(({ role }) => role === 'owner')?.person ?? null,
    milestones: milestoneRows(work, id),
    files: projectFiles(caller, work, id).length,
    customer: namedFor(caller, 'customers', customer_id),
    deal: deal ? { name: deal.name, status: deal.status } : null,
    room: findRoom(caller, world_id, room_id),
    upcoming: plannedTasks(caller, work, id)
      .filter(isUnfinished)
      .slice(0, UPCOMING_TASKS)
      .map(work.row),
    day: work.day,
    activity: projectActivity(caller, work, id, RECENT_EVENTS),
  };
}

export function projectGraph(caller: MemberContext, projectId: string): ProjectGraph {
  const work = new WorkReading(caller);
  const tasks = readableTasks(caller, work, projectId).filter(
    ({ status }) => status !== 'cancelled',
  );
  // An edge is kept only if both its ends are in the graph. If a task depends on a cancelled one
  // or on one of another project, that edge is dropped and the task stays.
  const ids = new Set(tasks.map(({ id }) => id));
  const edges = tasks
    .flatMap((task) => task.dependencies.map((edge) => ({ ...edge, task_id: task.id })))
    .filter((edge) => ids.has(edge.depends_on_id));
  return {
    tasks: tasks.map(work.row),
    edges,
    milestones: milestoneRows(work, projectId),
    day: work.day,
  };
}

/** Where several projects name the room, the newest active one. */
export function roomProject(caller: MemberContext, worldId: string, roomId: string): RoomProject {
  const work = new WorkReading(caller);
  const inRoom = [...work.projects.values()].filter(
    (project) => project.world_id === worldId && project.room_id === roomId,
  );
  // Taking the last match gives the newest only while the reading holds its projects from oldest
  // to newest.
  const withStatus = (wanted: string) => inRoom.findLast(({ status }) => status === wanted);
  // A completed project stands in when none is active. An archived one is never shown in the room.
  const project = withStatus('active') ?? withStatus('completed');
  if (!project) return { project: null, milestones: [], tasks: [] };
  return {
    project: projectRow(work, project),
    milestones: milestoneRows(work, project.id),
    tasks: plannedTasks(caller, work, project.id).slice(0, TASKS_IN_A_ROOM).map(work.row),
  };
}

export function projectActivity(
  caller: MemberContext,
  work: WorkReading,
  projectId: string,
  limit: number,
): ActivityEvent[] {
  // Every event marks its task as changed, so the newest ones are among those of these tasks.
  const tasks = readableTasks(caller, work, projectId)
    .toSorted(TASK_ORDERS.updated)
    .slice(0, limit);
  // The project's and the milestones' events are searched too. With a limit of 8, the 8 newest
  // events touch 8 tasks at most, so looking at 8 tasks loses none; the merged timeline is then
  // cut to 8 again.
  const parts = [...milestonesOf(caller).where({ project_id: projectId }), ...tasks];
  return timelineOf(caller, projectId, ...parts.map(({ id }) => id)).slice(0, limit);
}

/** Its own and those of its tasks, each once. */
export function projectFiles(
  caller: MemberContext,
  work: WorkReading,
  projectId: string,
): ProjectFile[] {
  // Keyed by file id, so a later find replaces an earlier one. A file linked to the project and
  // attached to a task is listed once, with the task named, and of several tasks the last one
  // counts.
  const found = new Map<string, ProjectFile>();
  function add(
    { id, name, mime_type, size_bytes, uploader_name = null, updated_at }: CompanyFile,
    task?: Task,
  ) {
    const place = { task_id: task?.id ?? null, task_name: task?.name ?? null };
    found.set(id, { id, name, mime_type, size_bytes, uploader_name, updated_at, ...place });
  }
  for (const file of files.all(caller)) {
    // Ids are matched together with the type, since a link may also point to a record of another
    // kind.
    const isLinked = file.links.some(({ type, id }) => type === 'projects' && id === projectId);
    if (isLinked && mayRead(caller, files, file)) add(file);
  }
  for (const task of readableTasks(caller, work, projectId)) {
    for (const { file } of work.attachedTo(task)) add(file, task);
  }
  return newestFirst([...found.values()], (file) => file.updated_at);
}

/** Null also once the room was taken out of its office. */
export function findRoom(
  company: CompanyContext,
  worldId: string | null,
  roomId: string | null,
): ProjectRoom | null {
  // The world is looked up only if both ids are given, as a room id means nothing without its
  // world.
  const world = worldId && roomId ? worldsOf(company).find(worldId) : undefined;
  // Looks in the published snapshot, so a room that has not been published is not found.
  // createProject and changeProject refuse a new room on the same ground.
  const room =
    world && publishedWorld(company, world.id).snapshot.rooms.find(({ id }) => id === roomId);
  if (!world || !room) return null;
  return {
    worldId: world.id,
    worldName: world.name,
    roomId: room.id,
    roomName: room.name,
    roomNameAr: room.nameAr,
  };
}

function readableTasks(caller: MemberContext, work: WorkReading, projectId: string): Task[] {
  // Gives an empty list instead of a refusal, so every caller can go on without a case of its own.
  return may(caller, 'tasks.read') ? work.inProject(projectId) : [];
}

/**
 * Top-level tasks by due day, completed ones included; projectDetail drops those itself. Filtering
 * makes a new array, so sorting in place leaves the reading's own list as it was.
 */
function plannedTasks(caller: MemberContext, work: WorkReading, projectId: string): Task[] {
  return readableTasks(caller, work, projectId)
    .filter((task) => !task.parent_id && task.status !== 'cancelled')
    .sort(TASK_ORDERS.due);
}
