/*
 * Answers the GitHub calls: installing, listing repositories, and linking repositories to projects
 * and items to tasks. Handlers that add a link first demand a working installation, then check
 * that the repository or item can be had, and save last. Reading goes through the views, which
 * cope with there being no installation. Project links come first in practice, since a task can
 * take items just from repositories linked to its project.
 */
import { INTEGRATION_CALLS } from '#contracts/integrations/integration-calls.ts';
import { demandWorking, noteUse } from '#service/areas/integrations/connections.ts';
import { startFlow } from '#service/areas/integrations/provider-consent.ts';
import { getTask, projectsOf } from '#service/areas/work/work-records.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { addGithubLink, githubLinks, removeGithubLink } from './github-links.ts';
import { itemsAt, repositoriesAt } from './github-stand-in.ts';
import {
  findInstallation,
  projectView,
  repositoriesView,
  taskRepositories,
  taskView,
} from './github-views.ts';

const DONE = { ok: true } as const;

export function serveGithub({ company }: AreaHost): void {
  const serve = serving(company, INTEGRATION_CALLS);
  // Searching for items needs the right to change tasks too, as it serves the linking of them.
  const [changesProjects, changesTasks] = [requires('projects.update'), requires('tasks.update')];

  serve('POST integrations/github/install/start', requires('integrations.admin'), (c) => ({
    installUrl: startFlow(c.var, {
      provider: 'github',
      ownership: 'organization',
      returnTo: 'hub',
    }),
  }));

  serve(
    'GET integrations/github/repositories',
    requires('projects.update', 'integrations.read', 'integrations.admin'),
    (c) => repositoriesView(c.var),
  );

  // Nothing is fetched here, as repositories and items come from constants. The call looks up the
  // project, if one is named, and notes a use of the installation.
  serve('POST integrations/github/resync', changesProjects, (c, { input: { projectId } }) => {
    if (projectId) projectsOf(c.var).get(projectId);
    noteUse(c.var, findInstallation(c.var));
    return DONE;
  });

  serve('GET integrations/github/projects/:id', requires('projects.read'), (c, { id }) =>
    projectView(c.var, projectsOf(c.var).get(id).id),
  );

  serve(
    'POST integrations/github/projects/:id/repositories',
    changesProjects,
    (c, { id, input: { repositoryId } }) => {
      const installation = demandWorking(findInstallation(c.var));
      const repository = repositoriesAt(installation).find((one) => one.id === repositoryId);
      // An unknown id and an unavailable repository get the same answer. An archived one, such as
      // `catalogue-2019`, can still be linked.
      if (!repository?.available) throw notFound();
      const recordId = projectsOf(c.var).get(id).id;
      addGithubLink(c.var, { connectionId: installation.id, recordId, outsideId: repositoryId });
      return DONE;
    },
  );

  serve(
    'POST integrations/github/projects/:id/repositories/:repositoryId/remove',
    changesProjects,
    (c, { id, repositoryId }) => unlink(c.var, projectsOf(c.var).get(id).id, repositoryId),
  );

  serve('GET integrations/github/tasks/:id', requires('tasks.read'), (c, { id }) =>
    taskView(c.var, getTask(c.var, id)),
  );

  serve(
    'GET integrations/github/search',
    changesTasks,
    (c, { input: { repositoryId, kind, q = '' } }) => {
      const installation = demandWorking(findInstallation(c.var));
      // The repository must be linked to some record through this installation before it can be
      // searched. The search names no task, so whether the task's own project has the repository
      // is checked when the item is linked.
      const links = githubLinks(c.var, { connectionId: installation.id, outsideId: repositoryId });
      if (links.length === 0) throw notFound();
      // The number is matched with its hash sign, as in `#21`, beside the title.
      const hits = itemsAt(installation)
        .filter((item) => item.repositoryId === repositoryId && item.kind === kind)
        .filter(({ number, title }) => matchesQuery([`#${number}`, title], q))
        .map(({ number, title, state, draft }) => ({ repositoryId, number, title, state, draft }));
      return { hits };
    },
  );

  serve(
    'POST integrations/github/tasks/:id/items',
    changesTasks,
    (c, { id, input: { repositoryId, number } }) => {
      const installation = demandWorking(findInstallation(c.var));
      const allowed = taskRepositories(c.var, installation, getTask(c.var, id));
      // Numbers repeat between repositories, so the repository is part of the lookup. The link
      // then stores the joined id, such as `lighting-scenes-21`.
      const item = itemsAt(installation).find(
        (one) => one.repositoryId === repositoryId && one.number === number,
      );
      if (!item || !allowed.some((one) => one.id === repositoryId)) throw notFound();
      addGithubLink(c.var, { connectionId: installation.id, recordId: id, outsideId: item.id });
      return DONE;
    },
  );

  serve(
    'POST integrations/github/tasks/:id/items/:itemId/remove',
    changesTasks,
    (c, { id, itemId }) => unlink(c.var, getTask(c.var, id).id, itemId),
  );
}

/**
 * Serves projects and tasks alike, since both kinds of link have the same shape. It does not
 * demand a working installation, just a live one. One link goes at a time: taking a repository off
 * a project leaves the items already linked to its tasks.
 */
function unlink(company: CompanyContext, recordId: string, outsideId: string) {
  const installation = findInstallation(company);
  if (!installation) throw notFound();
  removeGithubLink(company, { connectionId: installation.id, recordId, outsideId });
  return DONE;
}
