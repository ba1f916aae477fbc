/*
 * Answers the assistant's questions about projects: one skill lists active projects by person and
 * health, the other describes the project that the question is about. Both read through a
 * `WorkReading` made for the asker, turn records into rows with `projectRow` and lay them out with
 * `projectTable`, so a project looks the same in either reply.
 */
import type { WorkProject } from '#contracts/work/work.ts';
import { projectRow } from '#service/areas/work/projects/project-lists.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { projectsOf } from '#service/areas/work/work-records.ts';
import { may } from '#service/frame/route.ts';
import {
  type AssistantSkill,
  listed,
  paragraphs,
  plainName,
  type Wording,
} from '#service/records/assistant-help.ts';
import { OURS, OWN, words } from '#service/records/wish.ts';
import { citeProject, citeTask, STATE_WORDS, taskTable } from './work-wording.ts';

const HEALTHS = [
  ['at_risk', words('risk خطر')],
  ['off_track', words('off خارج')],
  // "Off track" says it, too.
  ['on_track', words('track مسار')],
] as const;
const MINE = words('مشاريعي', OWN);
const READING = { tool: 'get_project', needs: 'projects.read', source: 'projects' } as const;

const listMyProjects: AssistantSkill = {
  ...READING,
  subject: words('project مشروع مشاريع مشاريعي'),
  knows: words(
    'active going health progress نشط نشطة تقدم',
    OWN,
    OURS,
    ...HEALTHS.map(([, said]) => said),
  ),
  names: ['members'],
  answer(asker, question) {
    const { named, says, say, language } = question;
    const work = new WorkReading(asker);
    // Falls back to the asker, which only counts when `areAll` is false.
    const people = named.length > 0 ? named : [{ id: asker.member.id }];
    const healths = HEALTHS.filter(([, said]) => says(said)).map(([health]) => health);
    // With nobody named and no word for the asker's own, membership is not looked at: "active
    // projects" lists them all, "my projects" only those with the asker as a member.
    const areAll = named.length === 0 && !says(MINE);
    // "Off track" finds both off_track and on_track. Dropping on_track leaves what was meant,
    // while a plain "on track" is a single hit and stays.
    const asked = healths.length > 1 ? healths.filter((one) => one !== 'on_track') : healths;
    // The health filter comes last because it needs the `last_update` of the row. Once a health is
    // asked for, a project without any update drops out.
    const found = [...work.projects.values()]
      .filter(({ status }) => status === 'active')
      .filter(
        ({ members }) => areAll || members.some(({ id }) => people.some((one) => one.id === id)),
      )
      .map((project) => projectRow(work, project))
      .filter(({ last_update: last }) => !asked.length || (last && asked.includes(last.health)));
    const states = asked.map((health) => STATE_WORDS.text(language, health)).join(' / ');
    const names = question.names(named);
    const lead = names
      ? say(`Active projects of ${names}`, `المشاريع النشطة لدى ${names}`)
      : areAll
        ? say('Active projects', 'المشاريع النشطة')
        : say('Your active projects', 'مشاريعك النشطة');
    return {
      text: paragraphs(
        `${lead}${states && ` (${states})`}: **${found.length}**`,
        projectTable(found, question),
      ),
      citations: listed(found).map(citeProject),
    };
  },
};

const describeProject: AssistantSkill = {
  ...READING,
  about: 'project',
  knows: words(
    'project was were blocker blocked overdue late task doing going track risk health progress due open مشروع عوائق مهام متأخر متأخرة',
  ),
  answer(asker, question) {
    const { recordId, say } = question;
    const work = new WorkReading(asker);
    const project = projectRow(work, projectsOf(asker).get(recordId));
    // Without the right to read tasks the project is still described, just without its troubled
    // ones.
    const tasks = may(asker, 'tasks.read') ? work.inProject(project.id).filter(work.isToDo) : [];
    // Rows are made first, since `overdue` is read from the row. A blocked task is listed even if
    // it is not late.
    const troubled = tasks.map(work.row).filter((one) => one.overdue || one.status === 'blocked');
    return {
      text: paragraphs(
        `**${plainName(project.name)}**`,
        project.description,
        projectTable([project], question),
        troubled.length > 0 && say('Blocked or overdue:', 'المتعثر والمتأخر:'),
        taskTable(troubled, question),
      ),
      citations: [citeProject(project), ...listed(troubled).map(citeTask)],
    };
  },
};

function projectTable(
  projects: readonly WorkProject[],
  { language, say, date, table }: Wording,
): string {
  return table(projects, {
    [say('Project', 'المشروع')]: ({ name }) => name,
    [say('Health', 'الوضع')]: ({ last_update: last }) =>
      last ? STATE_WORDS.text(language, last.health) : '—',
    // Progress is a fraction: 0.456 shows as 46%, and a missing one as 0%.
    [say('Done', 'الإنجاز')]: ({ progress }) => `${Math.round((progress ?? 0) * 100)}%`,
    [say('Overdue', 'المتأخر')]: ({ tasks }) => tasks.overdue,
    [say('Due', 'الاستحقاق')]: ({ due_on }) => date(due_on),
  });
}

export const PROJECT_SKILLS = [listMyProjects, describeProject];
