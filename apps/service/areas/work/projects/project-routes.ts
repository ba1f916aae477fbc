/*
 * Binds the HTTP calls for projects and milestones to the functions that answer them. Each call
 * passes a permission guard, then its handler takes the id and input and hands them on with the
 * company context in c.var. Calls that name a project load it first and pass on the record or its
 * id. Lists that need a WorkReading build a new one per request, so no reading is shared between
 * requests.
 */
import { Hono } from 'hono';
import { WORK_CALLS } from '#contracts/work/work-calls.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { milestones, named, projectsOf } from '#service/areas/work/work-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import {
  addProjectMember,
  changeProject,
  createProject,
  postUpdate,
  removeProjectMember,
} from './project-changes.ts';
import {
  projectActivity,
  projectDetail,
  projectFiles,
  projectGraph,
  roomProject,
} from './project-detail.ts';
import { newestUpdates, projectList } from './project-lists.ts';

/**
 * The handlers use the result without a null check, so they rely on get not returning an empty
 * value for an unknown id.
 */
const project = (company: CompanyContext, id: string) => projectsOf(company).get(id);

export function projectRoutes() {
  const routes = new Hono<ServiceEnv>();
  const serve = serving(routes, WORK_CALLS);
  // These two guards are shared by most routes; creating and archiving ask for permissions of
  // their own.
  const reads = requires('projects.read');
  const updates = requires('projects.update');

  serve('GET work/projects', reads, (c, { input }) => projectList(new WorkReading(c.var), input));
  serve('GET work/projects/:id', reads, (c, { id }) => projectDetail(c.var, project(c.var, id)));
  serve('GET work/projects/:id/graph', reads, (c, { id }) =>
    projectGraph(c.var, project(c.var, id).id),
  );
  serve('GET work/projects/:id/files', reads, (c, { id }) => ({
    items: projectFiles(c.var, new WorkReading(c.var), project(c.var, id).id),
  }));
  // No limit is passed here, unlike in a project row, which asks for the newest update alone.
  serve('GET work/projects/:id/updates', reads, (c, { id }) => ({
    items: newestUpdates(c.var, project(c.var, id).id),
  }));
  serve('GET work/projects/:id/activity', reads, (c, { id, input: { limit = 60 } }) => ({
    items: projectActivity(c.var, new WorkReading(c.var), project(c.var, id).id, limit),
  }));
  serve('GET work/room-project', reads, (c, { input }) =>
    roomProject(c.var, input.worldId, input.roomId),
  );

  serve('POST projects', requires('projects.create'), (c, { input }) =>
    createProject(c.var, input),
  );
  serve('POST work/projects/:id', updates, (c, { id, input }) =>
    changeProject(c.var, project(c.var, id), input),
  );
  // Archiving is an ordinary change of status, though it needs the delete permission. The status
  // stands after the spread, so it wins over one in the input.
  serve('POST records/projects/:id/archive', requires('projects.delete'), (c, { id, input }) =>
    changeProject(c.var, project(c.var, id), { ...input, status: 'archived' }),
  );
  serve('POST work/projects/:id/updates', updates, (c, { id, input }) =>
    postUpdate(c.var, project(c.var, id), input),
  );
  serve('POST work/projects/:id/members', updates, (c, { id, input: { memberId, role } }) =>
    addProjectMember(c.var, project(c.var, id), { id: memberId, role }),
  );
  serve('POST work/projects/:id/members/remove', updates, (c, { id, input }) =>
    removeProjectMember(c.var, project(c.var, id), input.memberId),
  );

  // An empty description is stored as null because of ||, while ?? replaces only a missing due
  // day. The project is loaded first and its own id is stored.
  serve('POST work/projects/:id/milestones', updates, (c, { id, input }) =>
    milestones.create(c.var, {
      name: input.name,
      status: 'open',
      project_id: project(c.var, id).id,
      description: input.description || null,
      due_on: input.dueOn ?? null,
    }),
  );

  // The id is the milestone's own, not that of its project.
  serve('POST work/milestones/:id', updates, (c, { id, input }) => {
    const { version, name, description, dueOn, completed } = input;
    // There are three cases for completed: true completes the milestone, false sets it back to
    // open, and undefined leaves status out of the change, so renaming a completed milestone does
    // not reopen it.
    return milestones.change(c.var, { id, version }, completed ? 'completed' : 'updated', {
      ...named({ name, description, due_on: dueOn }),
      ...(completed !== undefined && { status: completed ? 'completed' : 'open' }),
    });
  });

  return routes;
}
