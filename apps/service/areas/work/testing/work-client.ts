/*
 * Gives tests a short, typed function for each call on tasks, projects, goals and their overviews.
 * workOf binds one signed-in client to the company's address, and each entry names a route from
 * WorkCalls. Entries that are a bare call(...) take the route's own arguments; the others turn
 * plain arguments into the request body.
 */
import type { TaskStatus } from '#contracts/work/work.ts';
import type { WorkCalls } from '#contracts/work/work-calls.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY } from '#service/testing/test-service.ts';

/**
 * Derived from what workOf returns, so a new entry there is known to the tests without a second
 * declaration.
 */
export type WorkClient = ReturnType<typeof workOf>;

/** What a member does with tasks, projects and goals, with short names. */
export function workOf(member: TestClient) {
  // Routes are given relative to this prefix, which ends in a slash while the route names begin
  // without one.
  const call = member.calls<WorkCalls>(`${COMPANY}/company/`);
  return {
    // Without an argument at most 8 are asked for; a test that looks for one certain task passes a
    // larger limit, such as 50.
    my: (limit = 8) => call('GET work/my')({ limit }),
    tasks: call('GET work/tasks'),
    task: call('GET work/tasks/:id'),
    createTask: call('POST tasks'),
    updateTask: call('POST work/tasks/:id'),
    // The version is the one the caller last saw, and a stale one is refused. The reason is sent
    // empty.
    transition: (id: string, version: number, status: TaskStatus) =>
      call('POST records/tasks/:id/transition')(id, { version, status, reason: '' }),
    archiveTask: (id: string, version: number) =>
      call('POST records/tasks/:id/archive')(id, { version }),
    restoreTask: (id: string, version: number) =>
      call('POST records/tasks/:id/restore')(id, { version }),
    bulk: call('POST work/tasks/bulk'),
    unassign: (id: string, memberId: string) =>
      call('POST work/tasks/:id/unassign')(id, { memberId }),
    addDependency: (id: string, dependsOnId: string) =>
      call('POST work/tasks/:id/dependencies')(id, { dependsOnId }),
    comment: (id: string, body: string, mentions: string[]) =>
      call('POST work/tasks/:id/comments')(id, { body, mentions }),
    attach: (id: string, fileId: string) => call('POST work/tasks/:id/attachments')(id, { fileId }),

    projects: call('GET work/projects'),
    project: call('GET work/projects/:id'),
    files: call('GET work/projects/:id/files'),
    roomProject: call('GET work/room-project'),
    createProject: call('POST projects'),
    updateProject: call('POST work/projects/:id'),
    postUpdate: call('POST work/projects/:id/updates'),
    // Calling it again for somebody already on the team with 'owner' is how a test changes the
    // role.
    addMember: (id: string, memberId: string, role: 'owner' | 'member' = 'member') =>
      call('POST work/projects/:id/members')(id, { memberId, role }),
    removeMember: (id: string, memberId: string) =>
      call('POST work/projects/:id/members/remove')(id, { memberId }),
    createMilestone: call('POST work/projects/:id/milestones'),

    goals: call('GET work/goals'),
    createGoal: call('POST work/goals'),
    updateGoal: call('POST work/goals/:id'),
    archiveGoal: call('POST work/goals/:id/archive'),
    createObjective: call('POST work/objectives'),
    archiveObjective: call('POST work/objectives/:id/archive'),
    createKeyResult: call('POST work/key-results'),
    updateKeyResult: call('POST work/key-results/:id'),

    calendar: call('GET work/calendar'),
    calendarEvents: call('GET calendar/events'),
    team: call('GET work/team'),
    reports: call('GET work/reports'),
  };
}
