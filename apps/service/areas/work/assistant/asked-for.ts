import type { Language } from '#contracts/language.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import type { TaskFilter } from '#contracts/work/work-calls.ts';
import { namesIn } from '#rules/texts/names-in-text.ts';
import { namedMembers } from '#service/areas/work/assignees.ts';
import { findTasks } from '#service/areas/work/tasks/task-lists.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { plainName, sayingIn } from '#service/records/assistant-help.ts';

const TEAM =
  /\b(team|everyone|everybody|company|colleagues|our|we|us)\b|الفريق|فريقي|الجميع|الشركة|الزملاء|زملائي|لدينا|عندنا/i;
const ALL = /\ball\b|كل/i;
const OWN = /\b(my|mine|i)\b|مهامي|لدي|عندي/i;
/** A question of nothing but these is about the asker. Any other word may be somebody's name. */
const ORDINARY = new Set(
  `what s which is are there any anything something the a show list give tell me see please can could
  you ailune hi hello do have has already still currently right now today at of as moment and or
  task tasks work item items open overdue late past due
  ما ماذا هي هو هل هناك توجد يوجد أي شيء من فضلك الآن اليوم أرني أريني أظهر أظهري اعرض اعرضي أعرض
  المهام مهام مهمة المهمة المتأخرة متأخرة المتأخر متأخر`.split(/\s+/),
);
/** "in …", "of …" or "…’s", unless it is the asker or the present that follows. */
const SOMEBODY =
  /\b(?:in|of|for|from|by)\s+(?!(?:my|me|mine|the (?:tasks|moment)|these|those|them|this|now|today|all|any|anything|overdue|late|tasks)\b)\S+|\b(?!(?:what|who|it|that|there|here|today)['’])\w+['’]s\b|(?:مشروع|لدى|عند)\s+\S+/i;

/**
 * The tasks of somebody or something else that a question is about: a project or a colleague by
 * name, or the team. Null where it is about the asker's own, and the names where it may be about one
 * of several colleagues.
 */
export function othersAskedFor(
  asker: MemberContext,
  text: string,
  language: Language,
): { of: string; tasks: WorkTask[] } | { either: string[] } | 'unknown' | null {
  const say = sayingIn(language);
  const work = new WorkReading(asker);
  const open = (filter: TaskFilter) =>
    findTasks(asker, work, { ...filter, scope: 'all', includeSubtasks: true })
      .filter(work.isToDo)
      .map(work.row);
  const projects = namesIn(text, may(asker, 'projects.read') ? [...work.projects.values()] : []);
  const project = projects.find(({ isWholeName }) => isWholeName)?.items[0];
  if (project) {
    const name = plainName(project.name);
    return { of: say(`in “${name}”`, `في «${name}»`), tasks: open({ projectId: project.id }) };
  }
  const colleagues = namedMembers(asker).filter(({ memberId }) => memberId !== asker.member.id);
  const [{ items: named } = { items: [] }] = namesIn(text, colleagues);
  const mailOf = ({ userId }: { userId: string }) => accountsIn(asker).get(userId).email;
  const byMail = named.find((one) => text.includes(mailOf(one)));
  if (named.length > 1 && !byMail)
    return { either: named.map((one) => `${one.name} (${mailOf(one)})`) };
  const colleague = byMail ?? named[0];
  if (colleague) {
    const name = plainName(colleague.name);
    const tasks = open({ assigneeUserId: colleague.userId });
    return { of: say(`of ${name}`, `لدى ${name}`), tasks };
  }
  if (TEAM.test(text) || (ALL.test(text) && !OWN.test(text)))
    return { of: say('of the whole team', 'لدى الفريق كله'), tasks: open({}) };
  const isOwn = OWN.test(text)
    ? !SOMEBODY.test(text)
    : wordsOf(text).every((word) => ORDINARY.has(word));
  return isOwn ? null : 'unknown';
}

const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
