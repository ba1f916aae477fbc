/*
 * Declares the work area to the service: its record kinds, reminder job, approvals, assistant help
 * and routes, with what happens when a member leaves or a sample company is filled. It holds no
 * logic of its own beyond mounting the routers and running the sample steps in order.
 */
import { keepNamesCurrent } from '#service/directory/current-names.ts';
import type { Area } from '#service/frame/area.ts';
import { projectsOfCustomer } from './about-customer.ts';
import { workHelp } from './assistant/work-help.ts';
import { goalRoutes } from './goals/goal-routes.ts';
import { goals } from './goals/goals.ts';
import { passOnWork } from './leaving-company.ts';
import { overviewRoutes } from './overviews/overview-routes.ts';
import { projectRoutes } from './projects/project-routes.ts';
import { addSampleGoals } from './sample/sample-goals.ts';
import { addSampleNews } from './sample/sample-news.ts';
import { addSampleProjects } from './sample/sample-projects.ts';
import { addSampleTasks } from './sample/sample-tasks.ts';
import { taskApprovals } from './tasks/task-approvals.ts';
import { dueReminder } from './tasks/task-reminders.ts';
import { taskRoutes } from './tasks/task-routes.ts';
import { commentsOf, projects, tasks } from './work-records.ts';

export const workArea: Area = {
  name: 'work',
  edition: 3,
  recordKinds: [projects, tasks, goals],
  assistant: workHelp,
  aboutCustomer: projectsOfCustomer,
  jobs: [dueReminder],
  approvals: [taskApprovals],

  mount(host) {
    for (const routes of [taskRoutes, projectRoutes, goalRoutes, overviewRoutes]) {
      // Each entry is a function that builds a router, hence the call. All share one prefix, so
      // "work/tasks" is reached below /company.
      host.company.route('/company', routes());
    }
    keepNamesCurrent(host, commentsOf);
  },

  memberLeft: passOnWork,

  addSample(company) {
    addSampleProjects(company);
    addSampleTasks(company);
    addSampleGoals(company);
    addSampleNews(company);
  },
};
