/*
 * Creates and changes projects, their teams and their posted updates. Each change builds a new
 * record beside the old one, since the checks and the choice of event depend on comparing the two.
 * Changes are saved together with an event, and some also notify a member or post to channels. The
 * functions that take a project expect the caller to have found it and checked the rights to it.
 */
import { randomUUID } from 'node:crypto';
import type { ProjectUpdate } from '#contracts/work/work.ts';
import type { NewProject, ProjectChange } from '#contracts/work/work-calls.ts';
import { postToChannels } from '#service/areas/channels/posting.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { assignableMember, hasLeft, readersAmong } from '#service/areas/work/assignees.ts';
import {
  named,
  type Project,
  projects,
  projectsOf,
  saveWithEvent,
  updatesOf,
} from '#service/areas/work/work-records.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { revise } from '#service/frame/versions.ts';
import { findKind, openRecord } from '#service/records/readable-records.ts';
import { findRoom } from './project-detail.ts';

/**
 * Applies only when the status changes, so 'active' here means that a project was reopened.
 */
const STATUS_EVENTS = {
  active: 'entity.updated',
  completed: 'project.completed',
  archived: 'entity.archived',
};

/**
 * Serves twice: as the starting values of a new project, and as the state before it in
 * checkProject. As all its links are null, every link given at creation counts as new.
 */
export const BLANK_PROJECT = {
  status: 'active',
  description: null,
  starts_on: null,
  due_on: null,
  customer_id: null,
  deal_id: null,
  world_id: null,
  room_id: null,
  members: [],
} satisfies Partial<Project>;

/** Whoever creates it owns it. */
export function createProject(caller: MemberContext, input: NewProject): Project {
  const members = [{ id: caller.member.id, role: 'owner' as const }];
  const fields = { ...BLANK_PROJECT, ...fieldsOf(input), name: input.name, members };
  const project = projects.create(caller, fields);
  checkProject(caller, project, BLANK_PROJECT);
  return project;
}

export function changeProject(
  caller: MemberContext,
  project: Project,
  input: ProjectChange,
): Project {
  // The steps below compare the changed project with the former one, so project itself must stay
  // as it was.
  const changed = revise(project, input.version, fieldsOf(input));
  // A room belongs to a world. Without this, moving a project to another world would carry the old
  // room along, and checkProject would look for it in the wrong place.
  if (changed.world_id !== project.world_id) changed.room_id = input.roomId ?? null;
  checkProject(caller, changed, project);
  const { status } = changed;
  // Finished projects keep members who have left the company, so reopening one is when they have
  // to go.
  if (status === 'active')
    changed.members = changed.members.filter(({ id }) => !hasLeft(caller, id));
  if (status === project.status)
    return saveWithEvent(caller, projectsOf, changed, 'project.updated');
  // Reached only when the status has just changed, so renaming a completed project does not
  // announce it again.
  if (status === 'completed') postToChannels(caller, 'project.completed', changed.name);
  return saveWithEvent(caller, projectsOf, changed, STATUS_EVENTS[status], { to: status });
}

/**
 * An emptied description is stored as null, so that no text has a single form. One that was not
 * sent stays undefined.
 */
function fieldsOf(input: Omit<ProjectChange, 'version'>) {
  return named({
    name: input.name,
    status: input.status,
    description: input.description === '' ? null : input.description,
    starts_on: input.startsOn,
    due_on: input.dueOn,
    customer_id: input.customerId,
    deal_id: input.dealId,
    world_id: input.worldId,
    room_id: input.roomId,
  });
}

/** Only new links are checked: one that has gone stale must not stand in the way of a rename. */
function checkProject(caller: MemberContext, project: Project, before: Partial<Project>): void {
  const { starts_on, due_on, customer_id, deal_id, world_id, room_id } = project;
  // Starting and ending on the same day is allowed.
  if (starts_on && due_on && due_on < starts_on) throw invalid('It would end before it starts.');
  if (customer_id && customer_id !== before.customer_id)
    openRecord(caller, findKind(caller, 'customers'), customer_id);
  if (deal_id && deal_id !== before.deal_id) openRecord(caller, findKind(caller, 'deals'), deal_id);
  // If either one changed, both are looked at again, because a room is valid only within its
  // world.
  if (world_id === before.world_id && room_id === before.room_id) return;
  if (world_id) worldsOf(caller).get(world_id);
  if (room_id && !findRoom(caller, world_id, room_id)) throw invalid('There is no such room.');
}

/** A new owner takes the place of the former one, who stays on the team. */
export function addProjectMember(
  caller: MemberContext,
  project: Project,
  member: Project['members'][number],
): Project {
  assignableMember(caller, member.id);
  const present = project.members.find(({ id }) => id === member.id);
  // Adding someone already on the team changes nothing unless it makes them the owner. An owner
  // added as a plain member therefore stays the owner.
  if (present && (member.role === 'member' || present.role === 'owner')) return project;
  const others = project.members.filter((one) => one !== present);
  // With A as owner and B as member, adding B as owner gives B as owner and A as member. Every
  // other role is reset, so there is one owner at most.
  const members =
    member.role === 'owner'
      ? [member, ...others.map(({ id }) => ({ id, role: 'member' as const }))]
      : [...others, member];
  // A new role for someone already on the team is an ordinary update, without a notice.
  if (present) return saveWithEvent(caller, projectsOf, { ...project, members }, 'project.updated');
  // The new member is notified only if they may read projects.
  notify(
    caller,
    readersAmong(caller, 'projects.read', ({ id }) => id === member.id),
    {
      kind: 'project_member_added',
      title: project.name,
      link: `work/projects/${project.id}`,
    },
  );
  return saveWithEvent(caller, projectsOf, { ...project, members }, 'project.member_added');
}

export function removeProjectMember(
  actor: ActorContext,
  project: Project,
  memberId: string,
): Project {
  const members = project.members.filter(({ id }) => id !== memberId);
  // Equal lengths mean that the member was not on the team, so neither a save nor an event
  // follows. Removing the owner leaves the project without one.
  if (members.length === project.members.length) return project;
  return saveWithEvent(actor, projectsOf, { ...project, members }, 'project.member_removed');
}

/** Those that were finished with them keep their name. Gives those that they owned. */
export function releaseProjectsOf(company: CompanyContext, memberId: string): Project[] {
  const active = projectsOf(company).where({ status: 'active' });
  for (const project of active) removeProjectMember(company, project, memberId);
  // The removal saved copies, so these records still list the member with their former role.
  // Reading the projects again here would find no owner to match.
  return active.filter(({ members }) =>
    members.some(({ id, role }) => id === memberId && role === 'owner'),
  );
}

export function postUpdate(
  actor: ActorContext,
  project: Project,
  update: Pick<ProjectUpdate, 'health' | 'body'>,
): ProjectUpdate {
  // Completed and archived projects are refused, so a project must be reopened before it takes
  // another update.
  if (project.status !== 'active')
    throw conflict('INVALID_TRANSITION', 'Only an active project takes updates.');
  // Each update gets an id of its own and is added beside the earlier ones. The author's name is
  // stored as it is now, or null for an actor without an account.
  return updatesOf(actor).save({
    id: randomUUID(),
    project_id: project.id,
    ...update,
    author: actor.account ? { name: actor.account.name } : null,
    created_at: timestamp(actor.clock),
  });
}
